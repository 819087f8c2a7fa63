#include "scripts/mini_games/default_game.h"

#include "app/ui/status/loading.h"
#include "platform/program/timer.h"
#include "scripts/parser.h"

namespace scripts {

using platform::Ref;
using platform::Weak;

void DefaultGame::init(Options options) {
    LevelContext& ctx = context();
    ctx.game = this;
    sigRegister("start", [this](const Properties& event) { onLevelStart(event); });
    // Not one of the game's timers: whatever becomes of the game, the curtain must not stay.
    if (options.loading) platform::startTimer(500, [] { app::loading::destroy(); });
    if (!ctx.parser || !id) return;
    if (options.clear) ctx.parser->registerObjects(id->loadedSprites);
    else ctx.parser->parseAndRegister(id->loadedSprites);
}

void DefaultGame::onLevelStart(const Properties& event) {
    auto* place = event.get("target").object<LevelObject>();
    Vehicle* car = context().car.get();
    levels::LoaderManager* manager = context().host().levelLoader();
    if (!place || !car || !manager) return;
    const platform::Bounds& bounds = place->view->contentBounds();
    manager->player->insert(car);
    car->setPosition(bounds.centre().x, bounds.yMax);
}

Game::Handler DefaultGame::operation(const std::string& name) {
    if (name != "onLevelStart") return MiniGameBase::operation(name);
    return [self = Weak<DefaultGame>(this)](const Properties& event) {
        if (self) self->onLevelStart(event);
    };
}

}  // namespace scripts
