/*
 * Small helpers for screens: a pop animation, a panel that trades places with an arrow, a detector
 * for touches outside given objects, and buttons. Animations run through the TransitionManager
 * handed in, and each next step hangs on the onComplete of the one before, so panel and arrow move
 * in turn. The state of the panel and its arrow is shared, and running slides hold it too, so it
 * outlasts its trigger until they are done. The detector and the pulsing of buttons keep weak
 * references, so neither keeps a display object alive.
 */
#include "app/lib/widget_helper.h"

#include "lib/graphics/display_ext.h"
#include "lib/screen.h"
#include "lib/system/platform.h"
#include "lib/system/timer_manager.h"
#include "lib/system/touch_blocker.h"
#include "lib/system/transition_manager.h"
#include "lib/ui/animation.h"
#include "platform/display/scene.h"
#include "platform/input/touch.h"

namespace app {

namespace screen = lib::screen;
using platform::DisplayObject;
using platform::Field;
using platform::Point;
using platform::TouchEvent;
using platform::TouchPhase;

// The cover goes with the last step's onComplete: when the animation ends, and also when something cancels it.
void releaseAnimate(lib::TransitionManager& transMgr, DisplayObject* object, std::function<void()> onDone,
                    double upScale, double endScale) {
    // Stops what already moves the object, whether started through this manager or on the platform
    // directly, so that no older transition pulls at the scale while it pops.
    transMgr.cancel(object);
    platform::cancelTransitions(object);
    // Copies of this handler share one cover, which lifts when the last of them is gone. The
    // handler gives up its share before onDone runs.
    auto finish = [cover = std::make_shared<lib::ScreenCover>(), onDone = std::move(onDone)]() mutable {
        cover.reset();
        if (onDone) onDone();
    };
    // Runs after the growing step and starts the shrinking one. The manager is captured by
    // reference, so it must outlive both steps.
    auto settle = [&transMgr, object, endScale, finish = std::move(finish)] {
        transMgr.add(object, {{Field::xScale, endScale}, {Field::yScale, endScale}},
                     {.time = 150, .onComplete = finish});
    };
    transMgr.add(object, {{Field::xScale, upScale}, {Field::yScale, upScale}},
                 {.time = 200, .easing = platform::ease::outExpo, .onComplete = std::move(settle)});
}

// ---- The panel that hides ----

struct LeftTopHiddenTrigger::State {
    // A reference, so the manager must live at least as long as this state and the slides that
    // hold it.
    lib::TransitionManager& transMgr;
    Options options;
    platform::Ref<lib::ui::ImageButton> arrow;
    double arrowShown = 0, arrowHidden = 0;  // its y

    lib::Slide slide(double y, std::function<void()> onComplete = {}) {
        return {{{Field::y, y}}, &transMgr, {.time = 300, .onComplete = std::move(onComplete)}};
    }
    lib::Slide slidePanel(Point to, std::function<void()> onComplete) {
        return {{{Field::x, to.x}, {Field::y, to.y}}, &transMgr, {.time = 300, .onComplete = std::move(onComplete)}};
    }
};

// Places the arrow at its hidden y, so it stays out of sight until hide or hideNow brings it in.
LeftTopHiddenTrigger::LeftTopHiddenTrigger(lib::TransitionManager& transMgr, Options given)
    : state(std::make_shared<State>(State{transMgr, std::move(given)})) {
    State& own = *state;
    constexpr lib::Size touchRange{200, 140};  // on phones; the tabs of the bench begin right below
    own.arrow = lib::ui::newButton({.defaultImage = "assets/images/buttons/down.png",
                                    .normalTouchBounds = lib::pf::isTablet(),
                                    .virtualTouchRange = touchRange},
                                   own.options.parent);
    double width = own.arrow->defaultImage->width(), height = own.arrow->defaultImage->height();
    // With T at 0 and a picture 60 high, the arrow rests at y -200 while hidden and at 0 + 30 + 16
    // = 46 while shown.
    own.arrowHidden = screen::T - 200;
    own.arrowShown = screen::T + height / 2 + 16;
    own.arrow->setPosition(screen::L + width / 2 + 16, own.arrowHidden);

    // The state owns the arrow, and the arrow owns this handler. A strong reference here would
    // close a cycle and keep both alive for good, hence the weak one.
    own.arrow->onEvent = [weak = std::weak_ptr(state)](const lib::ui::ButtonEvent& event) {
        auto own = weak.lock();
        if (!own || event.phase != lib::ui::ButtonEvent::Phase::press) return;
        if (own->options.tapSound) own->options.tapSound();
        // Runs once the arrow has slid out. It holds the state strongly, so the options and the
        // arrow stay valid until the panel has arrived, when the panel takes touches again.
        auto showPanel = [own] {
            platform::Group* panel = own->options.panel;
            lib::objectTransIn(panel, own->slidePanel(own->options.shown, [panel] { panel->setTouchEnabled(true); }));
        };
        // The panel's touches are switched off just when the arrow's slide out is accepted,
        // because the end of the chain it starts is what switches them on again.
        if (lib::objectTransOut(own->arrow, own->slide(own->arrowHidden, showPanel)))
            own->options.panel->setTouchEnabled(false);
    };
}

std::unique_ptr<LeftTopHiddenTrigger> addLeftTopHiddenTrigger(lib::TransitionManager& transMgr,
                                                              LeftTopHiddenTrigger::Options options) {
    return std::make_unique<LeftTopHiddenTrigger>(transMgr, std::move(options));
}

DisplayObject* LeftTopHiddenTrigger::trigger() const { return state->arrow; }

void LeftTopHiddenTrigger::hide() {
    // Starts when the panel is out of the way. The arrow ignores touches until its slide in has
    // ended, so a tap halfway can't send it back out.
    auto showArrow = [own = state] {
        own->arrow->stopReceiveTouchEvent = true;
        auto free = [own] { own->arrow->stopReceiveTouchEvent = false; };
        lib::objectTransIn(own->arrow, own->slide(own->arrowShown, free));
    };
    lib::objectTransOut(state->options.panel, state->slidePanel(state->options.hidden, showArrow));
}

// Both slides get a time of 0, and the panel's has no onComplete, since the arrow is brought in
// right here instead of afterwards. The positions are also set directly, so both are in place when
// the call returns.
void LeftTopHiddenTrigger::hideNow() {
    lib::Slide panel = state->slidePanel(state->options.hidden, {}), arrow = state->slide(state->arrowShown);
    panel.options.time = arrow.options.time = 0;
    lib::objectTransOut(state->options.panel, panel);
    lib::objectTransIn(state->arrow, arrow);
    state->options.panel->setPosition(state->options.hidden);
    state->arrow->setY(state->arrowShown);
}

// ---- Touches outside ----

ScreenHiddenDetect::ScreenHiddenDetect(const std::vector<DisplayObject*>& given, std::function<void()> onOutside,
                                       std::function<void()> onEnded)
    : Rect(screen::RW, screen::RH),
      objects(given.begin(), given.end()),
      onOutside(std::move(onOutside)),
      onEnded(std::move(onEnded)) {
    setPosition(screen::CX, screen::CY);
    // An invisible object normally gets no touches, so hit testing has to be switched on
    // explicitly for the detector to notice them.
    setVisible(false);
    setHitTestable(true);
    listen<TouchEvent>(this, [this](TouchEvent& event) {
        // Moves are ignored. A cancelled touch ends like a lifted one, so handTouch doesn't stay
        // set after an interruption.
        if (event.phase == TouchPhase::began) begin({event.x, event.y});
        else if (event.phase != TouchPhase::moved) endTouch();
    });
}

// The finger counts as down even when it lands on one of the objects. Objects that no longer exist
// are skipped, and with none left every touch is outside.
void ScreenHiddenDetect::begin(Point at) {
    handTouch = true;
    for (const auto& object : objects)
        if (object && object->contentBounds().contains(at)) return;
    if (onOutside) onOutside();
}

// Also callable from outside, and then onEnded runs just as for a real lift. There is no check
// that a finger was down, so a lift that follows reports a second time.
void ScreenHiddenDetect::endTouch() {
    handTouch = false;
    if (onEnded) onEnded();
}

platform::Ref<ScreenHiddenDetect> addScreenHiddenDetect(const std::vector<DisplayObject*>& objects,
                                                        std::function<void()> onOutside,
                                                        std::function<void()> onEnded) {
    auto detector = platform::make<ScreenHiddenDetect>(objects, std::move(onOutside), std::move(onEnded));
    // Goes directly above the layer of the scenes: with that layer at index 2 the detector takes
    // 3, and what stood there moves up and still covers it.
    platform::stage()->insert(platform::stage()->indexOf(platform::scenes().layer()) + 1, detector);
    return detector;
}

// ---- Easy buttons ----

ButtonRef newNormalButton(platform::Group* parent, const std::string& defaultImage, const std::string& overImage,
                          lib::widget::Handler onPress, lib::widget::Handler onRelease) {
    ButtonRef button = lib::widget::newEasyButton(defaultImage, overImage.empty() ? defaultImage : overImage,
                                                  std::move(onPress), std::move(onRelease));
    parent->insert(button);
    return button;
}

ButtonRef newHoverButton(platform::Group* parent, const std::string& image, lib::widget::Handler onPress,
                         lib::widget::Handler onRelease) {
    std::string over = image;
    // A name without a dot makes rfind return npos, the largest value, so min picks the end of the
    // name: "play" becomes "play_hover".
    over.insert(std::min(over.rfind('.'), over.size()), "_hover");
    return newNormalButton(parent, image, over, std::move(onPress), std::move(onRelease));
}

ButtonRef newBreathableButton(lib::TimerManager& timerMgr, platform::Group* parent, const std::string& defaultImage,
                              const std::string& overImage, lib::widget::Handler onPress,
                              lib::widget::Handler onRelease) {
    ButtonRef button = newNormalButton(parent, defaultImage, overImage, std::move(onPress), std::move(onRelease));
    // The timer isn't tied to the button's life, so it checks at each tick and cancels itself at
    // the first one after the button was removed or destroyed.
    timerMgr.setInterval(20, [weak = platform::Weak(button)](platform::Timer& timer) {
        if (weak && !weak->isRemoved()) lib::createBreatheEffect(weak.get());
        else timer.cancel();
    });
    return button;
}

}  // namespace app
