#pragma once

#include "scripts/action.h"

namespace scripts {

// A kind of action: its name, what it takes, and how one is made.
struct ActionClass {
    std::string name;
    std::vector<Property> propertiesSchema;  // the common properties are added by themselves
    std::function<platform::Ref<Action>()> make;
    bool isListed = true;  // false: only code can make it, no script
};
using ActionTable = std::vector<ActionClass>;

// The two ways to fill `make`: a class of its own, for actions that keep something between their runs, or a function.
template <class T>
platform::Ref<Action> makes() {
    return platform::make<T>();
}
std::function<platform::Ref<Action>()> does(void (*work)(LevelContext& context, Action& action));

// By the name as a script writes it. Throws a ScriptError for a name that is not listed, and for wrong properties.
platform::Ref<Action> create(LevelContext& context, const std::string& name, LevelObject* target,
                             Properties properties);

// For code, which may also make what is not listed. The properties hold "target".
const ActionClass& actionClass(const std::string& name);
platform::Ref<Action> newAction(LevelContext& context, const ActionClass& actionClass, Properties properties);

}  // namespace scripts
