#include "scripts/action_manager.h"

#include "scripts/actions/tables.h"
#include "scripts/helper.h"

namespace scripts {

using platform::Ref;

namespace {

class FunctionAction : public Action {
public:
    using Work = void (*)(LevelContext&, Action&);
    explicit FunctionAction(Work work) : work(work) {}

private:
    void run(LevelContext& context) override { work(context, *this); }
    Work work;
};

const std::vector<Property> commonProperties = {
    number("delay", 0, 0, 10000),        // ms to wait before it runs
    text("game", "self", 0, 10000),      // whose game it means: "self", "root" or the name of an object
    text("role", "self", 0, 10000),      // whose vehicle, in the same way
    text("context", "self", 0, 10000),   // where it runs; anything but "self" also names game and vehicle
};

std::map<std::string, ActionClass> readTables() {
    std::map<std::string, ActionClass> classes;
    for (const ActionTable& table : actionTables()) {
        for (ActionClass each : table) {
            each.propertiesSchema.insert(each.propertiesSchema.end(), commonProperties.begin(), commonProperties.end());
            classes.emplace(each.name, std::move(each));
        }
    }
    return classes;
}

const std::map<std::string, ActionClass>& allClasses() {
    static const std::map<std::string, ActionClass> classes = readTables();
    return classes;
}

const std::map<std::string, std::string> aliases = {
    {"enable_car_ctrl", "enable_ctrl"}, {"disable_car_ctrl", "disable_ctrl"}, {"destroy", "remove"}};

// What the schema does not name.
void readExtension(Action& action, const Properties& raw) {
    for (const auto& [key, value] : raw) {
        const Value& typed = action.value(key);
        if (!typed.isEmpty()) continue;
        if (const std::string* text = value.text()) {
            Value read = typedValue(*text);
            action.extension[key] = read.text() ? getVariable(*action.ctx, *read.text()) : read;
        } else if (value.object() || value.callback()) {
            if (typed.text()) action.properties[key] = value;
            else action.extension[key] = value;
        } else if (key.find("ext_") != std::string::npos) {
            action.extension[key] = value;
        }
    }
}

}  // namespace

std::function<Ref<Action>()> does(void (*work)(LevelContext&, Action&)) {
    return [work] { return platform::make<FunctionAction>(work); };
}

const ActionClass& actionClass(const std::string& name) {
    auto found = allClasses().find(name);
    if (found == allClasses().end()) throw ScriptError("no action " + name);
    return found->second;
}

Ref<Action> newAction(LevelContext& context, const ActionClass& actionClass, Properties raw) {
    LevelObject* target = raw.get("target").object<LevelObject>();
    if (!target) throw ScriptError("property target cannot be nil");
    if (!actionClass.make) throw ScriptError("action " + actionClass.name + " does nothing");
    Ref<Action> action = actionClass.make();
    action->ctx = &context;
    action->actionName = actionClass.name;
    action->target = target;
    auto isTrue = [&](const char* key) { return raw.get(key).flag() && *raw.get(key).flag(); };
    action->hasTargetProp = isTrue("hasTargetProp");
    action->targetAltering = isTrue("targetAltering");

    for (const Property& property : actionClass.propertiesSchema) {
        Value typed;
        if (const std::string* text = raw.get(property.name).text())
            typed = property.type(property.limit, getVariable(context, *text), property.name, target);
        if (property.isRequired && typed.isEmpty())
            throw ScriptError("property " + property.name + " is required, target=" + idText(target));
        action->properties[property.name] = typed.isNothing() ? property.byDefault : typed;
    }
    readExtension(*action, raw);
    action->created();
    return action;
}

Ref<Action> create(LevelContext& context, const std::string& name, LevelObject* target, Properties properties) {
    auto alias = aliases.find(name);
    auto found = allClasses().find(alias == aliases.end() ? name : alias->second);
    if (found == allClasses().end() || !found->second.isListed)
        throw ScriptError("action name " + name + " not exists, target=" +
                          (target && !target->lhUniqueName.empty() ? target->lhUniqueName : "nil"));
    properties["target"] = Value(target);
    return newAction(context, found->second, std::move(properties));
}

}  // namespace scripts
