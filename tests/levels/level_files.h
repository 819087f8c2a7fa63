#pragma once

#include <gtest/gtest.h>

#include <fstream>
#include <sstream>

#include "app/lib/image.h"
#include "levels/files/lh_helpers.h"
#include "levels/files/sh_document_loader.h"
#include "levels/load_level.h"
#include "platform/drawing/renderer.h"
#include "platform/drawing/texture.h"
#include "platform/program/loop.h"
#include "support/folders.h"
#include "support/test_folders.h"

using platform::Json;
using platform::Point;
using platform::Ref;

// ---- Level files as the outside editor writes them, from a short form ----

inline levels::LHObject valueOf(const Json& json) {
    using namespace levels;
    if (json.is_boolean()) return {json.get<bool>(), BOOL_TYPE};
    if (json.is_number_integer()) return {json.get<double>(), INT_TYPE};
    if (json.is_number()) return {json.get<double>(), FLOAT_TYPE};
    if (json.is_string()) return {json.get<std::string>(), STRING_TYPE};
    if (json.is_array()) {
        LHArray array;
        for (const Json& each : json) array.addObject(valueOf(each));
        return {array, LH_ARRAY_TYPE};
    }
    LHDictionary dictionary;
    for (const auto& [key, value] : json.items()) dictionary.setObjectForKey(valueOf(value), key);
    return {dictionary, LH_DICT_TYPE};
}

inline std::string plist(const Json& json) {
    std::ostringstream file;
    file << "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<plist version=\"1.0\">\n";
    valueOf(json).print(file);
    file << "</plist>\n";
    return file.str();
}

inline Json merged(Json json, const Json& more) {
    if (more.is_object()) json.merge_patch(more);
    return json;
}

inline Json level(const Json& nodes, const Json& more = Json::object()) {
    return merged({{"Author", "Darven Kulto"},
                   {"CreatedWith", "LevelHaven"},
                   {"ScenePreference",
                    {{"SafeFrame", "{960, 640}"},
                     {"GameWorld", "{{0, 0}, {2048, 1536}}"},
                     {"BackgroundColor", "{{0.75, 0.9}, {1, 1}}"}}},
                   {"Gravity", "{0, -10}"},
                   {"JOINTS_INFO", Json::array()},
                   {"PARALLAX_INFO", Json::array()},
                   {"NODES_INFO", Json::array({{{"NodeType", "LHLayer"},
                                                {"UniqueName", "MAIN_LAYER"},
                                                {"ZOrder", 0},
                                                {"Children", nodes}}})}},
                  more);
}

// A frame of the sheet "toys" in the document "toys.pshs". `look` adds to what is told of its picture.
inline Json sprite(const std::string& name, const std::string& frame, Point at, const Json& more = Json::object(),
                   const Json& look = Json::object()) {
    return merged({{"NodeType", "LHSprite"},
                   {"UniqueName", name},
                   {"SHSceneName", "toys.pshs"},
                   {"SHSheetName", "toys"},
                   {"SHSpriteName", frame},
                   {"SheetImage", "toys.png"},
                   {"IsSHSprite", true},
                   {"TextureProperties",
                    merged({{"Scale", "{1, 1}"},
                            {"FlipX", false},
                            {"FlipY", false},
                            {"Angle", 0},
                            {"Opacity", 1},
                            {"IsDrawable", true},
                            {"Position", levels::lh_pointToString(at)},
                            {"Color", "{{1, 1}, {1, 1}}"},
                            {"ZOrder", 0},
                            {"Tag", 0}},
                           look)}},
                  more);
}

inline Json shape(double width, double height, const Json& more = Json::object()) {
    return merged({{"Name", "shape"},        {"Tag", 7},           {"Category", 1},       {"Mask", 65535},
                   {"Group", 0},             {"Density", 1.0},     {"Friction", 0.6},     {"Restitution", 0.2},
                   {"IsSensor", false},      {"IsCircle", false},  {"LHWidth", width},    {"LHHeight", height},
                   {"Fixture", Json::array()}, {"LHShapePositionOffset", "{0, 0}"}},
                  more);
}

// 0 = static, 2 = dynamic
inline Json body(int type, const Json& shapes, const Json& more = Json::object()) {
    return {{"PhysicProperties", merged({{"HandledBySH", false},
                                         {"Type", type},
                                         {"SH_ComplexShapes", shapes},
                                         {"FixedRot", false},
                                         {"IsBullet", false},
                                         {"CanSleep", true},
                                         {"LinearDamping", 0},
                                         {"AngularDamping", 0},
                                         {"AngularVelocity", 0},
                                         {"GravityScale", 1},
                                         {"LinearVelocity", "{0, 0}"}},
                                        more)}};
}

inline Json list(Json::initializer_list_t entries) { return Json::array(entries); }

inline Json segment(Point start, Point control1, Point control2, Point end) {
    using levels::lh_pointToString;
    return {{"StartPoint", lh_pointToString(start)},
            {"StartControlPoint", lh_pointToString(control1)},
            {"EndControlPoint", lh_pointToString(control2)},
            {"EndPoint", lh_pointToString(end)}};
}

// As a wall (0) or without a body (3).
inline Json curve(const std::string& name, const Json& curves, int bodyType, const Json& properties = Json::object()) {
    return {{"NodeType", "LHBezier"},
            {"TextureProperties", merged({{"UniqueName", name},
                                          {"Tag", 9},
                                          {"ZOrder", 0},
                                          {"IsClosed", false},
                                          {"IsTile", false},
                                          {"IsSimpleLine", false},
                                          {"IsPath", false},
                                          {"Color", "{{1, 1}, {1, 1}}"},
                                          {"LineColor", "{{1, 1}, {1, 1}}"},
                                          {"LineWidth", 1},
                                          {"Curves", curves}},
                                         properties)},
            {"PhysicsProperties",
             merged(shape(0, 0), {{"Type", bodyType}, {"TileVertices", Json::array()}, {"FixedRot", false}})}};
}

// ---- A stage with levels of its own ----

// Its folder holds the document "toys.pshs" and the picture of its sheet. What a test writes into it can be loaded.
class LevelsTest : public testing::Test {
protected:
    LevelsTest() {
        EXPECT_TRUE(platform::loop().start(folders.settings()));
        platform::physics().start();
        app::image::clearCachedTexture();
        levels::SHDocumentLoader::init();
        levels::removeLHSettings();
        levels::load_level::setLevelPath("levels");
        std::filesystem::create_directories(folders.root / "resource/levels/sprites");
        drawToys();
    }
    ~LevelsTest() override {
        platform::stage()->removeChildren();
        platform::physics().removeEverything();
        platform::physics().pause();
        platform::loop().end();
    }

    void write(const std::string& path, const std::string& text) {
        std::ofstream(folders.root / "resource/levels" / path) << text;
    }
    void play(double seconds) {
        for (int tick = 0; tick < seconds * 60; ++tick) platform::loop().tick();
    }
    // A picture to be looked at, in the build folder.
    void draw(const std::string& name) {
        platform::loop().draw();
        EXPECT_TRUE(platform::renderer().savePicture(std::string(buildFolder) + "/levels_" + name + ".png"));
    }

    TestFolders folders;

private:
    void drawToys();
};
