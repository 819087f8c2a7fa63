#include "app/ui/scene_build/scripts/contact_counts.h"

namespace app {

int ContactCounts::count(const platform::DisplayObject* body) const {
    auto found = entries.find(body);
    return found != entries.end() && found->second.body ? found->second.count : 0;
}

void ContactCounts::set(platform::DisplayObject* body, int count) { entries[body] = {body, std::max(count, 0)}; }

void ContactCounts::setAll(int count) {
    for (auto& [key, entry] : entries) entry.count = count;
}

}  // namespace app
