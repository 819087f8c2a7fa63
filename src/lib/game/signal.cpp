/*
 * Keeps a list of handlers for each name, in the order of registration, and calls them when that
 * name is emitted. All registering ends in add(), which numbers the entries, and the pattern
 * methods first collect the matching names and then use the methods for a single name. Emptied
 * lists stay in the map under their name, and emit() relies on this.
 */
#include "lib/game/signal.h"

#include <algorithm>

#include "lib/text/pattern.h"
#include "platform/program/errors.h"

namespace lib {

SignalRegistry::Id SignalRegistry::add(const std::string& name, Handler handler, bool isOnce) {
    // Counted up before use, so the first id is 1. One counter serves all names.
    signals[name].push_back({++lastId, isOnce, std::move(handler)});
    return lastId;
}

SignalRegistry::Id SignalRegistry::registerHandler(const std::string& name, Handler handler) {
    return add(name, std::move(handler), false);
}

SignalRegistry::Id SignalRegistry::registerHandler(const std::string& name, std::function<void()> handler) {
    return add(name, [handler = std::move(handler)](const std::any&) { handler(); }, false);
}

SignalRegistry::Id SignalRegistry::registerOnce(const std::string& name, Handler handler) {
    return add(name, std::move(handler), true);
}

bool SignalRegistry::hasRegistered(const std::string& name) const {
    auto found = signals.find(name);
    // A name whose handlers were all removed is still in the map, so finding it is not enough.
    return found != signals.end() && !found->second.empty();
}

void SignalRegistry::emit(const std::string& name, const std::any& value) {
    auto found = signals.find(name);
    if (found == signals.end()) return;
    // Stays valid while handlers run: a map does not move its values, and nothing here erases a
    // name.
    std::vector<Entry>& present = found->second;
    // Loops over a copy, because a handler may add or remove entries and so move those in the
    // list. The copy also keeps a handler alive that removes itself while it runs.
    for (const Entry& entry : std::vector<Entry>(present)) {
        auto isSame = [&](const Entry& each) { return each.id == entry.id; };
        auto still = std::find_if(present.begin(), present.end(), isSame);
        if (still == present.end()) continue;
        // Erased before the call, so that a handler that emits the same name again is not run a
        // second time.
        if (entry.isOnce) present.erase(still);
        platform::guarded([&] { entry.handler(value); });
    }
}

void SignalRegistry::remove(const std::string& name, Id handler) {
    auto found = signals.find(name);
    if (found == signals.end()) return;
    std::erase_if(found->second, [handler](const Entry& each) { return each.id == handler; });
}

void SignalRegistry::clear(const std::string& name) {
    auto found = signals.find(name);
    if (found != signals.end()) found->second.clear();
}

void SignalRegistry::clearAll() {
    for (auto& [name, entries] : signals) entries.clear();
}

std::vector<std::string> SignalRegistry::namesWith(const std::string& pattern) const {
    std::vector<std::string> names;
    for (const auto& [name, entries] : signals)
        if (lib::pattern::isIn(name, pattern)) names.push_back(name);
    return names;
}

void SignalRegistry::emitPattern(const std::string& pattern, const std::any& value) {
    // The names are copied beforehand, so names that a handler adds meanwhile are not visited.
    for (const std::string& name : namesWith(pattern)) emit(name, value);
}

void SignalRegistry::removePattern(const std::string& pattern, const std::vector<Id>& handlers) {
    for (const std::string& name : namesWith(pattern))
        for (Id handler : handlers) remove(name, handler);
}

void SignalRegistry::clearPattern(const std::string& pattern) {
    for (const std::string& name : namesWith(pattern)) clear(name);
}

SignalRegistry& SignalRegistry::shared() {
    static SignalRegistry registry;
    return registry;
}

}  // namespace lib
