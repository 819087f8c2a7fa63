#include "platform/program/events.h"

#include <algorithm>

#include "platform/program/errors.h"

namespace platform {

struct EventSource::Listener {
    std::type_index type;
    const void* key;
    std::shared_ptr<Handler> handler;  // empty once removed
};

struct EventSource::List {
    std::vector<Listener> listeners;
    int running = 0;  // dispatches under way: while there are any, removed listeners keep their place

    void tidy() {
        if (running > 0) return;
        std::erase_if(listeners, [](const Listener& each) { return !each.handler; });
    }
};

EventSource::EventSource() = default;
EventSource::~EventSource() = default;

void EventSource::add(std::type_index type, const void* key, Handler handler) {
    if (!list) list = std::make_shared<List>();
    auto shared = std::make_shared<Handler>(std::move(handler));
    for (Listener& each : list->listeners) {
        if (each.handler && each.type == type && each.key == key) {
            each.handler = std::move(shared);
            return;
        }
    }
    list->listeners.push_back({type, key, std::move(shared)});
}

void EventSource::remove(std::type_index type, const void* key) {
    if (!list) return;
    std::shared_ptr<List> kept = list;  // what a handler holds may be all that keeps this object
    std::shared_ptr<Handler> dropped;
    for (Listener& each : kept->listeners) {
        if (each.handler && each.type == type && each.key == key) {
            dropped = std::move(each.handler);
            each.handler = nullptr;
        }
    }
    kept->tidy();
}

void EventSource::unlistenAll(const void* key) {
    if (!list) return;
    std::shared_ptr<List> kept = list;
    std::vector<std::shared_ptr<Handler>> dropped;
    for (Listener& each : kept->listeners)
        if (each.key == key) dropped.push_back(std::exchange(each.handler, nullptr));
    kept->tidy();
}

void EventSource::removeAllButRemovalListeners() {
    if (!list) return;
    std::shared_ptr<List> kept = list;
    std::vector<std::shared_ptr<Handler>> dropped;
    for (Listener& each : kept->listeners)
        if (each.type != typeid(RemovalEvent)) dropped.push_back(std::exchange(each.handler, nullptr));
    kept->tidy();
}

void EventSource::removeEveryListener() {
    std::shared_ptr<List> kept = std::exchange(list, nullptr);
    if (!kept) return;
    for (Listener& each : kept->listeners) each.handler = nullptr;
}

bool EventSource::has(std::type_index type) const {
    if (!list) return false;
    return std::any_of(list->listeners.begin(), list->listeners.end(),
                       [&](const Listener& each) { return each.handler && each.type == type; });
}

bool EventSource::call(std::type_index type, void* event, bool untilHandled) {
    if (!list || list->listeners.empty()) return false;
    std::shared_ptr<List> kept = list;
    std::size_t count = kept->listeners.size();
    bool handled = false;
    ++kept->running;
    for (std::size_t i = 0; i < count && !(handled && untilHandled); ++i) {
        const Listener& each = kept->listeners[i];
        if (!each.handler || each.type != type) continue;
        std::shared_ptr<Handler> handler = each.handler;
        guarded([&] { handled = (*handler)(event) || handled; });
    }
    --kept->running;
    kept->tidy();
    return handled;
}

EventSource& programEvents() {
    static EventSource& source = *new EventSource;  // stays to the very end: listeners may outlive main()
    return source;
}

}  // namespace platform
