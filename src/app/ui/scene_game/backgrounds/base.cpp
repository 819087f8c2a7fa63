#include "app/ui/scene_game/backgrounds/base.h"

#include "app/lib/image.h"
#include "app/lib/skel_helper/skel_animation.h"
#include "app/model/loader/godot/godot_loader.h"
#include "app/ui/scene_build/records/bench_theme.h"
#include "lib/collections/data_manager.h"
#include "lib/game/camera.h"
#include "lib/screen.h"
#include "lib/text/string_ext.h"
#include "lib/ui/component/endless_moving.h"
#include "platform/drawing/load_ahead.h"

namespace app::backgrounds {

using platform::DisplayObject;
using platform::Group;
using platform::Json;
using platform::Ref;
namespace screen = lib::screen;

namespace {

using Fields = CustomInfo::mapped_type;

double number(const Fields& fields, const std::string& key, double otherwise) {
    auto found = fields.find(key);
    if (found == fields.end()) return otherwise;
    char* end = nullptr;
    double value = std::strtod(found->second.c_str(), &end);
    return found->second.empty() || *end != 0 ? otherwise : value;
}

std::string text(const Fields& fields, const std::string& key, const std::string& otherwise) {
    auto found = fields.find(key);
    return found == fields.end() ? otherwise : found->second;
}

std::string onLoadOf(const Json& record) {
    auto info = record.find("custom_info");
    return info != record.end() && info->is_object() ? info->value("onLoad", "") : "";
}

Ref<DisplayObject> newAnimation(const Fields& fields, const Json& record) {
    auto sprite = image::newSprite(text(fields, "path", ""));
    if (!sprite) return {};
    auto mirrored = [&](const char* flip) { return record.value(flip, false) ? -1.0 : 1.0; };
    sprite->setPosition(record.value("x", 0.0), record.value("y", 0.0));
    sprite->setScale(record.value("xScale", 1.0) * mirrored("flip_h"),
                     record.value("yScale", 1.0) * mirrored("flip_v"));
    sprite->setRotation(record.value("rotation", 0.0));
    if (fields.contains("sequence")) sprite->setSequence(fields.at("sequence"));
    if (fields.contains("play")) sprite->play();
    return sprite;
}

// Higher screens enlarge the whole landscape, wider ones only its backdrop: the layers go on beside it.
void coverScreen(Group& background) {
    double higher = std::max(1.0, screen::RH / screen::H);
    background.setScale(higher, higher);
    const platform::Point middle{screen::CX, screen::CY};
    background.setPosition(middle - (middle - background.position()) * higher);
    DisplayObject* backdrop = background.numChildren() > 0 ? background.child(0) : nullptr;
    if (!backdrop || backdrop->contentWidth() <= 0) return;
    double wider = std::max(1.0, screen::RW / backdrop->contentWidth());
    backdrop->setScale(backdrop->xScale() * wider, backdrop->yScale() * wider);
}

}  // namespace

CustomInfo decodeCustomInfo(const std::string& text) {
    std::string dense;
    for (char c : text)
        if (!std::isspace(static_cast<unsigned char>(c))) dense += c;
    CustomInfo info;
    for (const std::string& entry : lib::fastSplit(dense, ';')) {
        std::vector<std::string> fields = lib::fastSplit(entry, ',');
        if (fields.empty()) continue;
        Fields& values = info[fields[0]] = {};
        for (std::size_t i = 1; i < fields.size(); ++i)
            if (std::size_t middle = fields[i].rfind('='); middle != std::string::npos)
                values[fields[i].substr(0, middle)] = fields[i].substr(middle + 1);
    }
    return info;
}

// ---- Making one ----

Base::Base() = default;

Base::~Base() {
    if (renderTarget) renderTarget->removeSelf();
    if (background) background->removeSelf();
}

std::string Base::getDataPath(const std::string& sceneName) const {
    return sceneName.starts_with("assets/") ? sceneName : "assets/levels/export/background/" + sceneName;
}

std::string Bkg::getDataPath(const std::string&) const { return "assets/levels/export/background/desert.json"; }

std::shared_ptr<const Json> Base::getData(const std::string& path) const {
    return std::make_shared<const Json>(lib::Data::load(path, Json::object(), platform::Folder::resource));
}

static void addPictures(const Json& records, std::vector<std::string>& pictures) {
    for (const Json& record : records) {
        if (record.contains("res_path")) pictures.push_back(godotResourcePath(record));
        if (record.contains("children")) addPictures(record["children"], pictures);
    }
}

// They are large: several are read at once.
static void loadPicturesAhead(const Json& level) {
    std::vector<std::string> pictures;
    addPictures(level.value("layout", Json::array()), pictures);
    platform::loadAhead(pictures);
}

void Base::loadAhead(const std::string& sceneName) const { loadPicturesAhead(*getData(getDataPath(sceneName))); }

void Base::build(Group* parent, const std::string& sceneName, bool blur) {
    bgJsonName = getDataPath(sceneName);
    const std::shared_ptr<const Json> level = getData(bgJsonName);
    if (!level->contains("layout")) return;
    loadPicturesAhead(*level);
    GodotLoader loader(level, {.onCreateSprite = [this](const Json& record) { return newMovingSprite(record); }});
    background = loader.view();
    parent->insert(background);
    coverScreen(*background);
    groupList = parse(*background, *level);
    init(groupList);
    createEndlessMoving(groupList);
    if (blur) createBlur(*background, *parent);

    for (const auto& creature : skelObjects)
        for (const auto& follow : loader.pathFollows)
            if (follow->getTarget() == creature) creature->pathFollow = follow;
    loader.startAllPaths();
}

std::vector<Base::Layer> Base::parse(Group& root, const Json& level) const {
    const Json& records = level.at("layout").at(0).at("children");
    std::vector<Layer> layers;
    for (int i = 1; i < root.numChildren() && i < static_cast<int>(records.size()); ++i) {  // the first is the backdrop
        auto* group = dynamic_cast<Group*>(root.child(i));
        if (!group) continue;
        Layer layer{.group = group, .custom = decodeCustomInfo(onLoadOf(records[static_cast<std::size_t>(i)]))};
        const Fields moving = layer.custom.contains("bg") ? layer.custom.at("bg") : Fields();
        layer.speed1 = number(moving, "speed1", layer.speed1);
        layer.speed2 = number(moving, "speed2", layer.speed2);
        layer.direction = static_cast<int>(number(moving, "direction", layer.direction));
        layers.push_back(std::move(layer));
    }
    return layers;
}

void Base::createEndlessMoving(const std::vector<Layer>& layers) {
    for (const Layer& layer : layers)
        lib::Component::add<lib::EndlessMoving>(layer.group, {.speed = layer.speed1, .direction = layer.direction});
}

// ---- What moves in it ----

// What the first entry of the record's info asks for. Nothing = a plain sprite.
Ref<DisplayObject> Base::newMovingSprite(const Json& record) {
    const std::string info = onLoadOf(record);
    if (info.starts_with("animation,")) return newAnimation(decodeCustomInfo(info)["animation"], record);
    if (info.starts_with("skel,")) return newCreature(record);
    return {};
}

// Its left edge stands at the record's place, its middle as high as that of the record's picture.
Ref<DisplayObject> Base::newCreature(const Json& record) {
    const Fields fields = decodeCustomInfo(onLoadOf(record))["skel"];
    auto skel = SkelAnimation::create(text(fields, "name", ""), {.skelSourceDir = "assets/skel/shape2/"});
    double scale = number(fields, "scale", 1);
    skel->translate(0, 0);
    skel->setScale(scale, scale);
    auto place = platform::make<Creature>();
    place->insert(skel);
    double height = record.value("height", 0.0) * record.value("yScale", 1.0);
    place->setPosition(record.value("x", 0.0) + place->contentWidth() / 2,
                       record.value("y", 0.0) + (height - place->contentHeight()) / 2);
    skel->play(0, text(fields, "play", "animation"), {.loop = text(fields, "loop", "") != "false"});
    skelObjects.push_back(place);
    return place;
}

void Base::Creature::startPathMovement() {
    if (pathFollow) pathFollow->startPathMovement();
}

void Base::Creature::stopPathMovement() {
    if (pathFollow) pathFollow->stopPathMovement();
}

// ---- What a screen may do with it ----

const Base::Layer* Base::getGroupThatHasAnimation(const std::vector<Layer>& layers) {
    auto found = std::find_if(layers.begin(), layers.end(),
                              [](const Layer& layer) { return layer.custom.contains("has_animation"); });
    return found == layers.end() ? nullptr : &*found;
}

void Base::addToCamera(lib::Camera& camera) const {
    for (std::size_t i = 0; i < groupList.size(); ++i)
        camera.addLayer("background" + std::to_string(i), groupList[i].group,
                        {.moveRatioX = groupList[i].speed2, .moveRatioY = 0, .scaleRatio = 0.1, .lockY = true, .lockScale = true});
}

// Out of the tree, the landscape lies where it lay on the screen, so that its layers still come back in time.
void Base::createBlur(Group& root, Group& parent) {
    renderTarget = parent.add<platform::Rect>(screen::CX, screen::CY, screen::RW, screen::RH);
    unseen = platform::make<Group>();
    unseen->insert(&root);
    update();
}

void Base::update() {
    if (!renderTarget || !background) return;
    constexpr double size = 0.5;  // of the picture in pixels a unit
    const Json filters = lib::Data::loadJson("assets/filters.json", platform::Folder::resource).value_or(Json::object());
    const platform::CaptureOptions half{.area = {screen::L, screen::T, screen::R, screen::B},
                                        .pixelWidth = static_cast<int>(screen::RW * size),
                                        .pixelHeight = static_cast<int>(screen::RH * size)};
    renderTarget->fill().setTexture(platform::capture(background, half));
    platform::Effect* effect = renderTarget->fill().setEffect("gaussian_blur");
    if (effect && filters.contains("gaussian_blur"))
        effect->set("blurSize", filters["gaussian_blur"]["horizontal"]["blurSize"].get<double>());
}

bool Base::isTheSameScene(const BenchTheme& theme) const { return theme.bkgKind == "scene" && theme.bkg == bgJsonName; }

}  // namespace app::backgrounds
