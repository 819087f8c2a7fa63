#include "lib/screen.h"
#include "lib/system/logger.h"
#include "scripts/actions/joint_record.h"
#include "scripts/actions/tables.h"
#include "scripts/helper.h"

// Objects get, change and lose their bodies; a finger may drag them; the screen gets a fence.
namespace scripts {

using platform::BodyType;
using platform::Fixture;
using platform::Point;
using platform::Ref;
using platform::Weak;

namespace {

void toPhysic(LevelContext&, Action& action) {
    const platform::Body* body = action.target->view->body();
    const bool isBody = body && (body->type() == BodyType::dynamic || body->type() == BodyType::fixed);
    const std::string& kind = action.target->lhNodeType;
    if (!isBody && (kind == "LHSprite" || kind == "LHBezierTrack")) action.target->createPhysicObjectForSprite();
}

class ToDynamic : public Action {
    void run(LevelContext&) override {
        if (!std::exchange(wasStopped, true)) setBodyType(*target, BodyType::fixed);  // before it is let go
        setBodyType(*target, BodyType::dynamic);
    }
    bool wasStopped = false;
};

void toStatic(LevelContext& context, Action& action) {
    clearTargetJoint(context, identity(*action.target));
    setBodyType(*action.target, BodyType::fixed);
}

void removeBody(LevelContext&, Action& action) { platform::physics().removeBody(action.target->view); }

// ---- A fence around the screen as it stands now ----

void fence(LevelContext& context, Action& action) {
    Value& kept = notes(*action.target).attributes["boundary"];
    if (auto* old = kept.object<platform::Rect>()) old->removeSelf();
    kept = {};
    if (!action.flag("enable")) return;

    const platform::DisplayObject& target = *action.target->view;
    auto box = platform::make<platform::Rect>(target.x(), target.y(), 10, 10);
    box->setFillColor({1, 0, 0, 1});
    box->setVisible(false);
    if (target.parent()) target.parent()->insert(box);
    kept = box;
    context.watch([box] { box->removeSelf(); });  // it lies among things that stay

    namespace screen = lib::screen;
    auto corner = [&](double side, double down, double distance) {
        return box->contentToLocal({side < 0 ? screen::L - distance : screen::R + distance,
                                    down < 0 ? screen::T - distance : screen::B + distance});
    };
    struct Wall {
        const char* name;
        Point first, second;  // its ends: -1 = left or top
        double friction, bounce;
    };
    const Wall walls[] = {{"left", {-1, -1}, {-1, 1}, 0.8, 0},
                          {"right", {1, -1}, {1, 1}, 0.2, 0.4},
                          {"top", {-1, -1}, {1, -1}, 0.2, 0.4},
                          {"bottom", {-1, 1}, {1, 1}, 0.8, 0}};
    std::vector<Fixture> fixtures;
    for (const Wall& wall : walls) {
        if (!action.flag(wall.name)) continue;
        Fixture fixture;
        fixture.friction = wall.friction;
        fixture.bounce = wall.bounce;
        fixture.filter.groupIndex = -1;
        fixture.polygon = {corner(wall.first.x, wall.first.y, 110), corner(wall.first.x, wall.first.y, 30),
                           corner(wall.second.x, wall.second.y, 30), corner(wall.second.x, wall.second.y, 110)};
        fixtures.push_back(fixture);
    }
    if (fixtures.empty()) fixtures.emplace_back();
    platform::physics().addBody(box, BodyType::fixed, fixtures);
}

// ---- Dragging: objects are marked, and all of them can be dragged while it is switched on ----

class Draggable : public Action {
    void run(LevelContext& context) override {
        if (std::exchange(isMarked, true)) return;
        auto onSignal = [&](const char* signal, void (lib::PhysicMTouchDragger::*call)(platform::DisplayObject*)) {
            context.actionSignal.registerHandler(
                signal, [=, context = Weak<LevelContext>(&context), object = Weak<LevelObject>(target)] {
                    if (!context || !context->mdragger || !object) return;
                    lib::Log().debug(std::string(signal) + " signal " + object->lhUniqueName);
                    (context->mdragger.get()->*call)(object->view);
                });
        };
        onSignal("enable_drag", &lib::PhysicMTouchDragger::addObject);
        onSignal("disable_drag", &lib::PhysicMTouchDragger::removeObject);
        lib::Log().debug("draggable: " + target->lhUniqueName);
    }
    bool isMarked = false;
};

void enableDrag(LevelContext& context, Action& action) {
    if (context.mdragger || !context.parser) return;
    context.mdragger = std::make_unique<lib::PhysicMTouchDragger>(action.number("force"));
    context.mdragger->onPMDrag.add([&sounds = context.host().sndMgr()](platform::TouchEvent& event) {
        if (event.phase == platform::TouchPhase::began) sounds.play("select_block");
        else if (event.phase != platform::TouchPhase::moved) sounds.play("place_block1");
    });
    context.actionSignal.emit("enable_drag");
}

void disableDrag(LevelContext& context, Action&) {
    if (!context.mdragger) return;
    context.actionSignal.emit("disable_drag");
    context.mdragger = nullptr;
}

}  // namespace

ActionTable bodyActions() {
    return {
        {"to_physic", {}, does(toPhysic)},
        {"physic_to_dynamic", {}, makes<ToDynamic>},
        {"physic_to_static", {}, does(toStatic)},
        {"remove_physic", {}, does(removeBody)},
        {"physic_boundary",
         {flag("enable", true), flag("left", true), flag("right", true), flag("top", true), flag("bottom", true)},
         does(fence)},
        {"draggable", {}, makes<Draggable>},
        {"enable_drag", {number("force", 999999, -1, 1)}, does(enableDrag)},
        {"disable_drag", {}, does(disableDrag)},
    };
}

}  // namespace scripts
