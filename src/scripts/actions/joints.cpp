#include "lib/system/logger.h"
#include "scripts/actions/joint_record.h"
#include "scripts/actions/tables.h"
#include "scripts/helper.h"

// Objects are joined to each other and to vehicles; the joints of the level itself are driven.
namespace scripts {

using platform::BodyType;
using platform::DisplayObject;
using platform::Joint;
using platform::Point;
using platform::Ref;

namespace {

Ref<Joint> join(bool isWeld, DisplayObject* first, DisplayObject* second, Point at) {
    Ref<Joint> joint = isWeld ? platform::physics().weld(first, second, at.x, at.y)
                              : platform::physics().pivot(first, second, at.x, at.y);
    if (joint && isWeld) joint->setSpring(60, 1);
    return joint;
}

void keepJoint(LevelContext& context, Ref<Joint> joint, const std::string& key) {
    auto record = platform::make<JointRecord>();
    record->joint = std::move(joint);
    context.keep(context.physicsJoints, record, key);
}

// The place of the object that `anchor` names, or this one.
Point anchorOr(LevelContext& context, const Action& action, Point otherwise) {
    if (!action.has("anchor")) return otherwise;
    const LevelObject* named = findLevelObject(context, action.text("anchor"), action.target->loaderID.get());
    return named ? named->view->position() : otherwise;
}

void createJoint(LevelContext& context, Action& action) {
    clearTargetJoint(context, identity(*action.target));
    LevelObject* other = findLevelObject(context, action.text("other"), action.target->loaderID.get());
    DisplayObject* second = other ? getNpcCarBodyByTarget(context, *other) : nullptr;
    if (!second && other) second = other->view;
    setBodyType(*action.target, BodyType::dynamic);
    const std::string kind = action.text("name");
    if (!second || (kind != "weld" && kind != "pivot")) return;
    const Point at = anchorOr(context, action, action.target->view->position());
    keepJoint(context, join(kind == "weld", action.target->view, second, at), identity(*action.target));
}

void removeJoint(LevelContext& context, Action& action) {
    Level* loader = action.target->loaderID.get();
    if (!action.has("name")) clearTargetJoint(context, identity(*action.target));
    else if (loader) loader->removeJoint(action.text("name"));
}

// ---- The level's own joints ----

class JointControl : public Action {
public:
    bool onControlUpdate(const ControlUpdate& update) override {
        for (const Ref<Joint>& joint : joints) {
            for (const auto& [name, set] : numbers)
                if (std::optional<double> value = numberOf(update.get(name))) (joint.get()->*set)(*value);
            for (const auto& [name, set] : flags)
                if (const bool* value = update.get(name).flag()) (joint.get()->*set)(*value);
        }
        return true;
    }

private:
    void run(LevelContext&) override {
        actType = "lh_joint_ctrl";
        const Level* loader = target->loaderID.get();
        joints = loader ? loader->jointsWithPattern(text("pattern")) : std::vector<Ref<Joint>>();
        onControlUpdate(extension);
    }

    static inline const std::map<std::string, void (Joint::*)(double)> numbers = {
        {"motorSpeed", &Joint::setMotorSpeed},
        {"maxMotorTorque", &Joint::setMaxMotorTorque},
        {"maxMotorForce", &Joint::setMaxMotorForce}};
    static inline const std::map<std::string, void (Joint::*)(bool)> flags = {
        {"isMotorEnabled", &Joint::setMotorEnabled}, {"isLimitEnabled", &Joint::setLimitEnabled}};
    std::vector<Ref<Joint>> joints;
};

// ---- Binding two bodies ----

struct Bound {
    DisplayObject* first = nullptr;
    DisplayObject* second = nullptr;
    bool isNpc = false;  // the second is a vehicle without a driver
    std::string key;
};

Bound findBodies(LevelContext& context, const Action& action) {
    Bound bound;
    const Level* loader = action.target->loaderID.get();
    auto add = [&](DisplayObject*& body, LevelObject* object) {
        if (object) body = object->view;
        if (object) bound.key += identity(*object);
    };
    auto addPlayer = [&](DisplayObject*& body) {
        if (context.car) body = context.car->getBody();
        bound.key += "_PLAYER_";
    };
    const std::string first = action.text("obj1"), second = action.text("obj2");
    if (first == "_PLAYER_") addPlayer(bound.first);
    else add(bound.first, first.empty() ? action.target.get() : findLevelObject(context, first, loader));
    if (second.empty()) {
        addPlayer(bound.second);
        if (context.car) context.car->changeHeadPhysicType(BodyType::dynamic);
        return bound;
    }
    LevelObject* object = findLevelObject(context, second, loader);
    add(bound.second, object);
    if (DisplayObject* npc = object ? getNpcCarBodyByTarget(context, *object) : nullptr) {
        bound.second = npc;
        bound.isNpc = true;
    }
    return bound;
}

void bind(LevelContext& context, Action& action) {
    Bound bound = findBodies(context, action);
    if (!bound.first || !bound.second) return;
    for (DisplayObject* each : {bound.first, bound.second}) {
        if (each->body()) continue;
        platform::Fixture fixture;
        fixture.isSensor = true;
        platform::physics().addBody(each, BodyType::kinematic, {fixture});
    }
    clearTargetJoint(context, bound.key);
    const Point at = anchorOr(context, action, (bound.isNpc ? bound.first : bound.second)->position());
    if (bound.isNpc) std::swap(bound.first, bound.second);
    lib::Log().debug("Bind " + bound.key);
    keepJoint(context, join(action.number("type") < 2, bound.first, bound.second, at), bound.key);
}

void unbind(LevelContext& context, Action& action) {
    const Bound bound = findBodies(context, action);
    lib::Log().debug("unbind " + bound.key);
    clearTargetJoint(context, bound.key);
}

}  // namespace

ActionTable jointActions() {
    return {
        {"lh_create_joint",
         {required(text("name", none, 0, 100)), required(text("other", none, 0, 100)), text("anchor", "", 0, 100)},
         does(createJoint)},
        {"lh_joint_ctrl", {required(text("pattern", none, 0, 100))}, makes<JointControl>},
        {"remove_joint", {text("name", "", 0, 10000)}, does(removeJoint)},
        {"bind",
         {text("obj1", "", 1, 100), text("obj2", "", 1, 100), text("anchor", "", -10000, 10000),
          number("type", 1, 1, 2)},
         does(bind)},
        {"unbind", {text("obj1", "", 0, 100), text("obj2", "", 0, 100)}, does(unbind)},
    };
}

}  // namespace scripts
