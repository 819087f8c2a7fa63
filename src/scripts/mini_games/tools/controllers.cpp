#include "lib/collections/helper.h"
#include "lib/game/action/system_actions.h"
#include "lib/graphics/display_ext.h"
#include "lib/screen.h"
#include "lib/ui/component/button.h"
#include "lib/ui/component/joystick.h"
#include "lib/ui/component/slider_stick.h"
#include "lib/ui/component/steer.h"
#include "scripts/mini_games/control.h"

// The kinds of controllers. A level names the one that its game gets.
namespace scripts {

namespace screen = lib::screen;
using lib::Component;
using lib::ControlEvent;
using platform::Point;
using platform::Ref;

namespace {

constexpr double framesPerSecond = 60;

// Buttons in the upper right corner.
class OkButton : public ControllerBase {
    using ControllerBase::ControllerBase;
    Point restingPlace() const override {
        return {screen::R - 0.65 * contentWidth(), screen::T + 0.65 * contentHeight()};
    }
    double hiddenY() const override { return screen::T - 0.85 * contentHeight(); }
};

// ---- Knobs on a line. Their speed is that of the finger ----

class ControllerSlider : public ControllerBase {
protected:
    using ControllerBase::ControllerBase;

    // The line on which the knob moves: as wide as the object that its `slider_region` names.
    std::optional<platform::Bounds> track(const LevelObject& knob) const {
        const LevelObject* region = named(knob, "slider_region");
        if (!region || !region->view->parent()) return std::nullopt;
        const platform::Bounds& edges = region->view->contentBounds();
        auto toParent = [&](double x) { return region->view->parent()->contentToLocal({x, edges.centre().y}).x; };
        const double y = knob.view->y();
        return platform::Bounds{toParent(edges.xMin), y, toParent(edges.xMax), y, false};
    }
    lib::Control::Handler sliding(LevelObject& target, const char* sound) {
        return driving(target, [this, sound](const ControlEvent& event) -> ControlUpdate {
            if (sound) context->host().sndMgr().play(sound);
            const double speed = event.deltaDistance * 1000 / event.deltaTime;
            return {{"rotateSpeed", speed}, {"moveSpeed", speed}};
        });
    }
};

// One slider, the control with the `ext_id` "1", among buttons.
class ControllerConsole : public ControllerSlider {
    using ControllerSlider::ControllerSlider;
    void initControl(LevelObject& knob, LevelObject& target) override {
        if (!attribute(knob, "ext_id").isText("1")) return ControllerBase::initControl(knob, target);
        if (auto region = track(knob))
            Component::add<lib::Slider>(knob.view, {.region = region, .onControl = sliding(target, nullptr)});
    }
    Point restingPlace() const override { return {screen::CX, screen::B - 0.65 * contentHeight()}; }
};

// Levers with steps.
class ControllerSliderStick : public ControllerSlider {
    using ControllerSlider::ControllerSlider;
    void initControl(LevelObject& knob, LevelObject& target) override {
        auto region = track(knob);
        if (!region) return;
        const int level = static_cast<int>(lib::clamp(setting(knob, "slider_level", 1), 1.0, 1000.0));
        components.emplace_back(Component::add<lib::SliderStick>(
            knob.view, {.level = level, .region = region, .onControl = sliding(target, "slider_stick1")}));
    }
    Point restingPlace() const override { return {screen::CX, screen::B - 70}; }
};

// ---- What turns ----

class ControllerSteer : public ControllerBase {
    using ControllerBase::ControllerBase;
    void initControl(LevelObject& knob, LevelObject& target) override {
        auto read = [](const ControlEvent& event) -> ControlUpdate {
            return {{"value", event.value}, {"direction", event.direction}, {"phase", phaseName(event.phase)}};
        };
        components.emplace_back(Component::add<lib::Steer>(knob.view, {.onControl = driving(target, read)}));
    }
    static const char* phaseName(platform::TouchPhase phase) {
        switch (phase) {
            case platform::TouchPhase::began: return "began";
            case platform::TouchPhase::moved: return "moved";
            case platform::TouchPhase::ended: return "ended";
            default: return "cancelled";
        }
    }
    Point restingPlace() const override { return {screen::CX, screen::B - 20}; }
};

// A crank moves all objects of its knob together.
class ControllerJoystick : public ControllerBase {
public:
    ControllerJoystick(Control& game, Targets targets, const std::string& uiName)
        : ControllerBase(game, std::move(targets), uiName.empty() ? "joystick" : uiName) {}

    void reset() override {
        flags.clear();
        enableAll();
    }

protected:
    Point restingPlace() const override { return {screen::R - contentWidth(), screen::B - 0.65 * contentHeight()}; }

private:
    void initControl(LevelObject& knob, LevelObject&) override {
        if (slaves[&knob].size() > 1) return;
        const LevelObject* pivot = named(knob, "joystick_base");
        const LevelObject* stick = named(knob, "joystick_body");
        if (!pivot || !stick || !pivot->view->parent()) return;
        Ref<platform::Group> crank = lib::newSubGroup(pivot->view->parent());
        crank->setPosition(pivot->view->position());
        for (const LevelObject* each : {stick, static_cast<const LevelObject*>(&knob)})
            lib::changeParent(each->view, crank);

        const double radius = game.stickRadius.value_or(setting(knob, "joystick_radius", 20));
        components.emplace_back(Component::add<lib::Joystick>(
            crank.get(),
            {.touchRegion = knob.view,
             .base = pivot->view,
             .initAngle = setting(knob, "joystick_angle", 0),
             .radius = radius,
             .onControl = [this, &knob, radius](ControlEvent& event) { turn(knob, 10 * std::abs(radius), event); }}));
    }

    void turn(const LevelObject& knob, double limit, const ControlEvent& event) {
        Ref<ControllerBase> kept(this);
        Ref<Control> keptGame(&game);
        const Targets targets = slaves[&knob];
        if (flags.insert(&knob).second)
            for (const Ref<LevelObject>& each : targets) game.playerTrigger(each);
        auto speed = [&](double perEvent) {
            const double value = lib::clamp(perEvent * framesPerSecond, -limit, limit);
            return game.direction && lib::sign(value) != *game.direction ? 0 : value;
        };
        click();
        drive(targets, {{"rotateSpeed", speed(event.deltaAngle)}, {"moveSpeed", speed(event.deltaArcLength)}});
    }

    // The clicks follow one another; however fast the crank turns, only one waits.
    void click() {
        audioActionMgr.setNextAction("sys.async", lib::asyncAction([this](std::shared_ptr<lib::Action> action) {
                                         context->host().sndMgr().play("handauge1", [action] { action->over(); });
                                     }));
    }

    std::set<const LevelObject*> flags;  // knobs whose objects know that the player moves them
    lib::ActionManager audioActionMgr;
};

class ControllerJoystickThree : public ControllerJoystick {
    using ControllerJoystick::ControllerJoystick;
    Point restingPlace() const override { return {screen::CX, screen::B - 0.65 * contentHeight()}; }
};

// ---- Small pictures of the objects, to be tapped ----

class Selector : public ControllerBase {
    using ControllerBase::ControllerBase;
    void initControl(LevelObject& frame, LevelObject& target) override {
        Ref<platform::DisplayObject> picture = target.newCopy();
        if (!picture || !frame.view->parent()) return;
        lib::zoomObject(picture, frame.view->contentWidth() - 16, frame.view->contentHeight() - 16);
        picture->setPosition(lib::getWorldOrigin(frame.view));
        lib::changeParent(picture, frame.view->parent());
        auto choose = [this, target = Ref(&target)](platform::TouchEvent&) { game.playerTrigger(target); };
        Component::add<lib::Button>(picture.get(), {.onRelease = choose});
    }
};

template <class T>
Ref<ControllerBase> make(Control& game, ControllerBase::Targets targets, const std::string& uiName) {
    return platform::make<T>(game, std::move(targets), uiName);
}

const std::map<std::string, Ref<ControllerBase> (*)(Control&, ControllerBase::Targets, const std::string&)>
    controllers = {
        {"controller_base", make<ControllerBase>},
        {"ok_button", make<OkButton>},
        {"controller_console", make<ControllerConsole>},
        {"controller_slider_stick", make<ControllerSliderStick>},
        {"controller_steer", make<ControllerSteer>},
        {"controller_joystick", make<ControllerJoystick>},
        {"controller_joystick_three", make<ControllerJoystickThree>},
        {"selector", make<Selector>},
};

}  // namespace

Ref<ControllerBase> newController(const std::string& type, Control& game, ControllerBase::Targets targets,
                                  const std::string& uiName) {
    auto found = controllers.find(type);
    if (found == controllers.end()) throw ScriptError("controller " + type + " not exists");
    Ref<ControllerBase> controller = found->second(game, std::move(targets), uiName);
    try {
        controller->init();
    } catch (...) {
        controller->clearSelf();
        throw;
    }
    return controller;
}

}  // namespace scripts
