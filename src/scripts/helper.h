#pragma once

#include "scripts/action.h"

// What scripts, games and controllers do with one another.
namespace scripts {

// ---- Running scripts. The target is the object for which they run; `extra` properties win over the text's ----

platform::Ref<Action> createAction(LevelContext& context, const std::string& text, LevelObject* target,
                                   const Properties& extra = {});
std::vector<platform::Ref<Action>> createActions(LevelContext& context, const std::string& text, LevelObject* target,
                                                 const Properties& extra = {});
// One action; answers what it gives back.
Value runAction(LevelContext& context, const std::string& text, LevelObject* target, const Properties& extra = {});
// All are made before the first one runs.
void runActions(LevelContext& context, const std::string& text, LevelObject* target, const Properties& extra = {});
// A script in braces, or a function of the program. A text without braces does nothing.
void parseAndRun(LevelContext& context, const Value& script, LevelObject* target, const Properties& extra = {});
void onActionComplete(LevelContext& context, Action& action);  // runs its `onComplete`

// ---- Variables: names that begin with "$" ----

Value getVariable(const LevelContext& context, const std::string& text);  // any other text is itself
void setVariable(LevelContext& context, const std::string& text, Value value);

// ---- Finding. nullptr when there is none. An object is looked for in one level ----

LevelObject* findLevelObject(const LevelContext& context, const std::string& name, const Level* loader);
std::vector<platform::Ref<LevelObject>> findLevelObjects(const LevelContext& context, const std::string& list,
                                                         const Level* loader);  // "{a,b}"
// The context that this object's action has made; the root for a name that nothing has.
LevelContext* findContext(const LevelContext& context, const std::string& name, const Level* loader);

Game* findMiniGameByLoaderID(const LevelContext& context, const Level* loader);
Game* findMiniGame(const LevelContext& context, const Action& action);
Game* findMiniGameByTarget(const LevelContext& context, const LevelObject& object);
Game* findGameByID(const LevelContext& context, const std::string& id);  // one that was inserted with this id

class NpcRecord;
NpcRecord* getNpcCarByExtension(const LevelContext& context, const Action& action);  // that its `npc` names
platform::DisplayObject* getNpcCarBodyByExtension(const LevelContext& context, const Action& action);
platform::DisplayObject* getNpcCarBodyByTarget(const LevelContext& context, const LevelObject& object);

// ---- Joints. The key is an object's identity, or that of two ----

Kept* findTargetJoint(const LevelContext& context, const std::string& key);
void clearTargetJoint(LevelContext& context, const std::string& key);

// ---- Chance ----

// Different whole numbers from min to max that are not excluded; they are excluded from then on. Fewer when there are
// not that many.
std::vector<int> randomSomeUnique(int min, int max, int count, std::vector<int>& exclude);
template <class T>
std::vector<T> shuffled(const std::vector<T>& list) {
    std::vector<int> taken;
    std::vector<T> mixed;
    const int number = static_cast<int>(list.size());
    for (int place : randomSomeUnique(0, number - 1, number, taken)) mixed.push_back(list[place]);
    return mixed;
}

}  // namespace scripts
