#include "scripts/triggers.h"

#include "platform/program/errors.h"

namespace scripts {

void TriggerSignals::registerHandler(const LevelContext& owner, const LevelObject& object, Trigger trigger,
                                     Handler handler, Side side) {
    handlers[identity(object)].push_back({&owner, trigger, side, std::make_shared<Handler>(std::move(handler))});
}

void TriggerSignals::emit(LevelObject& object, Trigger trigger, Side side) {
    auto found = handlers.find(identity(object));
    if (found == handlers.end()) return;
    std::vector<std::weak_ptr<Handler>> present;  // one that is cleared meanwhile is not called any more
    for (const Entry& each : found->second)
        if (each.trigger == trigger && each.side == side) present.push_back(each.handler);
    platform::Ref<LevelObject> kept(&object);
    for (const auto& each : present)
        if (std::shared_ptr<Handler> handler = each.lock()) platform::guarded([&] { (*handler)(object); });
}

bool TriggerSignals::hasRegistered(const LevelObject& object, Trigger trigger, Side side) const {
    auto found = handlers.find(identity(object));
    if (found == handlers.end()) return false;
    return std::ranges::any_of(found->second,
                               [&](const Entry& each) { return each.trigger == trigger && each.side == side; });
}

void TriggerSignals::clear(const LevelObject& object, Trigger trigger) {
    auto found = handlers.find(identity(object));
    if (found != handlers.end())
        std::erase_if(found->second, [trigger](const Entry& each) { return each.trigger == trigger; });
}

void TriggerSignals::clear(const LevelObject& object) { handlers.erase(identity(object)); }

void TriggerSignals::clear(const LevelContext& owner) {
    for (auto& [object, entries] : handlers)
        std::erase_if(entries, [&](const Entry& entry) { return entry.owner == &owner; });
    std::erase_if(handlers, [](const auto& each) { return each.second.empty(); });
}

}  // namespace scripts
