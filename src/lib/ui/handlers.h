#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "platform/program/errors.h"

namespace lib {

// Functions that are called together: component->onRelease.add(...). While they run, handlers may be added (called from
// the next time on) and cleared (not called any more), and their owner may go. One that throws ends alone.
template <class... Arguments>
class Handlers {
public:
    using Function = std::function<void(Arguments...)>;

    void add(Function function) {
        if (function) list.push_back(std::make_shared<Function>(std::move(function)));
    }
    void clear() {
        for (auto& function : list) *function = nullptr;
        list.clear();
    }
    bool isEmpty() const { return list.empty(); }

    void operator()(Arguments... arguments) const {
        auto present = list;
        for (auto& function : present) {
            Function kept = *function;
            if (kept) platform::guarded([&] { kept(arguments...); });
        }
    }

private:
    std::vector<std::shared_ptr<Function>> list;
};

}  // namespace lib
