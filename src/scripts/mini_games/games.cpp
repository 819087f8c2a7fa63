#include "scripts/mini_games/control.h"
#include "scripts/mini_games/default_game.h"
#include "scripts/mini_games/match.h"
#include "scripts/mini_games/train_match.h"
#include "scripts/mini_games/transport_objects.h"
#include "scripts/schema.h"

namespace scripts {

using platform::Ref;

namespace {

using Make = Ref<MiniGameBase> (*)(Level*, LevelContext&);

template <class T>
Ref<MiniGameBase> makeGame(Level* loader, LevelContext& context) {
    return platform::make<T>(loader, context);
}

const std::map<std::string, Make> games = {
    {"base", makeGame<MiniGameBase>},
    {"default", makeGame<DefaultGame>},
    {"match", makeGame<Match>},
    {"match_road", makeGame<MatchRoad>},
    {"stone_match", makeGame<StoneMatch>},
    {"toy_brick", makeGame<ToyBrick>},
    {"train_match", makeGame<TrainMatch>},
    {"transport_objects", makeGame<TransportObjects>},

    {"control", makeGame<Control>},
    {"control_cable_car", makeGame<ControlCableCar>},
    {"control_elevator", makeGame<ControlElevator>},
    {"control_joystick", makeGame<ControlJoystick>},
    {"control_joystick_elevator", makeGame<ControlJoystickElevator>},
    {"control_stone", makeGame<ControlStone>},
    {"boat_transport_car", makeGame<BoatTransportCar>},
    {"cannon", makeGame<Cannon>},
};

}  // namespace

Ref<MiniGameBase> newMiniGame(const std::string& script, Level* loader, LevelContext& context, MiniGameParts parts) {
    auto found = games.find(script);
    if (found == games.end()) throw ScriptError("mini game " + script + " not exists");
    Ref<MiniGameBase> game = found->second(loader, context);
    game->gameEndObject = parts.gameEndObject;
    try {
        game->init(parts);
    } catch (...) {
        game->removeSelf();
        throw;
    }
    return game;
}

}  // namespace scripts
