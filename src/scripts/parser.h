#pragma once

#include "scripts/level_context.h"

namespace scripts {

// Brings the scripts of level objects to life. Each object may have one script a trigger key ("onTouch", "onLoad"); its
// actions are made once, and run whenever that happens.
class Parser : public platform::Object {
public:
    explicit Parser(LevelContext& context) : ctx(&context) {}

    void parse(LevelObject& object);
    // Reads all of them, then runs their "onLoad" scripts. Objects that it has read already are left as they are.
    // Throws a ScriptError, and stops there, when a script can't be read.
    void parseAndRegister(const std::vector<platform::Ref<LevelObject>>& objects);
    // The same, and contacts with the context's vehicle count from now on.
    void registerObjects(const std::vector<platform::Ref<LevelObject>>& objects);
    void addCarCollisionTrigger(Vehicle* role);
    bool hasCarCollisionTrigger() const { return triggerListener; }
    void removeCarCollisionTrigger() { triggerListener = false; }

    // All actions that work on the old object work on the new one from now on.
    void replaceTarget(const LevelObject& old, LevelObject& target);
    void clearSignal(LevelObject& object);  // its scripts don't run any more

    void removeSelf();  // with everything that the context's scripts have made

private:
    struct Signal {
        Trigger trigger;
        platform::Ref<LevelObject> object;
        std::string script;
        WatchRef watch;
    };
    void parseKey(LevelObject& object, const std::string& key, Trigger trigger, std::string script);
    WatchRef watchTrigger(LevelObject& object, Trigger trigger, std::string& script);
    WatchRef watchPair(LevelObject& object, Trigger trigger, const std::string& other);
    WatchRef watchTouch(LevelObject& object);
    WatchRef watchButton(LevelObject& object, Trigger trigger);
    WatchRef watchCounter(LevelObject& object, Trigger trigger, double value);
    bool isParsed(const LevelObject& object) const;
    void runLoadScripts();

    platform::Weak<LevelContext> ctx;
    std::vector<Signal> sigs;  // in the order in which they were read
    bool triggerListener = false;
};

}  // namespace scripts
