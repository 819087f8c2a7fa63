#include "scripts/ai/exported_tree.h"

#include "platform/program/log.h"

namespace scripts::exported_tree {

namespace {

const Json& list(const Json& node, const char* key) {
    static const Json none = Json::array();
    auto found = node.find(key);
    return found != node.end() && found->is_array() ? *found : none;
}

bool call(const Json& node, const char* key, const Handlers& handlers) {
    const std::string name = node.value(key, "");
    auto found = handlers.find(name);
    if (found != handlers.end()) return found->second();
    platform::logOnce("A behaviour tree names \"" + name + "\", which nobody handles");
    return false;
}

}  // namespace

void run(const Json& tree, const Handlers& handlers) {
    const Json& nodes = list(tree, "nodes");
    if (nodes.empty()) return;
    const Json& children = list(nodes.front(), "children");
    if (!children.empty()) evaluate(children.front(), handlers);
}

bool evaluate(const Json& node, const Handlers& handlers) {
    static const std::map<std::string, bool (*)(const Json&, const Handlers&)> kinds = {
        {"Selector", selector},   {"Sequence", sequence}, {"Action", action},
        {"Condition", condition}, {"Filter", filter},
    };
    auto kind = kinds.find(node.value("type", ""));
    return kind != kinds.end() && kind->second(node, handlers);
}

bool selector(const Json& node, const Handlers& handlers) {
    for (const Json& child : list(node, "children"))
        if (evaluate(child, handlers)) return true;
    return false;
}

bool sequence(const Json& node, const Handlers& handlers) {
    for (const Json& child : list(node, "children"))
        if (!evaluate(child, handlers)) return false;
    return true;
}

bool action(const Json& node, const Handlers& handlers) {
    call(node, "func", handlers);
    return true;
}

bool condition(const Json& node, const Handlers& handlers) {
    if (!call(node, "name", handlers)) return false;
    call(node, "func", handlers);
    return true;
}

bool filter(const Json& node, const Handlers& handlers) {
    if (!call(node, "func", handlers)) return false;
    const Json& children = list(node, "children");
    if (!children.empty()) evaluate(children.front(), handlers);
    return true;
}

}  // namespace scripts::exported_tree
