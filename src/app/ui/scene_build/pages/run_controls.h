#pragma once

#include <functional>
#include <string>

#include "platform/display/shapes.h"

namespace lib::ui {
class ImageButton;
class SwitchButton;
}

namespace app {

class CustomPage;
class PlayModeButtons;
class Slider;

// What starts, stops and steers a run: play and close, speed, hand motor, camera; and what belongs to building, unless
// the page shows a course: undo, redo, day or night.
class RunControls {
public:
    // The two faces of the button in the corner. Each shows the other one when it has acted.
    struct Face {
        std::string name, picture;
        std::function<void()> onRelease;
        double scale = 1;
    };
    struct Faces {
        Face first, second;
    };
    explicit RunControls(CustomPage& page);  // play and close
    RunControls(CustomPage& page, Faces faces);
    ~RunControls();

    void switchToPlaying();  // the machine runs
    void switchToBuilding();
    void showClose();  // in place of play, while all else is as it is
    void showOrHidePlayModeButtons(bool show);
    void cancelTouches();
    void updateUndoRedoState();
    void setStartButtonVisible(bool value);
    void breathe();  // the button in the corner wants to be seen

private:
    using Button = platform::Ref<lib::ui::ImageButton>;
    void onCreateManualMotorSlider();
    void onCreateBuildModeThemeButton();
    void onCreateUndoRedoButton();
    void resetViewAfterUndoRedo();
    void showBuildButtons(bool show);
    void stopBreathing();
    void onCreateStartButton(Faces faces);
    void play();
    void close();
    void setManualMotorSliderVisible(bool value);  // never seen without such a motor

    CustomPage& page;
    platform::Ref<PlayModeButtons> playModeButtonsGroup;
    platform::Ref<lib::ui::SwitchButton> startBttn;
    Button themeButton2, undoButton, redoButton;  // none in a course
    platform::Ref<Slider> manualMotorSlider;
};

}  // namespace app
