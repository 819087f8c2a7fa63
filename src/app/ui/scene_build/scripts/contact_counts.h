#pragma once

#include <unordered_map>

#include "platform/display/display.h"

namespace app {

// How many contacts a body has with the parts that share the counts.
class ContactCounts {
public:
    int count(const platform::DisplayObject* body) const;
    void set(platform::DisplayObject* body, int count);  // not below 0
    void setAll(int count);

    template <class Visit>
    void forEach(Visit visit) {
        for (auto& [key, entry] : entries)
            if (auto* body = entry.body.get()) visit(body, entry.count);
    }

private:
    struct Entry {
        platform::Weak<platform::DisplayObject> body;
        int count = 0;
    };
    std::unordered_map<const platform::DisplayObject*, Entry> entries;
};

}  // namespace app
