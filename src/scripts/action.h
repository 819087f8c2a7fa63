#pragma once

#include "scripts/level_context.h"
#include "scripts/schema.h"

namespace scripts {

// What a controller tells the actions of an object that the player moves: "moveSpeed", "rotateSpeed", "value"...
using ControlUpdate = Properties;

// One command of a script. A kind of action is a class derived from this (or a function, see action_manager.h); its
// properties are described by a schema and checked before it is made. It may run any number of times.
class Action : public platform::Object {
public:
    std::string actionName;
    platform::Ref<LevelContext> ctx;    // the context it was made in
    platform::Ref<LevelObject> target;  // what it works on
    bool hasTargetProp = false;         // the script named the target
    bool targetAltering = false;        // the target is not the object for which the script was written

    // What the schema names; texts are "" and flags false when they have no value.
    const Value& value(const std::string& name) const { return properties.get(name); }
    double number(const std::string& name) const;
    std::string text(const std::string& name) const;
    bool flag(const std::string& name) const;
    bool has(const std::string& name) const { return !value(name).isEmpty(); }

    Properties properties;
    Properties extension;  // all others, and "target"

    // Whom the common properties `game`, `role` and `context` name. The first two may be nobody.
    platform::Weak<Game> GAME;
    platform::Weak<Vehicle> ROLE;
    platform::Weak<LevelContext> CONTEXT;
    virtual void initContext();

    // Now, or after its `delay`. Answers what the action gives back: mostly nothing.
    Value execute();

    // An action that a controller can steer replaces this and answers true.
    virtual bool onControlUpdate(const ControlUpdate& update) { return false; }
    std::string actType;  // by which games tell actions apart

    Value result;  // what this run gives back

protected:
    virtual void run(LevelContext& context) = 0;
    virtual void created() {}  // once, when everything above is set

private:
    friend platform::Ref<Action> newAction(LevelContext&, const struct ActionClass&, Properties);
    void runNow();
};

}  // namespace scripts
