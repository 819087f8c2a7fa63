#pragma once

#include "levels/level.h"
#include "platform/physics/physics.h"
#include "scripts/value.h"

// Levels and their objects come from the room "levels". This is what scripts keep about them.
namespace scripts {

using levels::Level;
using levels::LevelObject;

class Action;
class LevelContext;

struct ObjectNotes : platform::Object {
    ObjectNotes();
    const std::string identity;  // a text that no other object has, for as long as the program runs
    Properties attributes;       // named values that scripts hang on the object ("ext_id", "slider_region")

    // ---- Kept by the parser that reads the object's scripts ----

    platform::Weak<LevelContext> context;                              // in which they run
    std::map<std::string, std::vector<platform::Ref<Action>>> actions;  // by trigger key
    std::optional<int> collideCount;  // contacts with the player's vehicle, when a script waits for them
    bool collidedWithCarStart = false, collidedWithCarEnd = false;  // a trigger that fires once is still waiting
    std::optional<double> actionCounterValue;                       // when a script waits for a count
};
ObjectNotes& notes(const LevelObject& object);

inline const std::string& identity(const LevelObject& object) { return notes(object).identity; }
const Value& attribute(const LevelObject& object, const std::string& name);  // nothing when it has none
bool isTrack(const LevelObject& object);  // ground or track with a shape of its own
inline bool hasBody(const LevelObject& object) { return object.view->body() != nullptr; }

struct LevelNotes : platform::Object {
    std::string levelUniqueName;  // as the script named it that loaded it
    std::optional<Properties> extension;     // which mini game it becomes when it is inserted, and that one's settings
    platform::Weak<LevelObject> miniGameID;  // the object in whose place it was inserted as a mini game
};
LevelNotes& notes(const Level& level);

}  // namespace scripts
