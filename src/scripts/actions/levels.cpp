#include "app/ui/status/loading.h"
#include "levels/load_level.h"
#include "lib/screen.h"
#include "lib/system/app_config.h"
#include "lib/system/logger.h"
#include "platform/program/errors.h"
#include "platform/program/log.h"
#include "scripts/actions/tables.h"
#include "scripts/helper.h"
#include "scripts/level_session.h"
#include "scripts/mini_games/default_game.h"
#include "scripts/parser.h"
#include "scripts/script_text.h"

// Levels are loaded, pieces of them inserted, mini games played, objects removed.
namespace scripts {

using lib::Log;
using platform::DisplayObject;
using platform::Group;
using platform::Ref;

namespace {

// ---- Where a level goes ----

using levels::LoaderManager;

void setMarks(LoaderManager& manager, const Level& level, bool mayHoldTest) {
    auto last = [&](int tag) {
        const std::vector<LevelObject*> found = level.spritesWithTag(tag);
        return found.empty() ? nullptr : found.back();
    };
    const bool isTest = lib::appConfig().testMode;
    LevelObject* start = isTest && manager.hasTestTag ? nullptr : last(manager.lhTag.start);
    LevelObject* test = isTest && mayHoldTest ? last(manager.lhTag.test) : nullptr;
    if (LevelObject* goal = last(manager.lhTag.goal)) manager.endPosMark = goal;
    if (start || test) manager.carPosMark = test ? test : start;
    if (test) manager.hasTestTag = true;
}

void place(LevelContext& context, Level& level, double dx, double dy) {
    if (context.host().hasPhysics()) level.addPhysics(dx, dy);
    else level.translateSprite(dx, dy);
    level.startAllPaths();
    context.host().levelLoader()->loaders.push_back(&level);
}

void withFolder(const std::string& script) {
    if (script != "default") throw ScriptError("mini game folder " + script + " not exists");
}

// ---- load ----

// "forest/river" is the level "river": the folder only sorts the editor's files.
std::string levelName(const std::string& name) {
    std::vector<std::string> parts = split(name, '/');
    return parts.empty() ? "" : parts[parts.size() > 1 ? 1 : 0];
}

// The new level stands beside the old one until that is cleared.
void startLevel(LevelContext& context, Action& action, Ref<Level> level) {
    Ref<LevelContext> made = context.session().newContext(context, action.target, false);
    LoaderManager& manager = *context.host().levelLoader();
    made->game = nullptr;
    made->currentLoader = level;
    notes(*level).levelUniqueName = action.text("name");
    level->grounds = level->batchWithUniqueName("road");
    setMarks(manager, *level, true);
    manager.distribute(*level);
    place(*made, *level, action.number("offsetX"), action.number("offsetY"));

    auto game = platform::make<DefaultGame>(level, *made);
    made->miniGames.push_back(game);
    // A wrong script costs itself and those behind it, not the level.
    platform::guarded([&] { game->init(DefaultGame::Options{action.flag("clear"), action.flag("loading")}); });
}

bool replaceLevel(LevelContext& context, Action& action, const std::function<void()>& onComplete) {
    withFolder(action.text("script"));
    const bool isPossible = context.parser && context.host().levelLoader();
    Ref<Level> level = isPossible ? levels::load_level2::loadLevel(levelName(action.text("name"))) : nullptr;
    if (!level || !level->layer) return false;
    if (action.flag("clear")) context.onClearBefore();
    startLevel(context, action, level);
    if (onComplete) platform::guarded(onComplete);
    if (action.flag("clear")) context.clear();
    return true;
}

void load(LevelContext& context, Action& action) {
    auto tellFailure = [name = action.text("name")] { platform::log("Level " + name + " could not be loaded"); };
    if (!action.flag("loading")) {
        if (!replaceLevel(context, action, nullptr)) tellFailure();
        return;
    }
    if (action.has("onStart")) parseAndRun(context, action.value("onStart"), action.target);
    else runAction(context.root(), "disable_ctrl", action.target);

    auto change = [=, context = Ref<LevelContext>(&context), action = Ref<Action>(&action)] {
        if (context->session().hasEnded()) return app::loading::destroy();
        auto giveControl = [&] { runAction(context->root(), "enable_ctrl", action->target); };
        auto complete = [&] {
            if (action->has("onComplete")) parseAndRun(*context, action->value("onComplete"), action->target);
            else giveControl();
        };
        bool isDone = false;
        platform::guarded([&] { isDone = replaceLevel(*context, *action, complete); });
        if (isDone) return;
        tellFailure();
        app::loading::destroy();
        giveControl();
    };
    if (app::loading::isUp()) context.setTimeout(100, change);  // another level is on its way
    else app::loading::start(100, change);
}

// ---- Pieces ----

void insertLevel(LevelContext& context, Action& action) {
    LoaderManager* manager = context.host().levelLoader();
    if (!manager || !context.parser) return;
    Log().debug("!-> level_insert: " + action.text("name"));
    DisplayObject& placeholder = *action.target->view;
    placeholder.setVisible(false);
    auto document = action.target->godotChildrenInfo();
    Ref<Level> level = document ? levels::load_level2::fromDocument(document) : nullptr;
    if (!level || !level->layer)
        throw ScriptError("object " + action.target->lhUniqueName + " holds no piece of a level");
    level->grounds = level->batchWithUniqueName("road");
    context.pieces.push_back(level);
    setMarks(*manager, *level, false);
    Ref<Group> around = action.flag("isUnity") ? placeholder.parent() : nullptr;
    if (around) around->insert(around->indexOf(&placeholder), level->layer);
    else manager->distribute(*level);
    const platform::Point at = (around ? around : manager->front)->contentToLocal(placeholder.localToContent({}));
    place(context, *level, at.x, at.y);
    if (context.game) {
        Log().debug("level_insert parseAndRegister: " + action.text("name"));
        context.parser->parseAndRegister(level->loadedSprites);
    }
    action.result = level;
}

// The object with the `ext_id` "MINI_GAME_END" ends the game, the others are played with.
void addPart(MiniGameParts& parts, const Ref<LevelObject>& object) {
    if (attribute(*object, "ext_id").isText("MINI_GAME_END")) parts.gameEndObject = object;
    else parts.objects.push_back(object);
}

void buildGame(LevelContext& context, Action& action) {
    withFolder(action.text("script"));
    Ref<LevelContext> made = context.session().newContext(context, action.target, true);
    try {
        const std::string isUnity = action.flag("isUnity") ? "true" : "false";
        const std::string script = "level_insert,name=" + action.text("name") + ",isUnity=" + isUnity;
        const Value piece = runAction(*made, script, action.target);
        auto* level = piece.object<Level>();
        if (!level) return made->end();
        MiniGameParts parts;
        for (const Ref<LevelObject>& object : level->loadedSprites)
            if (!attribute(*object, "ext_id").isNothing()) addPart(parts, object);
        const std::optional<Properties>& settings = notes(*level).extension;
        parts.extension = settings.value_or(action.extension);
        const std::string kind = settings ? settings->get("script").toText() : "default";
        Ref<MiniGameBase> game = newMiniGame(kind, level, *made, parts);
        made->game = game.get();
        made->keep(made->miniGames, game);
        notes(*level).miniGameID = action.target;
    } catch (...) {
        made->end();
        throw;
    }
}

void insertLevelGame(LevelContext& context, Action& action) {
    if (!action.flag("loading") || app::loading::isUp()) return buildGame(context, action);
    app::loading::start(100, [context = Ref<LevelContext>(&context), action = Ref<Action>(&action)] {
        if (context->parser) platform::guarded([&] { buildGame(*context, *action); });
        app::loading::destroy();
    });
}

void insertGame(LevelContext& context, Action& action) {
    if (!action.has("list")) return;
    MiniGameParts parts;
    Level* loader = action.target->loaderID.get();
    for (const Ref<LevelObject>& object : findLevelObjects(context, action.text("list"), loader))
        addPart(parts, object);
    parts.extension = action.extension;
    Ref<MiniGameBase> game = newMiniGame(action.text("script"), loader, context, parts);
    game->triggerID = action.text("id");
    context.keep(context.insertedGames, game);
}

// ---- Cutting something out ----

void make(LevelContext& context, Action& action) {
    const std::string type = action.text("type");
    if (!action.GAME || !action.ROLE || (type != "cut" && type != "cut_fit")) return;
    auto runOr = [context = Ref<LevelContext>(&context), action = Ref<Action>(&action)](
                     const char* script, const char* otherwise, const Properties& extra = {}) {
        if (action->has(script)) parseAndRun(*context, action->value(script), action->target, extra);
        else runAction(*context, otherwise, action->target);
    };
    runOr("onStart", "disable_ctrl");
    const std::string sheets = "assets/templates/10";  // comes with the levels that cut
    Ref<CuttingScene> scene = context.host().newCuttingScene(context, type, "assets/skel/shape/" + action.text("name"),
                                                             sheets + "/layout.json");
    if (!scene) return runOr("onCancel", "enable_ctrl");
    Ref<Group> view = context.host().ui().view;
    view->insert(scene);
    scene->onComplete = [=, scene = scene.get()](DisplayObject* cutOff) {
        Ref<CuttingScene> kept(scene);
        cutOff->setVisible(false);
        cutOff->setPosition(lib::screen::CX, lib::screen::CY);
        view->insert(cutOff);
        runOr("onComplete", "enable_ctrl", {{"cutoffObject", Value(cutOff)}});
        scene->clearSelf();
    };
    scene->onCancel = [=, scene = scene.get()] {
        Ref<CuttingScene> kept(scene);
        runOr("onCancel", "enable_ctrl");
        scene->clearSelf();
    };
}

// ---- Objects ----

void remove(LevelContext& context, Action& action) {
    const LevelObject& target = *action.target;
    if (hasBody(target)) platform::physics().removeBody(target.view);
    if (context.skelObjects.find(identity(target))) context.skelObjects.remove(identity(target));
    else target.view->removeSelf();
}

class Destroy : public Action {
    void run(LevelContext&) override {
        if (!std::exchange(removed, true)) target->view->removeSelf();
    }
    bool removed = false;
};

void addToLayer(LevelContext& context, Action& action) {
    GameCamera* camera = context.host().camera();
    Group* layer = camera ? camera->getLayer(action.text("name")) : nullptr;
    if (layer && action.target->view->parent()) layer->insert(action.target->view->parent());
}

// ---- The game of this place ----

void playGame(LevelContext& context, Action&) {
    if (Ref<Game> game = context.game.get()) game->start();
}

void stopGame(LevelContext& context, Action&) {
    if (Ref<Game> game = context.game.get()) game->stop();
}

void signalGame(LevelContext& context, Action& action) {
    Ref<Game> game = context.game.get();
    if (!game) return;
    const std::string name = action.has("signal") ? action.text("signal") : game->SIG_DEFAULT;
    Log().debug("mini_game_excute, sigName = " + name);
    game->sigEmit(name, action.extension);
}

}  // namespace

ActionTable levelActions() {
    const Property id = text("id", "", 0, 10000);  // means nothing
    return {
        {"load",
         {required(text("name", none, 0, 10000)), text("script", "default", 0, 10000), flag("loading", true),
          flag("clear", true), number("offsetX", 0, -10000, 10000), number("offsetY", 0, -10000, 10000),
          text("onStart", "", 0, 10000), text("onComplete", "", 0, 10000)},
         does(load)},
        {"level_insert", {text("name", "", -10000, 10000), flag("isUnity", false)}, does(insertLevel)},
        {"level_insert_game",
         {text("name", "godot", 0, 10000), text("script", "default", 0, 10000), flag("loading", false),
          flag("isUnity", false)},
         does(insertLevelGame)},
        {"sprite_insert", {}, does([](LevelContext&, Action&) {})},  // the loader has done it
        {"remove", {}, does(remove)},
        {"add_to_layer", {text("name", "", 0, 10000)}, does(addToLayer)},
        {"mini_game_play", {id}, does(playGame)},
        {"mini_game_stop", {id}, does(stopGame)},
        {"mini_game_excute", {id, text("signal", "", -100, 100)}, does(signalGame)},
        {"insert_game",
         {required(text("id", none, 0, 10000)), text("script", "base", 0, 10000), text("list", "", 0, 10000)},
         does(insertGame), false},
        {"make",
         {required(text("type", none, 1, 10000)), required(text("name", none, 1, 1000)), text("onStart", "", 0, 10000),
          text("onCancel", "", 0, 10000), text("onComplete", "", 0, 10000)},
         does(make), false},
        {"destroy", {}, makes<Destroy>, false},
    };
}

}  // namespace scripts
