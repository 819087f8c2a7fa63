#include "app/ui/scene_game/backgrounds/base.h"

#include "app/lib/image.h"
#include "app/lib/skel_helper/skel_animation.h"
#include "app/model/loader/godot/godot_loader.h"
#include "app/ui/scene_build/records/bench_theme.h"
#include "lib/collections/data_manager.h"
#include "lib/screen.h"
#include "lib/text/string_ext.h"
#include "lib/ui/component/endless_moving.h"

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

// Its left edge stands at the record's place, its middle as high as that of the record's picture.
Ref<DisplayObject> newCreature(const Fields& fields, const Json& record) {
    auto creature = SkelAnimation::create(text(fields, "name", ""), {.skelSourceDir = "assets/skel/shape2/"});
    double scale = number(fields, "scale", 1);
    creature->translate(0, 0);
    creature->setScale(scale, scale);
    auto place = platform::make<Group>();
    place->insert(creature);
    double height = record.value("height", 0.0) * record.value("yScale", 1.0);
    place->setPosition(record.value("x", 0.0) + place->contentWidth() / 2,
                       record.value("y", 0.0) + (height - place->contentHeight()) / 2);
    creature->play(0, text(fields, "play", "animation"), {.loop = text(fields, "loop", "") != "false"});
    return place;
}

// What the first entry of the record's info asks for. Nothing = a plain sprite.
Ref<DisplayObject> newMovingSprite(const Json& record) {
    const std::string info = onLoadOf(record);
    if (info.starts_with("animation,")) return newAnimation(decodeCustomInfo(info)["animation"], record);
    if (info.starts_with("skel,")) return newCreature(decodeCustomInfo(info)["skel"], record);
    return {};
}

std::string getDataPath(const std::string& sceneName) {
    return sceneName.starts_with("assets/") ? sceneName : "assets/levels/export/background/" + sceneName;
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

Base::Base(Group* parent, const std::string& sceneName)
    : bgJsonName(getDataPath(sceneName)) {
    auto level = std::make_shared<const Json>(lib::Data::load(bgJsonName, Json::object(), platform::Folder::resource));
    if (!level->contains("layout")) return;
    GodotLoader loader(level, {.onCreateSprite = newMovingSprite});
    background = loader.view();
    parent->insert(background);
    coverScreen(*background);
    const Json& layers = level->at("layout").at(0).at("children");
    for (int i = 1; i < background->numChildren() && i < static_cast<int>(layers.size()); ++i) {
        const Fields moving = decodeCustomInfo(onLoadOf(layers[static_cast<std::size_t>(i)]))["bg"];
        lib::Component::add<lib::EndlessMoving>(
            background->child(i),
            {.speed = number(moving, "speed1", 0), .direction = static_cast<int>(number(moving, "direction", -1))});
    }
    loader.startAllPaths();
}

Base::~Base() {
    if (background) background->removeSelf();
}

bool Base::isTheSameScene(const BenchTheme& theme) const { return theme.bkgKind == "scene" && theme.bkg == bgJsonName; }

}  // namespace app::backgrounds
