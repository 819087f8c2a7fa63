#include "app/lib/spare/touch_handler.h"

#include "lib/collections/helper.h"
#include "lib/screen.h"
#include "lib/ui/component/draggable.h"
#include "platform/display/transition.h"

namespace app::touch_handler {

namespace screen = lib::screen;
using lib::Component;
using lib::Draggable;
using platform::Bounds;
using platform::Field;
using platform::Point;
using platform::TouchEvent;

namespace {

constexpr double moveTime = 200;

Bounds boxAround(Point centre, double width, double height) {
    return {centre.x - width / 2, centre.y - height / 2, centre.x + width / 2, centre.y + height / 2, false};
}

void moveTo(DisplayObject* object, Point content, std::function<void()> onComplete = {}) {
    const Point to = object->parent()->contentToLocal(content);
    platform::transitionTo(object, {{Field::x, to.x}, {Field::y, to.y}},
                           {.time = moveTime, .onComplete = std::move(onComplete)});
}

void showOutlines(OutlineSet& outlines, DisplayObject* piece, bool isHeld) {
    std::erase_if(outlines.held, [piece](const auto& each) { return each == piece || each->isRemoved(); });
    if (isHeld) outlines.held.push_back(piece);
    outlines.view->setAlpha(outlines.held.empty() ? 0 : 1);
}

}  // namespace

void addTableViewTouchListener(DisplayObject* view, lib::Axis direction, std::function<void()> onMove) {
    const Bounds window = view->parent()->localBounds(), list = view->boundsInParent();
    lib::Scrollable::Params params;
    params.mode = direction;
    params.initW = list.width() - window.width();
    params.initH = list.height() - window.height();
    params.touchCallBack = [onMove = std::move(onMove)](TouchEvent& event) {
        if (onMove && event.phase == platform::TouchPhase::moved) onMove();
    };
    auto* scrollable = Component::add<lib::Scrollable>(view, std::move(params));
    // It may stand anywhere now: its start is where it begins with its window.
    scrollable->initPosX += window.xMin - list.xMin;
    scrollable->initPosY += window.yMin - list.yMin;
}

std::shared_ptr<DragEvents> addDragEvent(DisplayObject* object) {
    if (!object) return nullptr;
    auto events = std::make_shared<DragEvents>();
    auto tell = [events](DragEvents::Handler DragEvents::*which) {
        return [events, which](TouchEvent& event) {
            if (auto handler = (*events).*which) handler(event);
        };
    };
    Draggable::Params params;
    params.touchCheck = [events](const TouchEvent&) { return !events->lock; };
    params.onBegan = tell(&DragEvents::onPress);
    params.onMoved = tell(&DragEvents::onMoved);
    params.onEnded = tell(&DragEvents::onRelease);
    Component::add<Draggable>(object, std::move(params));
    return events;
}

void removeDragEvent(DisplayObject* object) { Component::remove<Draggable>(object); }

// ---- A puzzle ----

void moveTouch(DisplayObject* piece, std::shared_ptr<OutlineSet> outlines, std::function<void()> onAllPlaced) {
    const double width = piece->contentWidth(), height = piece->contentHeight();  // at rest
    auto place = [piece, outlines, onAllPlaced = std::move(onAllPlaced)](OutlineSet::Edge& edge) {
        Component::disable<Draggable>(piece);
        moveTo(piece, edge.tiedBounds.centre(), [&edge, outlines, onAllPlaced] {
            if (edge.view) edge.view->setVisible(false);
            if (--outlines->count == 0 && onAllPlaced) onAllPlaced();
        });
    };
    auto drop = [=](TouchEvent&) {
        showOutlines(*outlines, piece, false);
        const Point at = piece->localToContent({});
        auto edge = outlines->edgeByName.find(piece->name);
        if (edge != outlines->edgeByName.end() && lib::checkPointInBox(at, edge->second.tiedBounds))
            return place(edge->second);
        const Point onScreen = lib::clampBoxInToBox(boxAround(at, width, height), screen::SCREEN_BOUNDS).centre;
        moveTo(piece, {onScreen.x, screen::B - height / 2});
    };
    Draggable::Params params;
    params.onBegan = [piece, outlines](TouchEvent&) {
        platform::cancelTransitions(piece);
        platform::cancelTransitions(outlines->view.get());
        showOutlines(*outlines, piece, true);
    };
    params.onEnded = params.onCancelled = drop;
    Component::add<Draggable>(piece, std::move(params));
}

// ---- Critters ----

namespace {

void walk(Critter& critter, double pace) {
    if (critter.skelMsg) critter.skelMsg->play(0, "move", {.loop = true, .timeScale = pace});
}

void setFree(Critter& critter, Point speed) {
    critter.speed = speed;
    critter.loseTheFreedom = false;
    critter.checkBoundaryTime = critter.suspectTimer = -1;
    critter.scaredTimer = critter.scaredTimerDelay;
    critter.counter.reset();
    walk(critter, 1);
}

Critter* findLike(const Critter& critter, const platform::Group& group) {
    for (int i = 0; i < group.numChildren(); ++i) {
        auto* other = dynamic_cast<Critter*>(group.child(i));
        if (other && other != &critter && other->nameId == critter.nameId &&
            lib::checkPointInBox(critter.localToContent({}), other->contentBounds()))
            return other;
    }
    return nullptr;
}

void pairUp(Critter& critter, Critter& other, CritterScreen& screen) {
    constexpr double popTime = 100, popScale = 2, fromEdge = 0.7;
    for (Critter* each : {&other, &critter}) {
        if (each->skelMsg && screen.removeDancer) screen.removeDancer(*each->skelMsg);
        each->setVisible(false);
        each->skelMsg = nullptr;
        screen.garbageGroup->insert(each);
    }
    platform::Text* text = screen.counterText;
    platform::cancelTransitions(text);  // of the pair before
    text->setScale(1, 1);
    text->setText("x" + std::to_string(++screen.pairs));
    text->setX(screen::R - fromEdge * text->contentWidth());
    platform::transitionTo(text, {{Field::xScale, popScale}, {Field::yScale, popScale}},
                           {.time = popTime, .onComplete = [text] {
                                platform::transitionTo(text, {{Field::xScale, 1}, {Field::yScale, 1}}, {.time = popTime});
                            }});
}

}  // namespace

void addBugTouch(Critter* critter, std::shared_ptr<CritterScreen> all) {
    constexpr double hurry = 2.5, margin = 5;
    auto speedBefore = std::make_shared<Point>();
    Draggable::Params params;
    params.touchCheck = [critter](const TouchEvent&) { return !critter->isDead; };
    params.onBegan = [=](TouchEvent&) {
        platform::cancelTransitions(critter);
        if (!critter->loseTheFreedom) *speedBefore = critter->speed;  // else it is caught on its way back
        critter->speed = {};
        critter->toFront();
        critter->loseTheFreedom = true;
        walk(*critter, hurry);
    };
    params.onEnded = params.onCancelled = [=](TouchEvent&) {
        if (critter->parent() == all->garbageGroup) return;  // meanwhile, another one was dropped on it
        if (Critter* other = findLike(*critter, *all->group)) return pairUp(*critter, *other, *all);
        const Bounds box = critter->contentBounds();
        const auto place = lib::clampBoxInToBox(
            boxAround(box.centre(), box.width() + 2 * margin, box.height() + 2 * margin), critter->clampBoundary);
        if (!place.hadToMove) return setFree(*critter, *speedBefore);
        moveTo(critter, critter->localToContent({}) + place.centre - box.centre(),
               [=] { setFree(*critter, *speedBefore); });
    };
    Component::add<Draggable>(critter, std::move(params));
}

}  // namespace app::touch_handler
