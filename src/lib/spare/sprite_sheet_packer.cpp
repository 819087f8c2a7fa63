/*
 * Packs rectangles into a growing sheet and uses that to write many display objects as one picture
 * with a table of frames. Adding an object puts it into the group and appends its cell, packing
 * gives the cells their places and moves the objects there, and writing reads both. Child i of the
 * group belongs to cell i throughout, so the two must keep the same order and number. Pack after
 * the last image is added: until then its cell lies at 0, 0.
 */
#include "lib/spare/sprite_sheet_packer.h"

#include <numeric>

#include "lib/collections/data_manager.h"
#include "lib/collections/helper.h"
#include "platform/drawing/texture.h"
#include "platform/program/log.h"

namespace lib {

namespace {

// The free rectangles of a sheet that grows.
class Sheet {
public:
    double width = 0, height = 0;

    void place(Cell& cell) {
        if (const auto block = bestFor(cell); block != free.end()) {
            // A copy, because erasing ends the life of what the iterator points to.
            const Cell found = *block;
            free.erase(block);
            cell.x = found.x;
            cell.y = found.y;
            split(found, cell);
        } else {
            grow(cell);
        }
    }

private:
    static double areaOf(const Cell& cell) { return cell.width * cell.height; }

    // The smallest one; but one that is exactly as wide or high leaves less behind.
    std::vector<Cell>::iterator bestFor(const Cell& cell) {
        auto best = free.end(), exact = free.end();
        // The end iterator stands for nothing found yet. Of equal areas, the first one found
        // stays.
        const auto isBetter = [this](auto than, auto one) { return than == free.end() || areaOf(*one) < areaOf(*than); };
        for (auto block = free.begin(); block != free.end(); ++block) {
            // Cells are not turned to make them fit.
            if (cell.width > block->width || cell.height > block->height) continue;
            if (isBetter(best, block)) best = block;
            const bool isExact = cell.width == block->width || cell.height == block->height;
            if (isExact && isBetter(exact, block)) exact = block;
        }
        return exact != free.end() ? exact : best;
    }

    void addFree(double x, double y, double width, double height) {
        // Callers pass negative or zero sizes for pieces that do not exist, and rely on their
        // being dropped here.
        if (width > 0 && height > 0) free.push_back({width, height, x, y});
    }

    // The larger piece that is left stays whole.
    void split(const Cell& block, const Cell& cell) {
        const double right = block.width - cell.width, below = block.height - cell.height;
        // Compares the two remainders without the corner they share. A 40 x 50 cell in a 100 x 60
        // block leaves 60 * 50 = 3000 at the right and 10 * 40 = 400 below, so the right piece
        // gets the full height, 60 x 60, and the lower one is 40 x 10.
        const bool isRightWhole = right * cell.height > below * cell.width;
        addFree(block.x + cell.width, block.y, right, isRightWhole ? block.height : cell.height);
        addFree(block.x, block.y + cell.height, isRightWhole ? cell.width : block.width, below);
    }

    // To the side on which less is wasted. An empty sheet becomes the cell.
    void grow(Cell& cell) {
        const double higher = cell.height - height, wider = cell.width - width;
        // Growing to the right leaves a strip under the old sheet if the cell is higher, else
        // under the cell. For a sheet of 100 x 50 and a cell of 40 x 60 that wastes 100 * 10 =
        // 1000, against 60 * 60 = 3600 below, so the sheet becomes 140 x 60.
        const double wasteRight = higher > 0 ? width * higher : cell.width * -higher;
        const double wasteBelow = wider > 0 ? height * wider : cell.height * -wider;
        if (wasteRight < wasteBelow) {
            cell.x = width;
            cell.y = 0;
            // At most one of these two has a positive height. Both need the old width and height,
            // so the sheet's size changes only afterwards.
            addFree(0, height, width, higher);
            addFree(width, cell.height, cell.width, -higher);
            width += cell.width;
            height = std::max(height, cell.height);
        } else {
            cell.x = 0;
            cell.y = height;
            addFree(width, 0, wider, height);
            addFree(cell.width, height, -wider, cell.height);
            height += cell.height;
            width = std::max(width, cell.width);
        }
    }

    std::vector<Cell> free;
};

}  // namespace

Point packCells(std::vector<Cell>& cells) {
    // Indices are sorted in place of the cells, whose order the caller relies on. The stable sort
    // keeps cells of equal area in their given order.
    std::vector<std::size_t> order(cells.size());
    std::iota(order.begin(), order.end(), 0);
    std::stable_sort(order.begin(), order.end(), [&](std::size_t a, std::size_t b) {
        return cells[a].width * cells[a].height > cells[b].width * cells[b].height;
    });
    Sheet sheet;
    for (const std::size_t i : order) sheet.place(cells[i]);
    return {sheet.width, sheet.height};
}

SpriteSheetPacker::SpriteSheetPacker(std::string filename, platform::Folder folder, double padding)
    : group(platform::make<platform::Group>()), filename(std::move(filename)), folder(folder), padding(padding) {}

void SpriteSheetPacker::addImage(platform::DisplayObject* object) {
    object->setScale(1, 1);
    object->setRotation(0);
    // The name becomes the key in the frame index, so it cannot stay empty.
    if (object->name.empty()) object->name = getUID(12);
    group->insert(object);
    cells.push_back({object->width() + padding, object->height() + padding});
}

void SpriteSheetPacker::addImages(const std::vector<platform::Ref<platform::DisplayObject>>& objects) {
    for (const auto& object : objects) addImage(object);
}

void SpriteSheetPacker::pack() {
    const Point size = packCells(cells);
    // Without any cells the size would be minus the padding; it stays at 0 instead.
    width = std::max(0.0, size.x - padding);
    height = std::max(0.0, size.y - padding);
    for (std::size_t i = 0; i < cells.size(); ++i) {
        platform::DisplayObject* object = group->child(static_cast<int>(i));
        const Point middle{cells[i].x + cells[i].width / 2, cells[i].y + cells[i].height / 2};
        // Centred in its cell, each object has half the padding on every side: one 32 wide with a
        // padding of 8 has a cell of 40 and covers 4 to 36. Taking off the centre of its bounds
        // makes this hold wherever its anchor is.
        object->setPosition(middle - object->localBounds().centre());
    }
}

bool SpriteSheetPacker::writeSpriteFile() {
    // Also the case as long as pack has not run.
    if (width <= 0 || height <= 0) {
        platform::log("Pack nothing!!!");
        return false;
    }
    Json frames = Json::array(), index = Json::object();
    for (std::size_t i = 0; i < cells.size(); ++i) {
        const Cell& cell = cells[i];
        const std::string& name = group->child(static_cast<int>(i))->name;
        frames.push_back({{"name", name},
                          {"x", cell.x + padding / 2},
                          {"y", cell.y + padding / 2},
                          {"width", cell.width - padding},
                          {"height", cell.height - padding}});
        // Counts from 1. Where two objects share a name, the later one takes the entry.
        index[name] = i + 1;
    }
    // The picture has the padding at its edges, too.
    const double across = width + padding, down = height + padding;
    const Json sheet{{"sheetContentWidth", across}, {"sheetContentHeight", down}, {"frames", frames}};
    // The table is written only if the picture was saved.
    return platform::savePng(group, filename + ".png", folder, {{0, 0, across, down}}) &&
           Data::save(filename + ".json", {{"sheet", sheet}, {"frameIndex", index}}, folder);
}

}  // namespace lib
