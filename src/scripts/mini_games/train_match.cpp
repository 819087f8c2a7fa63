#include "scripts/mini_games/train_match.h"

#include "lib/collections/helper.h"
#include "scripts/actions/joint_record.h"
#include "scripts/helper.h"
#include "scripts/mini_games/tools/train_match_picker.h"
#include "scripts/pictures.h"
#include "scripts/schema.h"

namespace scripts {

using platform::DisplayObject;
using platform::make;
using platform::Ref;

namespace {

constexpr const char* singlePictures = "number";  // the kind whose cards are single pictures

const ImagePairs& pairsOf(const std::string& matchType) {
    auto sets = trainMatchList().find(matchType);
    if (sets == trainMatchList().end()) throw ScriptError("pictures " + matchType + " not exists");
    return sets->second[lib::randomBetween(0, static_cast<int>(sets->second.size()) - 1)];
}

}  // namespace

// ---- Its parts ----

std::vector<TrainMatch::Wagon> TrainMatch::findWagons(const MiniGameParts& parts) {
    std::vector<Wagon> wagons;
    for (const Ref<LevelObject>& object : parts.objects) {
        const std::string id = attribute(*object, "ext_id").toText();
        const std::size_t at = id.find("num");
        if (at == std::string::npos) continue;
        Wagon wagon{object, nullptr};
        for (const Ref<LevelObject>& each : parts.objects)
            if (attribute(*each, "ext_id").isText(std::string(id).erase(at, 3))) wagon.match = each;
        if (!wagon.match) throw ScriptError("MiniGame TrainMatch Error! There is no match object for " + id);
        wagons.push_back(wagon);
    }
    return wagons;
}

void TrainMatch::init(const MiniGameParts& parts) {
    SIG_DEFAULT = "start_transport_objects";
    matchType = initMatchType(parts.extension);
    trainTail = gameObject(parts, "train_tail");
    const std::vector<Wagon> wagons = findWagons(parts);
    if (wagons.empty()) return;

    const ImagePairs& pairs = pairsOf(matchType);
    std::vector<int> drawn;
    randomSomeUnique(0, static_cast<int>(pairs.size()) - 1, std::max<int>(5, wagons.size()), drawn);
    std::vector<MatchPicture> pictures;
    for (int number : drawn) pictures.push_back({pairs[number].shape, {}, nullptr});
    const std::size_t numPlaces = std::min(wagons.size(), drawn.size());
    for (std::size_t i = 0; i < numPlaces; ++i) {
        Ref<MatchPlace> place = newPlace(pairs[drawn[i]], *wagons[i].object, wagons[i].match);
        putOnWagon(*place->matchView, *wagons[i].object);
        pictures[i].matches = {place};
        pictures[i].card = place->matchView;
    }
    sizePictures(pictures);
    usePicker(initPickerView(shuffled(pictures), parts.objects, static_cast<int>(numPlaces)));
}

Ref<DisplayObject> TrainMatch::createCard(const ImagePair& pair) const {
    if (matchType == singlePictures) return gamePicture(pair.shade);
    return CardGame::createCard(pair);
}

void TrainMatch::putOnWagon(DisplayObject& card, const LevelObject& wagon) {
    generateObjects.push_back(&card);
    if (!context().host().hasPhysics()) return;
    platform::Fixture sensor;
    sensor.isSensor = true;
    platform::Body* body = platform::physics().addBody(&card, platform::BodyType::dynamic, {sensor});
    body->setFixedRotation(true);
    body->setGravityScale(0);
    Ref<platform::Joint> joint = platform::physics().weld(wagon.view, &card, wagon.view->x(), wagon.view->y());
    if (!joint) return;
    joint->setSpring(0, 1);
    joints.push_back(joint);
}

Ref<PieceStrip> TrainMatch::initPickerView(std::vector<MatchPicture> pictures,
                                           const std::vector<Ref<LevelObject>>& goals, int numPlaces) {
    if (matchType != singlePictures) return make<TrainMatchPicker>(*this, std::move(pictures), goals, numPlaces);
    auto picker = make<TrainMatchNumberPicker>(*this, std::move(pictures), goals, numPlaces);
    picker->addGenerateObject = [this](const Ref<DisplayObject>& object) { generateObjects.push_back(object); };
    return picker;
}

// ---- Its end ----

void TrainMatch::start() {
    if (!std::exchange(isArmed, true)) sigRegisterOnce(SIG_DEFAULT, [this](const Properties&) { complete(); });
    CardGame::start();
}

void TrainMatch::complete() {
    hide();
    timerMgr.setTimeout(1000, [this] {
        if (!trainTail) return playerTrigger(gameEndObject);
        context().host().sndMgr().play("minigame_train_beep");
        departure.start(*trainTail, -300, generateObjects);
        setBodyType(*trainTail, platform::BodyType::dynamic);
    });
}

void TrainMatch::onRemove() {
    departure.stop();
    for (const Ref<platform::Joint>& joint : joints) joint->removeSelf();
    for (const Ref<DisplayObject>& object : generateObjects) object->removeSelf();
}

void StoneMatch::complete() {
    hide();
    playerTrigger(gameEndObject);
}

}  // namespace scripts
