// Contact sheets of the catalogue. Each part is shown as it lies on the bench, and beside it during a run with its fixtures
// laid over it: the two should agree.

#include <cstdio>

#include "app/ui/scene_build/records/elements_list.h"
#include "app/ui/scene_build/scripts/base.h"
#include "lib/graphics/shader.h"
#include "lib/screen.h"
#include "lib/ui/image_maker.h"
#include "platform/program/log.h"
#include "platform/program/loop.h"

using namespace platform;

namespace {

// Draws catalogue records in pairs on 1920 by 1600 pages and saves the pages as numbered PNGs.
// main starts a headless loop, measures a record's part with sizeOf and hands the record to a
// Sheet of small or of large cells. Sheet::add places two copies and keeps the second for running;
// Sheet::save acts as the machine of those copies, takes them through start, onBeforeCreate and
// create, and stops them once the picture is written. A Sheet is saved once and then dropped.
constexpr double width = 1920, height = 1600;

class Sheet : public app::IMachine {
public:
    // Halving before the cut to int keeps the column count even, so a pair that starts at an even
    // number stays on one row: cells of 320 give 2 * 3 = 6 columns, cells of 640 give 2 * int(1.5)
    // = 2.
    explicit Sheet(double cell)
        : page(stage()->add<Group>()), parts(page->add<Group>()), cell(cell), columns(2 * static_cast<int>(width / cell / 2)) {
        auto ground = make<Rect>(width / 2, height / 2, width, height);
        ground->setFillColor(Color::fromHex("#3e9dff"));
        page->insert(0, ground);
    }
    const std::vector<app::parts::Base*>& list() const override { return all; }
    Group* group() const override { return parts.get(); }

    // True when the next row would pass the bottom edge. With cells of 320 that is after 30
    // pictures, (30 / 6 + 1) * 320 = 1920; with 640 it is after 4.
    bool isFull() const { return (number / columns + 1) * cell > height; }

    void add(const app::PartRecord& row) {
        for (bool runs : {false, true}) {
            auto part = app::parts::createPart(row, {.noDetector = true});
            if (!part) return;
            parts->insert(part);
            part->fromData(row);
            part->setPosition((number % columns + 0.5) * cell, (number / columns + 0.5) * cell);
            ++number;
            if (runs) all.push_back(part);
        }
        auto label = page->add<Text>(row.script + " " + row.materialName, TextOptions{"sans", 15});
        label->setPosition((number - 1) % columns * cell, (number - 1) / columns * cell + cell - 12);
    }

    void save(const std::string& name) {
        // Three loops, not one: by the time any copy gets create, all of them have been through
        // start and onBeforeCreate.
        for (auto* part : all) part->start(*this);
        for (auto* part : all) part->onBeforeCreate(*this);
        for (auto* part : all) part->create(*this);
        physics().drawShapes(true, parts.get());
        savePng(page.get(), name, Folder::documents, {{0, 0, width, height}});
        physics().drawShapes(false);
        for (auto* part : all) part->stop(true);
        page->removeSelf();
    }

private:
    Ref<Group> page, parts;
    std::vector<app::parts::Base*> all;
    const double cell;
    const int columns;
    int number = 0;
};

constexpr double smallCell = 320;

double sizeOf(const app::PartRecord& row) {
    auto part = app::parts::createPart(row, {.noDetector = true});
    if (!part) return 0;
    part->fromData(row);
    const Point size = part->getContentWH();
    part->removeSelf();
    return std::max(size.x, size.y);
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 3) return std::fputs("part_sheet RESOURCES FOLDER [part of a script]\n", stderr), 2;
    const std::string wanted = count > 3 ? arguments[3] : "";
    Settings settings;
    settings.isHeadless = true;
    settings.resourceFolder = arguments[1];
    settings.documentsFolder = arguments[2];
    if (!loop().start(settings)) return 1;
    lib::screen::measure();
    lib::defineEffects();
    lib::imageMaker() = app::image::newImageRect;

    int page = 0;
    auto save = [&](std::unique_ptr<Sheet>& sheet) {
        if (sheet) sheet->save("parts" + std::to_string(++page) + ".png");
        sheet.reset();
    };
    for (const char* key : {"staticBeams", "beams", "connectors", "forces", "marbles"}) {
        std::unique_ptr<Sheet> small, large;
        const auto& rows = app::catalogue().list(key);
        // Marbles are sampled, one row in 13. The std::string makes this a comparison of text, not
        // of pointers.
        for (std::size_t i = 0; i < rows.size(); i += key == std::string("marbles") ? 13 : 1) {
            if (rows[i].script.find(wanted) == std::string::npos) continue;
            const bool isLarge = sizeOf(rows[i]) > smallCell;
            auto& sheet = isLarge ? large : small;
            if (!sheet) sheet = std::make_unique<Sheet>(isLarge ? 640 : smallCell);
            sheet->add(rows[i]);
            if (sheet->isFull()) save(sheet);
        }
        save(small);
        save(large);
    }
    loop().end();
}
