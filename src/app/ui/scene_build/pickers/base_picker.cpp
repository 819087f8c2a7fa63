#include "app/ui/scene_build/pickers/base_picker.h"

#include "app/lib/image.h"
#include "app/ui/scene_build/machine/machine_manager.h"
#include "app/ui/scene_build/records/elements_list.h"
#include "app/ui/scene_build/scripts/base.h"
#include "app/ui/scene_build/sound_manager.h"
#include "app/ui/scene_build/tools/align_tool.h"
#include "lib/graphics/display_ext.h"
#include "lib/screen.h"
#include "lib/system/action_trail.h"
#include "lib/system/platform.h"
#include "lib/ui/component/button.h"
#include "lib/ui/component/tap.h"

namespace app {

using parts::Base;
using platform::Color;
using platform::Point;
using platform::Ref;
using platform::TouchEvent;
using platform::TouchPhase;

namespace {

constexpr char customCut[] = "custom_cut";
const Color lockTint{0.65f, 0.65f, 0.65f, 1};

Base& partOf(lib::PickerView::Item* item) { return static_cast<Base&>(*item); }

lib::PickerView::Params listParams(bool isPhone, double size, const lib::Padding& padding) {
    lib::PickerView::Params params;
    params.direction = isPhone ? lib::Axis::vertical : lib::Axis::horizontal;
    params.width = isPhone ? size : lib::screen::RW;
    params.height = isPhone ? lib::screen::RH : size;
    params.padding = padding;
    params.draggable = true;
    return params;
}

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

BasePicker::BasePicker(Options options, const Strip& strip)
    : PickerView(
          listParams(lib::pf::isPhone(), strip.size, lib::pf::isPhone() ? strip.paddingOnPhones : strip.padding)),
      machineMgr(*options.machineMgr),
      sceneView(options.sceneView),
      isPhone(lib::pf::isPhone()),
      gap(isPhone ? strip.gapOnPhones : strip.gap),
      missionInfo(std::move(options.missionInfo)),
      cellSize(isPhone ? strip.cellOnPhones : strip.cell),
      trail(strip.trail) {}

BasePicker::~BasePicker() = default;

void BasePicker::initialize(const std::vector<PartRecord>& rows) {
    for (const PartRecord& row : rows) addCell(row, view);
    render();
}

// Those of a strip that scrolls leave it the finger.
void BasePicker::addCutCell(const PartRecord& row, platform::Group* group) {
    constexpr double room = 50;  // behind it
    auto cell = platform::make<PickerCell>();
    cell->info = row;
    cell->name = "custom cut";
    cell->image = image::newImageRect(row.iconPath);
    cell->insert(cell->image);
    onCellSetTransform(*cell);
    startX += room - gap;
    group->insert(cell);
    auto tapSound = [this] {
        if (BuildSoundManager* sounds = machineMgr.worktable.sndMgr()) sounds->tap();
    };
    auto cut = [this] {
        CustomCut event;
        dispatchToAll(event);
    };
    if (group == view)
        lib::Component::add<lib::Tap>(cell, {.onTapEnded = [=](lib::Tap&) {
                                          tapSound();
                                          cut();
                                      }});
    else
        lib::Component::add<lib::Button>(
            cell, {.onPress = [=](TouchEvent&) { tapSound(); }, .onRelease = [=](TouchEvent&) { cut(); }});
}

bool BasePicker::isCellLocked(const Cell* cell) const {
    return static_cast<const PickerCell*>(cell)->info.script == customCut;
}

void BasePicker::addCell(const PartRecord& row, platform::Group* group) {
    if (row.script == customCut) return addCutCell(row, group);
    Ref<PickerCell> cell = onCellRender(row);
    if (!cell) return;
    onCellSetTransform(*cell);
    group->insert(cell);
    cells.push_back(cell);
    cell->gameModeLock = checkIsMissionItem(cell->info);
    if (!cell->gameModeLock) return;
    if (cell->image) cell->image->setFillColor(lockTint);
    else cell->part->onLockMode(lockTint);
}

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
    double shrink = std::min(1.0, cellSize.across / std::max(isPhone ? size.x : size.y, 1.0));
    icon->scale(shrink, shrink);
    if (cell->part) cell->part->updateView();  // lines as wide as on the bench

    auto area = cell->add<platform::Rect>(std::max(size.x * shrink, cellSize.width),
                                          std::max(size.y * shrink, cellSize.height));
    area->setVisible(false);
    area->setHitTestable(true);
    if (isPale(row)) layOnMat(*cell, size * shrink);
    cell->insert(icon);
    return cell;
}

bool BasePicker::checkIsMissionItem(const PartRecord& row) const {
    return std::any_of(missionInfo.begin(), missionInfo.end(), [&](const MissionItem& item) {
        return item.target == row.script && item.materialName == row.materialName;
    });
}

void BasePicker::updateMaterialInfo(const MaterialPreset& colorInfo) {
    for (const Ref<PickerCell>& cell : cells) {
        PartRecord& row = cell->info;
        if (row.ignoreColorPanel) continue;
        const platform::Json& look = colorInfo.params.json();
        if (look.is_object())
            for (const auto& [key, value] : look.items()) row.params.set(key.c_str(), value);
        // What the material does not have, its parts don't have either.
        for (const char* key : {"color", "texture", "outlineColor", "physicProps", "noCentre"})
            if (!colorInfo.params.has(key)) row.params.set(key, nullptr);
        row.materialName = colorInfo.materialName;

        cell->gameModeLock = checkIsMissionItem(row);
        cell->setAlpha(cell->gameModeLock ? 0 : 1);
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
    part->picker = this;
    sceneView->insert(part);
    return part;
}

Ref<Base> BasePicker::newItem(const PartRecord& row) {
    Ref<Base> part = newItemForComponent(row);
    double zoom = machineMgr.getCurrentScale();
    if (part) part->scale(zoom, zoom);
    return part;
}

Ref<BasePicker::Item> BasePicker::onNewItem(Cell* card) {
    auto* cell = static_cast<PickerCell*>(card);
    if (cell->gameModeLock || isCellLocked(card)) return {};
    return newItem(cell->info);
}

// ---- Drags ----

struct BasePicker::Drag {
    platform::Weak<Item> part;
    platform::TouchId finger;
    Point last;
    bool hasMoved;
    platform::Json before;  // record of a part that was placed already
};

BasePicker::Drag* BasePicker::dragOf(const Item* part) {
    std::erase_if(drags, [](const Drag& drag) { return !drag.part; });
    for (Drag& drag : drags)
        if (drag.part.get() == part) return &drag;
    return nullptr;
}

bool BasePicker::hasMoved(const Base* part) const {
    return std::any_of(drags.begin(), drags.end(),
                       [part](const Drag& drag) { return drag.part.get() == part && drag.hasMoved; });
}

bool BasePicker::drag(Item* item, TouchEvent& event) {
    Ref<Item> kept(item);
    Drag* drag = dragOf(item);
    if (event.phase == TouchPhase::began) {
        if (drag) return true;  // another finger holds it
        platform::touches().setFocus(item, event.id);
        onDragBegan(item, event);
        return true;
    }
    if (!drag || drag->finger != event.id) return true;

    if (event.phase == TouchPhase::moved) {
        event.dx = event.dy = 0;
        Point finger{event.x, event.y};
        if (drag->hasMoved && item->parent()) {
            Point step = item->parent()->contentToLocal(finger) - item->parent()->contentToLocal(drag->last);
            item->translate(step.x, step.y);
            event.dx = step.x;
            event.dy = step.y;
        }
        drag->last = finger;
        onDragMoved(item, event);
        return true;
    }
    platform::touches().setFocus(nullptr, event.id);
    onDragEnded(item, event);
    return true;
}

void BasePicker::onDragBegan(Item* item, TouchEvent& event) {
    Base& part = partOf(item);
    IWorkBench& bench = machineMgr.worktable;
    drags.push_back({item, event.id, {event.x, event.y}, event.fake, part.toData().toJson()});

    machineMgr.hideOnDrag(&part, event.fake);
    machineMgr.setPlayerGroupAlpha(0.5);
    machineMgr.setSkinAlpha(0.5);
    machineMgr.increaseTouchCount();
    if (event.fake) {
        part.onDragAlpha(0.5);
        Point offset = config::offsetRange();
        part.translate(-offset.x, -offset.y);
        part.playSound();
    } else {
        if (machineMgr.isTargetToFrontOnDragBegan(&part)) part.toFront();
        part.setAlpha(1);
    }
    if (bench.alignGroup()) align_tool::create(bench.transMgr(), &part, bench.alignGroup());
}

void BasePicker::onDragMoved(Item* item, TouchEvent& event) {
    Base& part = partOf(item);
    if (Drag* drag = dragOf(item); drag && !drag->hasMoved) {
        drag->hasMoved = true;
        if (BuildSoundManager* sounds = machineMgr.worktable.sndMgr()) sounds->blockPick();
    }
    part.updateOnMoved({event.dx, event.dy, &part});
    align_tool::move(&part);
}

void BasePicker::onDragEnded(Item* item, TouchEvent&) { onDragEnded(&partOf(item)); }

void BasePicker::onDragEnded(Base* part) {
    Ref<Base> kept(part);
    IWorkBench& bench = machineMgr.worktable;
    platform::Json before;
    if (Drag* drag = dragOf(part)) before = std::move(drag->before);
    std::erase_if(drags, [part](const Drag& drag) { return drag.part.get() == part; });

    align_tool::remove(bench.transMgr(), part);
    part->onDragAlpha(1);
    machineMgr.setPlayerGroupAlpha(1);
    machineMgr.setSkinAlpha(1);
    machineMgr.showOnDrag();
    machineMgr.decreaseTouchCount();
    drop(part, before);
}

void BasePicker::drop(Base* part, const platform::Json& before) {
    bool isNew = !part->firstBoundaryCheck;
    BuildSoundManager* sounds = machineMgr.worktable.sndMgr();
    if (!checkTargetInWorkarea(part)) {
        lib::pushAction("S:" + trail + " drag " + part->className() + " ended remove");
        if (sounds) sounds->blockVanish();
        if (isNew) return part->removeSelf();
        machineMgr.removeAndRepin(part);
        return machineMgr.commitEdit("Move object");
    }
    lib::pushAction("S:" + trail + " drag " + part->className() + " ended");
    machineMgr.add(part);
    machineMgr.checkPin(part);
    if (sounds) sounds->blockPlace();
    if (!part->isOnStage()) return;
    part->firstBoundaryCheck = true;
    machineMgr.active(part);
    if (isNew) machineMgr.commitEdit("New drag", part);
    else if (part->toData().toJson() != before) machineMgr.commitEdit("Move object", part);
}

// ---- Where parts may lie ----

bool BasePicker::checkTargetInWorkarea(const Base* part) const {
    if (part->firstBoundaryCheck) return !checkIsTargetNotInside(part);
    return machineMgr.worktable.getBounds().contains(lib::getWorldOrigin(part));
}

bool BasePicker::checkIsTargetNotInside(const Base* part) const {
    return !machineMgr.worktable.getWorkRangeBounds().contains(lib::getWorldOrigin(part));
}

void BasePicker::removeWhenTargetNotInside(Base* part) {
    if (checkIsTargetNotInside(part)) machineMgr.removeAndRepin(part);
}

}  // namespace app
