#include "levels/level_files.h"

#include "platform/display/shapes.h"

using platform::Color;

namespace {

const Color ink{0.16f, 0.2f, 0.3f, 1};

template <class Shape>
void dress(const Ref<Shape>& shape, Point at, const char* color) {
    shape->setPosition(at);
    shape->setFillColor(Color::fromHex(color));
    shape->strokeWidth = 4;
    shape->strokeColor = ink;
}

void addBird(platform::Group& sheet, double x, double wing) {
    dress(sheet.add<platform::Circle>(18), {x, 36}, "#ffd166");
    dress(sheet.add<platform::Rect>(26, 10), {x - 6, 36 + wing}, "#ef476f");
    sheet.add<platform::Circle>(3)->setFillColor(ink);
    sheet.child(sheet.numChildren() - 1)->setPosition(x + 9, 30);
}

Json frame(const std::string& name, const std::string& box) {
    Json record = sprite(name, name, {}, {{"UniqueName", nullptr}}, {{"Frame", box}, {"Name", name}});
    return {{name, record}};
}

}  // namespace

void LevelsTest::drawToys() {
    auto sheet = platform::make<platform::Group>();
    dress(sheet->add<platform::Rect>(58, 58), {32, 32}, "#c98d4e");
    dress(sheet->add<platform::Rect>(60, 8), {32, 32}, "#a87136");
    dress(sheet->add<platform::Circle>(29), {96, 32}, "#06d6a0");
    dress(sheet->add<platform::Circle>(29), {160, 32}, "#6c757d");
    dress(sheet->add<platform::Rect>(50, 6), {160, 32}, "#dee2e6");
    addBird(*sheet, 224, -16);
    addBird(*sheet, 288, 0);
    addBird(*sheet, 352, 16);
    dress(sheet->add<platform::Rect>(250, 24), {128, 80}, "#e0b070");
    for (double x : {50, 96, 142}) dress(sheet->add<platform::Circle>(40), {x, 146}, "#ffffff");
    ASSERT_TRUE(platform::savePng(sheet, "toys.png", platform::Folder::documents, {.area = {0, 0, 512, 256}}));
    std::filesystem::rename(folders.root / "documents/toys.png", folders.root / "resource/levels/sprites/toys.png");

    Json frames = Json::object();
    for (const auto& [name, box] : {std::pair{"crate", "{{0, 0}, {64, 64}}"},
                                    {"ball", "{{64, 0}, {64, 64}}"},
                                    {"wheel", "{{128, 0}, {64, 64}}"},
                                    {"bird1", "{{192, 0}, {64, 64}}"},
                                    {"bird2", "{{256, 0}, {64, 64}}"},
                                    {"bird3", "{{320, 0}, {64, 64}}"},
                                    {"plank", "{{0, 64}, {256, 32}}"},
                                    {"cloud", "{{0, 96}, {192, 96}}"}})
        frames.update(frame(name, box));
    frames["ball"].update(body(2, Json::array({shape(60, 60, {{"IsCircle", true}, {"Name", "skin"}})})));
    Json flap = {{"UniqueName", "flap"}, {"SheetName", "toys"}, {"SheetImage", "toys.png"}, {"DelayPerUnit", 0.1},
                 {"Loop", true},         {"Repetitions", 1},    {"StartAtLaunch", true},    {"Frames", Json::array()}};
    flap["RestoreOriginalFrame"] = false;
    for (const char* name : {"bird1", "bird2", "bird3", "bird2"})
        flap["Frames"].push_back({{"spriteframe", name}, {"delayPerUnit", 1}, {"notifications", {{"pose", name}}}});
    Json wink = flap;
    wink["UniqueName"] = "wink";
    wink["Frames"] = Json::array({flap["Frames"][0], flap["Frames"][2]});
    const Json sheets =
        Json::array({{{"SheetName", "toys"}, {"NpotSize", "{512, 256}"}, {"Sheet_Sprites_Info", frames}}});
    write("sprites/toys.pshs", plist({{"SHEETS_INFO", sheets}, {"SH_ANIMATIONS_LIST", Json::array({flap, wink})}}));
}
