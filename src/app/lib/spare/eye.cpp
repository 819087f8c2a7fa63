#include "app/lib/spare/eye.h"

#include "lib/collections/helper.h"
#include "lib/graphics/display_ext.h"
#include "lib/system/touch_record.h"
#include "platform/display/transition.h"

namespace app {

using platform::Field;
using platform::Point;
using platform::Ref;
using platform::TouchEvent;
using platform::TouchPhase;

namespace {

constexpr double lidTime = 150, openTime = 100, pupilBackTime = 30;

}  // namespace

Eye::Eye(const Params& params) : moveRatio{params.wRatio, params.hRatio} {
    auto addPicture = [&](const std::string& file) {
        auto picture = platform::newImage(file, params.folder);
        if (!picture) throw std::runtime_error("an eye lacks its picture " + file);
        insert(picture);
        return picture;
    };
    auto white = addPicture(params.eyeBase);
    pupil = addPicture(params.eye);
    range = {(white->width() - pupil->width()) / 2, (white->height() - pupil->height()) / 2};
    const std::pair<Lid*, platform::DisplayObject*> lids[] = {{&top, params.tEyelid}, {&bottom, params.bEyelid}};
    for (const auto& [lid, given] : lids) {
        lid->view = given ? Ref<platform::DisplayObject>(given) : addPicture(params.eyelid);
        if (given && params.tEyelid) insert(given);  // a lower lid alone stays where its owner has put it
    }
    setEyelidRatio(params.tRatio, params.bRatio);
    setBlinkRatio(params.tBlinkRatio, params.bBlinkRatio);
    if (auto mask = platform::Texture::load(params.mask, params.folder)) setMask(mask);
    if (!params.touchable) return;
    addTouchHandle([this](TouchEvent& event) { look(event); });
    platform::programEvents().listen<platform::FingerGoneEvent>(this, [this](platform::FingerGoneEvent&) {
        disturbed = false;
        resume();
    });
}

// ---- The pupil ----

Point Eye::pupilFor(Point at) const {
    const double angle = lib::angleOf(localToContent({}), at) - lib::getWorldRotation(this);
    const Point way = lib::rotateTo({1, 0}, angle);
    return {range.x * moveRatio.x * way.x, range.y * moveRatio.y * way.y};
}

void Eye::stare(Point at) {
    platform::cancelTransitions(pupil.get());
    const Point to = pupilFor(at);
    platform::transitionTo(pupil, {{Field::x, to.x}, {Field::y, to.y}}, {.time = alertness});
}

void Eye::enterFrameStare(Point at) {
    platform::cancelTransitions(pupil.get());
    pupil->setPosition(pupilFor(at));
}

void Eye::resume(double delay) {
    platform::transitionTo(pupil, {{Field::x, 0}, {Field::y, 0}}, {.time = pupilBackTime, .delay = delay});
    open();
}

// ---- The lids ----

void Eye::setEyelidRatio(double topRatio, double bottomRatio) {
    top.ratio = 1 - topRatio;
    bottom.ratio = 1 - bottomRatio;
    for (const Lid* lid : {&top, &bottom}) lid->view->setY(lid->rest());
}

void Eye::setBlinkRatio(double topRatio, double bottomRatio) {
    top.blinkRatio = 1 - topRatio;
    bottom.blinkRatio = 1 - bottomRatio;
}

void Eye::open(double delay) {
    if (!closed && !squinting) return;
    platform::transitionTo(top.view, {{Field::y, top.rest()}}, {.time = openTime, .delay = delay});
    platform::transitionTo(bottom.view, {{Field::y, bottom.rest()}},
                           {.time = openTime, .delay = delay, .onComplete = [eye = platform::Weak(this)] {
                                if (eye) eye->closed = eye->squinting = eye->disturbed = false;
                            }});
}

void Eye::moveLids(double topHeights, double bottomHeights, double time) {
    const std::pair<const Lid*, double> lids[] = {{&top, topHeights}, {&bottom, bottomHeights}};
    for (const auto& [lid, heights] : lids) {
        platform::cancelTransitions(lid->view.get());
        platform::transitionTo(lid->view, {{Field::y, lid->side * lid->height() * heights}}, {.time = time});
    }
}

void Eye::close() {
    if (!std::exchange(closed, true)) moveLids(0.5, 0.5, lidTime);
}

void Eye::squint() {
    if (!std::exchange(squinting, true)) moveLids(0.75, 0.85, lidTime);
}

void Eye::blink() {
    for (const Lid* lid : {&top, &bottom}) {
        auto back = [view = lid->view.get(), rest = lid->rest()] {
            platform::transitionTo(view, {{Field::y, rest}}, {.time = openTime});
        };
        platform::transitionTo(lid->view, {{Field::y, lid->rest() * lid->blinkRatio}},
                               {.time = openTime, .onComplete = back});
    }
}

// ---- Fingers ----

void Eye::addTouchHandle(std::function<void(TouchEvent&)> handler) {
    platform::programEvents().unlisten<TouchEvent>(this);
    platform::programEvents().unlisten<platform::FingerGoneEvent>(this);
    if (!handler) return;
    auto listener = [handler = std::move(handler)](TouchEvent& event) {
        handler(event);
        return false;
    };
    platform::programEvents().listen<TouchEvent>(this, lib::touchRecordMgr().createFunctionListener(listener));
}

void Eye::look(TouchEvent& event) {
    if (event.phase == TouchPhase::cancelled || event.phase == TouchPhase::ended) return;
    const Point finger{event.x, event.y};
    disturbed = lib::lengthOf(localToContent({}), finger) <= contentWidth() / 2;
    if (!disturbed) {
        stare(finger);
        if (!anyTiedEyesDisturbed()) open(50);
        return;
    }
    close();
    for (const auto& other : linkedEyes)
        if (other && other.get() != this) other->squint();
}

bool Eye::anyTied(bool Eye::*state) const {
    return std::any_of(linkedEyes.begin(), linkedEyes.end(),
                       [&](const auto& other) { return other && other.get() != this && other.get()->*state; });
}

}  // namespace app
