#pragma once

#include "platform/shapes.h"

namespace lib::ui {
class ImageButton;
class SwitchButton;
}

namespace app {

class CustomPage;
class Slider;

// What the speed slider (0 to 1) makes of the physics: slow motion to the left, normal speed in the middle, and more steps a
// tick to the right, so that a fast machine does the same as a slow one.
struct RunSpeed {
    double timeScale;
    int numSteps;
};
RunSpeed runSpeed(double sliderValue);

// What starts, stops and steers a run: play and close, speed, hand motor, camera; and what belongs to building: undo, redo,
// day or night.
class RunControls {
public:
    explicit RunControls(CustomPage& page);
    ~RunControls();

    void switchToPlaying();  // the machine runs
    void switchToBuilding();
    void showOrHidePlayModeButtons(bool show);
    void cancelTouches();
    void updateUndoRedoState();

private:
    using Button = platform::Ref<lib::ui::ImageButton>;
    void createThemeButtons();
    void createCameraButton();
    void createSpeedSlider();
    void createMotorSlider();
    void createUndoRedoButtons();
    void createSwitch();
    void play();
    void close();
    void changeSpeed(double value);

    CustomPage& page;
    platform::Ref<platform::Group> playModeButtonsGroup;
    platform::Ref<lib::ui::SwitchButton> startBttn;
    Button themeButton, themeButton2, cameraButton, undoButton, redoButton;
    platform::Ref<Slider> skinSlider, manualMotorSlider;
};

}  // namespace app
