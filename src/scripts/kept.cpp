/*
 * Keeps lasting things in the order of their making and ends them by key or all together.
 */
#include "scripts/kept.h"

#include <algorithm>

#include "platform/program/errors.h"

namespace scripts {

void Registry::add(platform::Ref<Kept> made, std::string key) { entries.push_back({std::move(key), std::move(made)}); }

void Registry::remove(const std::string& key) {
    auto found = std::ranges::find(entries, key, &Entry::key);
    // Entries without a key can't be removed this way. The entry is erased before its thing ends,
    // so a nested call no longer finds it, and `made` keeps it alive meanwhile.
    if (key.empty() || found == entries.end()) return;
    platform::Ref<Kept> made = found->made;
    entries.erase(found);
    made->removeSelf();
}

void Registry::forget(const Kept* made) {
    std::erase_if(entries, [made](const Entry& each) { return each.made.get() == made; });
}

void Registry::removeAll() {
    // The list is emptied first, so whatever removeSelf does to this registry can't disturb the
    // loop.
    for (const Entry& each : std::exchange(entries, {})) platform::guarded([&] { each.made->removeSelf(); });
}

void Registry::standStill(bool value) const {
    for (const Entry& each : entries) each.made->standStill(value);
}

void Registry::forgetEnded() {
    std::erase_if(entries, [](const Entry& each) {
        auto* watch = dynamic_cast<Watch*>(each.made.get());
        return watch && watch->hasEnded();
    });
}

}  // namespace scripts
