#pragma once

#include <functional>

#include "platform/display/shapes.h"

namespace lib::ui {
class ImageButton;
}

namespace app {

class BaseBench;
class MyScene;
class Slider;

// What the speed slider (0 to 1) makes of the physics: slow motion to the left, normal speed in the middle, and more
// steps a tick to the right, so that a fast machine does the same as a slow one.
struct RunSpeed {
    double timeScale;
    int numSteps;
};
RunSpeed runSpeed(double sliderValue);

// What steers a run at the upper edge of the screen: its look, the camera, its speed. Other buttons may lie here, too:
// all slide away together.
class PlayModeButtons : public platform::Group {
public:
    PlayModeButtons(MyScene& scene, BaseBench& bench, std::function<void()> onTheme);

    void addShotButton(std::function<void()> onRelease);  // for makers: takes the machine's picture

    void showRunButtons();  // the machine runs: the speed of the last run holds
    void hideRunButtons();
    void showOrHide(bool show);  // all, over the upper edge
    void cancelTouches();

protected:
    ~PlayModeButtons() override;

private:
    void setRunButtonsVisible(bool value);
    void onCreateThemeButton(std::function<void()> onTheme);
    void onCreateCameraButton();
    void onCreateSkinSlider();
    void changeSpeed(double value);

    MyScene& scene;
    BaseBench& bench;
    platform::Ref<lib::ui::ImageButton> themeButton, cameraButton, shotButton;
    platform::Ref<Slider> skinSlider;
};

}  // namespace app
