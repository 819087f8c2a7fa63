#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "platform/program/errors.h"

namespace lib {

// Functions that are called together: component->onRelease.add(...). While they run, handlers may be added (called from
// the next time on) and taken away (not called any more), and their owner may go. One that throws ends alone.
template <class... Arguments>
class Handlers {
public:
    using Function = std::function<void(Arguments...)>;
    using Id = std::uint64_t;  // what remove() takes; never used again

    Id add(Function function) {  // 0 for an empty one
        if (!function) return 0;
        list.push_back({++lastId, std::make_shared<Function>(std::move(function))});
        return lastId;
    }
    void remove(Id handler) {
        std::erase_if(list, [handler](const Entry& each) {
            if (each.id == handler) *each.function = nullptr;
            return each.id == handler;
        });
    }
    void clear() {
        for (const Entry& each : list) *each.function = nullptr;
        list.clear();
    }
    bool isEmpty() const { return list.empty(); }
    std::vector<Function> all() const {
        std::vector<Function> functions;
        for (const Entry& each : list) functions.push_back(*each.function);
        return functions;
    }

    void operator()(Arguments... arguments) const {
        auto present = list;
        for (const Entry& each : present) {
            Function kept = *each.function;
            if (kept) platform::guarded([&] { kept(arguments...); });
        }
    }

private:
    struct Entry {
        Id id;
        std::shared_ptr<Function> function;
    };
    std::vector<Entry> list;
    Id lastId = 0;
};

}  // namespace lib
