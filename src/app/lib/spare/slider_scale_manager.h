#pragma once

#include <optional>

#include "app/lib/graphics/drawing_settings.h"
#include "platform/display/display.h"

namespace lib {
class TransitionManager;
}

namespace app {

class Slider;

// What a slider can scale on a screen where things are put together.
class ScaleTarget : public platform::Group {
public:
    virtual bool isWheel() const = 0;  // wheels grow in steps and stay on their line
    virtual void setScaleValue(double value) = 0;
    virtual double getScaleValue(std::optional<double> rememberedXScale) const = 0;
    // By how much values below 0 and those above are divided for the slider.
    struct Range {
        double below = 1, above = 1;
    };
    virtual Range getScaleRange() const { return {}; }
    virtual void setOutlineVisible(bool value) = 0;

    std::optional<double> rememberedXScale;  // as the slider left it
};

// Keeps the wheels, or the other things, of such a screen.
class ScaleKeeper {
public:
    virtual ScaleTarget* topActiveObject() const = 0;  // the selected one, if there is one
    virtual void checkBounds(ScaleTarget& target) = 0;

protected:
    ~ScaleKeeper() = default;
};

// Lends one slider to whatever is selected.
class SliderScaleManager {
public:
    SliderScaleManager(lib::TransitionManager& transMgr, Slider& slider, ScaleKeeper& wheels, ScaleKeeper& attachments,
                       double wheelSliderScale = drawing::wheelSliderScale);
    ~SliderScaleManager();

    void setCurrentScaleTarget(ScaleTarget* target);
    void setValue(const ScaleTarget& target, double value);
    void makeScaleSliderVisible(bool value);  // hidden, it also lets the target go
    ScaleTarget* currentScaleTarget() const { return shownTarget(); }

    // The ways in which such a screen is used.
    void prepareToDraw();
    void prepareToAttach();
    void prepareToSave() { makeScaleSliderVisible(false); }
    void prepareToWheel();

private:
    void move();
    void release();
    ScaleTarget* shownTarget() const;  // nullptr once it is gone from the screen

    lib::TransitionManager& transMgr;
    const platform::Ref<Slider> slider;
    ScaleKeeper &wheels, &attachments;
    double wheelSliderScale;
    platform::Weak<ScaleTarget> target;
};

}  // namespace app
