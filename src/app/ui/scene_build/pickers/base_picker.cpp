/*
 * Fills a strip with cells for parts and turns a dragged cell into a new part. initialize() sends
 * each row through addCell(), which renders the cell, places it at startX and locks it if a
 * mission asks for that part; the row for the custom cut becomes a cell that sends an event
 * instead. updateMaterialInfo() rewrites the rows kept in the cells, and onNewItem() builds from
 * these rows, so new parts follow the material chosen last. drag() then leaves the part to the
 * machine manager.
 */
#include "app/ui/scene_build/pickers/base_picker.h"

#include "app/lib/image.h"
#include "app/ui/scene_build/machine/machine_manager.h"
#include "app/ui/scene_build/machine/part_drag.h"
#include "app/ui/scene_build/scripts/base.h"
#include "app/ui/scene_build/sound_manager.h"
#include "lib/graphics/display_ext.h"
#include "lib/screen.h"
#include "lib/system/platform.h"
#include "lib/ui/component/button.h"
#include "lib/ui/component/tap.h"

namespace app {

using parts::Base;
using platform::Color;
using platform::Point;
using platform::Ref;

namespace {

// Marks the row of the cut: addCell() and isCellLocked() recognise it by this script.
constexpr char customCut[] = "custom_cut";
const Color lockTint{0.65f, 0.65f, 0.65f, 1};

// Nearly as white as the strip.
bool isPale(const PartRecord& row) {
    return row.materialName == "pipe" || row.materialName == "gravity" || row.script == "selector_pipe";
}

// A piece of the mat shows pale parts as they look on the bench.
void layOnMat(PickerCell& cell, Point size) {
    constexpr double border = 6;
    auto mat = cell.add<platform::Rect>(size.x + 2 * border, size.y + 2 * border);
    mat->cornerRadius = 14;
    mat->setFillColor(Color::fromHex("#8ac6ff"));
}

}  // namespace

PickerCell::~PickerCell() = default;

PartRecord customCutRow() {
    PartRecord row;
    row.script = customCut;
    row.iconPath = "assets/images/scene/work_bench/cut.png";
    row.ignoreColorPanel = true;
    return row;
}

// ---- The strip ----

bool BasePicker::stands(const Strip& strip) { return lib::pf::isPhone() && !strip.alwaysLies; }

// Runs before the members of this class are set, to feed the base class, so it works from strip
// alone.
lib::PickerView::Params BasePicker::listParams(const Strip& strip) {
    Params params;
    params.direction = stands(strip) ? lib::Axis::vertical : lib::Axis::horizontal;
    params.width = stands(strip) ? strip.size : lib::screen::RW;
    params.height = stands(strip) ? lib::screen::RH : strip.size;
    params.padding = stands(strip) ? strip.paddingOnPhones : strip.padding;
    params.draggable = true;
    return params;
}

// isPhone means that the strip stands: on a phone it is false for a strip that always lies.
// Members are set in the order of their declaration, so isPhone must be declared before gap and
// cellSize.
BasePicker::BasePicker(Options options, const Strip& strip)
    : PickerView(listParams(strip)),
      machineMgr(*options.machineMgr),
      sceneView(options.sceneView),
      isPhone(stands(strip)),
      gap(isPhone ? strip.gapOnPhones : strip.gap),
      missionInfo(std::move(options.missionInfo)),
      cellSize(isPhone ? strip.cellOnPhones : strip.cell) {}

BasePicker::~BasePicker() = default;

void BasePicker::initialize(const std::vector<PartRecord>& rows) {
    for (const PartRecord& row : rows) addCell(row, view);
    render();
}

// Those of a strip that scrolls leave it the finger.
void BasePicker::addCutCell(const PartRecord& row, platform::Group* group) {
    constexpr double room = 50;  // behind it
    // Not added to cells, so updateMaterialInfo() passes it by.
    auto cell = platform::make<PickerCell>();
    cell->info = row;
    cell->name = "custom cut";
    cell->image = image::newImageRect(row.iconPath);
    cell->insert(cell->image);
    onCellSetTransform(*cell);
    // onCellSetTransform() has already added gap, so this brings the space up to room: with a gap
    // of 10, 40 more make 50.
    startX += room - gap;
    group->insert(cell);
    auto tapSound = [this] {
        if (BuildSoundManager* sounds = machineMgr.worktable.sndMgr()) sounds->tap();
    };
    auto cut = [this] {
        CustomCut event;
        dispatchToAll(event);
    };
    // In the scrolling view sound and cut both wait for the end of a tap; in another group the
    // sound comes with the press and the cut with the release.
    if (group == view)
        lib::Component::add<lib::Tap>(cell, {.onTapEnded = [=](lib::Tap&) {
                                          tapSound();
                                          cut();
                                      }});
    else
        lib::Component::add<lib::Button>(
            cell, {.onPress = [=](platform::TouchEvent&) { tapSound(); }, .onRelease = [=](platform::TouchEvent&) { cut(); }});
}

bool BasePicker::isCellLocked(const Cell* cell) const {
    return static_cast<const PickerCell*>(cell)->info.script == customCut;
}

void BasePicker::addCell(const PartRecord& row, platform::Group* group) {
    if (row.script == customCut) return addCutCell(row, group);
    Ref<PickerCell> cell = onCellRender(row);
    // Leaves before startX moves, so a part that can't be made leaves no hole in the strip.
    if (!cell) return;
    onCellSetTransform(*cell);
    group->insert(cell);
    cells.push_back(cell);
    cell->gameModeLock = checkIsMissionItem(cell->info);
    if (!cell->gameModeLock) return;
    // onCellRender() sets either image or part, so one of the two is there to tint.
    if (cell->image) cell->image->setFillColor(lockTint);
    else cell->part->onLockMode(lockTint);
}

// Places the cell by its middle and moves startX past it: from 20, with a length of 100 and a gap
// of 10, the middle is 70 and the next cell starts at 130.
void BasePicker::onCellSetTransform(PickerCell& cell) {
    double length = isPhone ? cell.height() : cell.width();
    double middle = startX + length / 2;
    cell.setPosition(isPhone ? Point{0, middle} : Point{middle, 0});
    startX += length + gap;
}

Ref<PickerCell> BasePicker::onCellRender(const PartRecord& row) {
    auto cell = platform::make<PickerCell>();
    cell->info = row;
    Ref<platform::DisplayObject> icon;
    Point size;
    if (!row.iconPath.empty()) {
        cell->image = image::newImageRect(row.iconPath);
        size = {cell->image->width(), cell->image->height()};
        icon = cell->image;
    } else {
        cell->part = parts::createPart(
            row, {.noDetector = true, .noOutline = true, .isIconMode = true});
        if (!cell->part) return {};
        cell->part->onIconMode();
        if (row.transform) cell->part->fromData(row);
        // Made smaller from outside: in a smaller part wheels would have fewer teeth.
        auto frame = platform::make<platform::Group>();
        frame->insert(cell->part);
        frame->scale(iconScale(), iconScale());
        size = cell->part->getWorldWH();
        icon = frame;
    }
    Point most(cellSize.along, cellSize.across);
    // The limits are given along and across the strip; when it stands, along is y.
    if (isPhone) std::swap(most.x, most.y);
    // Shrinks to fit but never enlarges: 200 by 60 within 100 by 60 gives 0.5, while 40 by 40
    // stays at 1. The lower bound of 1 on the size keeps an empty icon from dividing by zero.
    double shrink = std::min({1.0, most.x / std::max(size.x, 1.0), most.y / std::max(size.y, 1.0)});
    icon->scale(shrink, shrink);
    if (cell->part) cell->part->updateView();  // lines as wide as on the bench

    // An unseen area that takes touches. It has at least the cell's width and height, so that
    // small icons are easy to grab.
    auto area = cell->add<platform::Rect>(std::max(size.x * shrink, cellSize.width),
                                          std::max(size.y * shrink, cellSize.height));
    area->setVisible(false);
    area->setHitTestable(true);
    if (isPale(row)) layOnMat(*cell, size * shrink);
    cell->insert(icon);
    return cell;
}

// Script and material must both match, so the same part in another material stays free.
bool BasePicker::checkIsMissionItem(const PartRecord& row) const {
    return std::any_of(missionInfo.begin(), missionInfo.end(), [&](const MissionItem& item) {
        return item.target == row.script && item.materialName == row.materialName;
    });
}

void BasePicker::updateMaterialInfo(const MaterialPreset& colorInfo) {
    for (const Ref<PickerCell>& cell : cells) {
        PartRecord& row = cell->info;
        // Such a row keeps its own look and the lock it got in addCell().
        if (row.ignoreColorPanel) continue;
        const platform::Json& look = colorInfo.params.json();
        // Without an object nothing is copied, but the loop below still clears the keys that are
        // missing.
        if (look.is_object())
            for (const auto& [key, value] : look.items()) row.params.set(key.c_str(), value);
        // What the material does not have, its parts don't have either.
        for (const char* key : {"color", "texture", "outlineColor", "physicProps", "noCentre"})
            if (!colorInfo.params.has(key)) row.params.set(key, nullptr);
        row.materialName = colorInfo.materialName;

        cell->gameModeLock = checkIsMissionItem(row);
        // A locked cell turns invisible but keeps its place, so the others don't move; it shows
        // again when another material unlocks it.
        cell->setAlpha(cell->gameModeLock ? 0 : 1);
        // A cell with a picture keeps it; its new look lives in the row and appears on the part
        // made from it.
        if (!cell->part) continue;
        std::optional<Color> tint;
        if (cell->gameModeLock) tint = lockTint;
        cell->part->updateMaterialInfo(row, tint);
        if (tint) cell->part->onLockMode(tint);
    }
}

// ---- Making parts ----

Ref<Base> BasePicker::newItemForComponent(const PartRecord& row) {
    Ref<Base> part = parts::createPart(row, {});
    if (!part) return {};
    if (row.transform) part->fromData(row);
    sceneView->insert(part);
    return part;
}

// Adds the machine's present zoom, which newItemForComponent() leaves out.
Ref<Base> BasePicker::newItem(const PartRecord& row) {
    Ref<Base> part = newItemForComponent(row);
    double zoom = machineMgr.getCurrentScale();
    if (part) part->scale(zoom, zoom);
    return part;
}

Ref<BasePicker::Item> BasePicker::onNewItem(Cell* card) {
    auto* cell = static_cast<PickerCell*>(card);
    // An empty result means that the cell yields no part.
    if (cell->gameModeLock || isCellLocked(card)) return {};
    return newItem(cell->info);
}

bool BasePicker::drag(Item* item, platform::TouchEvent& event) {
    // The cast relies on onNewItem(), which makes nothing but parts.
    machineMgr.drag->follow(static_cast<Base*>(item), event);
    return true;
}

}  // namespace app
