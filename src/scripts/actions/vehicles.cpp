#include "app/setting/asset_tables.h"
#include "lib/collections/data_manager.h"
#include "scripts/actions/tables.h"
#include "scripts/helper.h"
#include "scripts/level_session.h"
#include "scripts/npc.h"

// The player's vehicle, those of mini games, and vehicles without a driver.
namespace scripts {

using platform::BodyType;
using platform::Ref;
using platform::Weak;

namespace {

class CarControl : public Action {
public:
    bool onControlUpdate(const ControlUpdate& update) override {
        std::optional<double> scale = numberOf(update.get("speedScale"));
        if (!scale) scale = numberOf(update.get("value"));
        if (car && scale) car->setSpeedScale(*scale);
        return true;
    }

private:
    void run(LevelContext& context) override {
        car = context.car;
        if (!car) return;
        const int direction = static_cast<int>(number("dir"));
        car->setPower(direction != 0);
        if (direction != 0) {
            car->setDriveDir(direction);
            car->setSpeedScale(number("speedScale"));
        } else {
            car->setSpeedScale(1);
            car->stopImmediately();
            context.host().sndMgr().carMoveStop();
        }
    }
    Weak<Vehicle> car;
};

void disableControl(LevelContext&, Action& action) {
    if (!action.GAME) return;
    action.GAME->setCarControllable(false);
    action.GAME->touchable = true;
    if (action.flag("stop") && action.ROLE) action.ROLE->stopImmediately();
}

void enableControl(LevelContext&, Action& action) {
    if (!action.GAME) return;
    if (action.ROLE) {
        action.ROLE->setSpeedScale(1);
        action.ROLE->changeHeadPhysicType(BodyType::dynamic);
    }
    action.GAME->setCarControllable(true);
}

// ---- Changing vehicles ----

bool isOtherVehicle(const LevelContext& context, const Action& action) {
    const LevelContext& root = context.root();
    return context.host().game() && root.car && action.GAME && action.ROLE && action.ROLE.get() != root.car.get() &&
           action.GAME.get() != context.host().game();
}

void getIn(LevelContext& context, Action& action) {
    if (!isOtherVehicle(context, action)) return;
    LevelContext& root = context.root();
    Ref<RootGame> game = context.host().game();
    game->beforeGetin(root);
    action.GAME->getin(root, root.car.get());
    game->afterGetin(root);
    context.session().seat = &context;
}

void getOut(LevelContext& context, Action& action) {
    if (!isOtherVehicle(context, action)) return;
    LevelContext& root = context.root();
    Ref<RootGame> game = context.host().game();
    game->beforeGetout(root);
    action.GAME->getout(root, root.car.get());
    game->afterGetout(context);
    context.session().seat = nullptr;
}

// ---- Vehicles without a driver ----

class Npc : public Action {
public:
    explicit Npc(NpcRecord::Kind kind) : isCar(kind == NpcRecord::Kind::car), kind(kind) {}

    bool onControlUpdate(const ControlUpdate& update) override {
        std::optional<double> scale = numberOf(update.get("speedScale"));
        if (!isCar || !record || !record->train) return false;
        if (!scale) return true;
        record->train->setSpeedScale(*scale);
        if (*scale == 0) record->pause();
        else record->resume();
        return true;
    }

private:
    void run(LevelContext& context) override {
        record = context.npcs.find<NpcRecord>(identity(*target));
        if (!record) record = isCar ? makeCar(context) : makeTrain(context);
        if (!record || !record->train) return;
        if (has("goal")) record->goal = findLevelObject(context, text("goal"), target->loaderID.get());
        const std::string status = text("status");
        if (status == "start") record->start();
        if (status == "stop") record->stop();
        if (!isCar) return;
        if (status == "pause") record->pause();
        if (status != "control") return;
        record->start();
        record->train->setSpeedScale(number("speedScale"));
    }

    Ref<NpcRecord> makeCar(LevelContext& context) {
        const std::size_t row = static_cast<std::size_t>(number("id"));
        if (row < 1 || row > app::prefabs().size()) return nullptr;
        const app::Prefab& prefab = app::prefabs()[row - 1];
        auto creation = lib::Data::loadJson(std::string(prefab.name) + "/data.json", platform::Folder::resource);

        auto made = platform::make<NpcRecord>(context, kind, text("sound"));
        made->train = context.host().newCar(
            {context, made->sounds(), prefab.name, creation.value_or(nullptr), prefab.scale, int(row)});
        if (!made->train) return nullptr;
        const platform::CollisionFilter filter{32768, 32831, -1};
        made->train->start(&filter);
        const platform::Point corner{target->view->x() - scaledWidth() / 2, target->view->y() + scaledHeight() / 2};
        put(context, made, {corner.x + made->train->bodyW() / 2, corner.y - made->train->bodyH() / 2});
        made->step();
        return made;
    }

    Ref<NpcRecord> makeTrain(LevelContext& context) {
        auto made = platform::make<NpcRecord>(context, kind, text("sound"));
        made->train = context.host().newTrain({context, made->sounds(), "", nullptr, 1, int(number("id"))});
        if (!made->train) return nullptr;
        made->train->start(nullptr);
        put(context, made, {target->view->x() - scaledWidth() + made->train->bodyW() / 2,
                            target->view->y() - made->train->bodyH() / 2});
        return made;
    }

    void put(LevelContext& context, const Ref<NpcRecord>& made, platform::Point at) {
        made->train->setPosition(at.x, at.y);
        if (platform::Group* parent = target->view->parent())
            parent->insert(parent->indexOf(target->view), made->train);  // just behind the target
        made->train->setSpeedScale(number("speedScale"));
        context.keep(context.npcs, made, identity(*target));
    }

    double scaledWidth() const { return target->view->width() * std::abs(target->view->xScale()); }
    double scaledHeight() const { return target->view->height() * std::abs(target->view->yScale()); }

    const bool isCar;
    const NpcRecord::Kind kind;
    Ref<NpcRecord> record;
};

template <NpcRecord::Kind kind>
Ref<Action> makeNpc() {
    return platform::make<Npc>(kind);
}

// The mini game that stands in an object's place stops, at once or when a vehicle has come.
void stopNpc(LevelContext& context, Action& action) {
    Level* loader = action.target->loaderID.get();
    LevelObject* place = findLevelObject(context, action.text("id"), loader);
    levels::LoaderManager* manager = context.host().levelLoader();
    if (!place || !manager) return;
    auto isInPlace = [place](const Ref<Level>& level) { return notes(*level).miniGameID.get() == place; };
    auto piece = std::find_if(manager->loaders.rbegin(), manager->loaders.rend(), isInPlace);
    if (piece == manager->loaders.rend()) return;
    LevelContext* where = findContext(context, action.text("id"), loader);
    Ref<Game> game = where ? findMiniGameByLoaderID(*where, *piece) : nullptr;
    if (!game) return;
    if (action.text("trigger") == "car") game->stop();
    else game->sigEmit("REGISTER_STOP_NPC", {{"target", action.target}});
}

}  // namespace

ActionTable vehicleActions() {
    const std::vector<Property> npc = {text("status", "add", 0, 100), number("id", 1, 0, 100),
                                       text("sound", "", 0, 100), number("speedScale", 1, 0, 3),
                                       text("goal", none, 0, 100)};
    return {
        {"car_ctrl", {required(number("dir", none, -1, 1)), number("speedScale", 1, 0, 10)}, makes<CarControl>},
        {"disable_ctrl", {flag("stop", true)}, does(disableControl)},
        {"enable_ctrl", {flag("left", true), flag("right", true)}, does(enableControl)},
        {"get_in", {text("order", "", 0, 10000)}, does(getIn)},
        {"get_out", {text("order", "", 0, 10000)}, does(getOut)},
        {"npc_car", npc, makeNpc<NpcRecord::Kind::car>},
        {"npc_train", npc, makeNpc<NpcRecord::Kind::train>, false},
        {"stop_npc_car", {required(text("id", none, 0, 100)), text("trigger", "car", 0, 100)}, does(stopNpc)},
    };
}

}  // namespace scripts
