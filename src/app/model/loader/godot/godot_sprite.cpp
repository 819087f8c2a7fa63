#include "app/model/loader/godot/godot_sprite.h"

#include "app/model/loader/godot/godot_animated_sprite.h"
#include "lib/graphics/paint.h"

namespace app {

using platform::Color;
using platform::DisplayObject;
using platform::Json;
using platform::Ref;

namespace {

constexpr const char* roadAssetsDir = "assets/levels/godot/";

Color colorOf(const Json& record) {
    const Json& color = record.value("color", Json("#ffffff"));
    if (color.is_string()) return Color::fromHex(color.get<std::string>());
    auto parts = color.get<std::vector<float>>();
    return {parts.at(0), parts.at(1), parts.at(2), parts.size() > 3 ? parts[3] : 1};
}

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

std::string godotResourcePath(const Json& record) {
    std::string path = record.value("res_path", "");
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
    sprite->setFillColor(colorOf(record));
    if (record.contains("visible") && record["visible"].is_boolean()) sprite->setVisible(record["visible"]);
    return sprite;
}

void GodotSprite::createPhysicObjectForSprite() const {
    if (!physicProperties) return;
    physicProperties->makeBody(
        view.get(), bodyFixtures ? *bodyFixtures : physicProperties->fixturesAt(view->xScale(), view->yScale()));
}

}  // namespace app
