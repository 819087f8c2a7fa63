#include "scripts/game.h"

namespace scripts {

namespace {

lib::SignalRegistry::Handler unpacked(Game::Handler handler) {
    return [handler = std::move(handler)](const std::any& value) { handler(std::any_cast<const Properties&>(value)); };
}

}  // namespace

Game::Handler Game::operation(const std::string& name) {
    static const std::map<std::string, void (Game::*)()> operations = {
        {"start", &Game::start}, {"stop", &Game::stop}, {"show", &Game::show}, {"hide", &Game::hide}};
    auto found = operations.find(name);
    if (found == operations.end()) return nullptr;
    return [self = platform::Weak<Game>(this), call = found->second](const Properties&) {
        if (self) (self.get()->*call)();
    };
}

void Game::sigEmit(const std::string& name, const Properties& payload) {
    platform::Ref<Game> kept(this);
    signals.emit(name, payload);
}

lib::SignalRegistry::Id Game::sigRegister(const std::string& name, Handler handler) {
    return signals.registerHandler(name, unpacked(std::move(handler)));
}

lib::SignalRegistry::Id Game::sigRegisterOnce(const std::string& name, Handler handler) {
    return signals.registerOnce(name, unpacked(std::move(handler)));
}

}  // namespace scripts
