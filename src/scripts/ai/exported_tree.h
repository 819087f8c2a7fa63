#pragma once

#include <functional>
#include <map>
#include <string>

#include "platform/files/json.h"

// Behaviour trees that were drawn in an editor and exported. Their leaves call functions by name; one that answers true
// or false is a test. A name or kind of node that is not known counts as false.
namespace scripts::exported_tree {

using platform::Json;
using Handlers = std::map<std::string, std::function<bool()>>;

void run(const Json& tree, const Handlers& handlers);         // the first node beneath the start
bool evaluate(const Json& node, const Handlers& handlers);    // by its kind, one of these:

bool selector(const Json& node, const Handlers& handlers);   // until a child is true
bool sequence(const Json& node, const Handlers& handlers);   // until a child is false
bool action(const Json& node, const Handlers& handlers);     // always true
bool condition(const Json& node, const Handlers& handlers);  // a test, and what to do when it holds
bool filter(const Json& node, const Handlers& handlers);     // a test, and a child for when it holds

}  // namespace scripts::exported_tree
