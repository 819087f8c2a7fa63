#include "app/model/loader/godot/godot_sprite.h"

#include "app/model/loader/godot/godot_animated_sprite.h"
#include "app/model/loader/godot/godot_bezier_track.h"
#include "lib/graphics/paint.h"

namespace app {

using platform::Color;
using platform::DisplayObject;
using platform::Json;
using platform::Ref;

namespace {

constexpr const char* roadAssetsDir = "assets/levels/godot/";

bool isTag(const std::string& path) {
    return path.find("/_tags") != std::string::npos || path.find("/tags") != std::string::npos;
}

Ref<platform::Shape> createShape(const Json& record) {
    std::string path = godotResourcePath(record);
    double width = record.value("width", 0.0), height = record.value("height", 0.0);
    if (isTag(path)) {
        auto tag = platform::make<platform::Rect>(width, height);
        tag->setVisible(false);
        return tag;
    }
    if (record.value("type", "") == "animated_sprite") return createAnimatedSprite(record);
    if (!record.contains("region")) return lib::newPicture(path, width, height);
    const Json& region = record["region"];
    auto piece = platform::make<platform::Rect>(width, height);
    if (auto atlas = platform::Texture::load(path))
        piece->fill().setFrame(atlas, {region.value("x", 0.0), region.value("y", 0.0), width, height,
                                       region.value("cw", 0.0), region.value("ch", 0.0)});
    return piece;
}

}  // namespace

Color godotColor(const Json& record) {
    const Json& color = record.value("color", Json("#ffffff"));
    if (color.is_string()) return Color::fromHex(color.get<std::string>());
    auto parts = color.get<std::vector<float>>();
    return {parts.at(0), parts.at(1), parts.at(2), parts.size() > 3 ? parts[3] : 1};
}

bool isGodotMarked(const Json& record, const char* mark) {
    auto info = record.find("custom_info");
    return info != record.end() && info->is_object() && info->value("onLoad", "").starts_with(mark);
}

std::string godotResourcePath(const Json& record, const char* key) {
    std::string path = record.value(key, "");
    for (const auto& [from, to] : {std::pair{"res://vantor/", roadAssetsDir}, std::pair{"res://", ""}})
        for (std::size_t at; (at = path.find(from)) != std::string::npos;) path.replace(at, std::strlen(from), to);
    return path;
}

Ref<DisplayObject> createGodotSprite(const Json& record) {
    Ref<platform::Shape> sprite = createShape(record);
    sprite->setAnchor(record.value("anchorX", 0.5), record.value("anchorY", 0.5));
    sprite->setPosition(record.value("x", 0.0), record.value("y", 0.0));
    sprite->setRotation(record.value("rotation", 0.0));
    sprite->setScale(record.value("xScale", 1.0) * (record.value("flip_h", false) ? -1 : 1),
                     record.value("yScale", 1.0) * (record.value("flip_v", false) ? -1 : 1));
    sprite->setFillColor(godotColor(record));
    if (record.contains("visible") && record["visible"].is_boolean()) sprite->setVisible(record["visible"]);
    return sprite;
}

void GodotSprite::createPhysicObjectForSprite(const BodyOptions& options) const {
    if (!physicProperties || view->isRemoved()) return;
    if (auto* track = dynamic_cast<GodotBezierTrack*>(view.get()))
        return track->createPhysicObjectForSprite(*physicProperties, options);
    physicProperties->makeBody(
        view.get(), bodyFixtures ? *bodyFixtures : physicProperties->fixturesAt(view->xScale(), view->yScale()),
        options);
}

void GodotSprite::startPathMovement() const {
    if (godotPathFollow) godotPathFollow->startPathMovement();
}

void GodotSprite::stopPathMovement() const {
    if (godotPathFollow) godotPathFollow->stopPathMovement();
}

std::shared_ptr<const Json> GodotSprite::godotChildrenInfo() const {
    if (!godotData || !godotData->contains("children") || !isGodotMarked(*godotData, "level_insert")) return nullptr;
    Json root = *godotData;
    root.erase("custom_info");
    return std::make_shared<const Json>(Json{{"layout", Json::array({std::move(root)})}});
}

}  // namespace app
