#pragma once

#include <optional>
#include <string>
#include <vector>

#include "app/ui/scene_build/records/materials.h"
#include "app/ui/scene_build/records/part_record.h"
#include "lib/ui/picker_view.h"
#include "platform/display/shapes.h"

namespace app {

class MachineManager;
namespace parts {
class Base;
}

// A cell of a picker: an icon over the area that takes its touches.
class PickerCell : public platform::Group {
public:
    PartRecord info;                       // the row of the catalogue, dressed in the chosen material
    platform::Ref<platform::Rect> image;   // the icon is either a picture
    platform::Ref<parts::Base> part;       // or a part
    bool gameModeLock = false;             // belongs to the mission: it can be seen, but nobody gets one

protected:
    ~PickerCell() override;
};

// Sent by a picker whose scissors were tapped: the player wants to cut a part of his own.
struct CustomCut {};
PartRecord customCutRow();  // of the cell that shows them

// The strip from which parts are dragged onto the bench. It makes them, follows the finger, judges the drop and records
// the undo step. Every part keeps the picker that made it: later drags, by the tools, take the same way.
//
// Make it, then call initialize() with the rows of the catalogue.
class BasePicker : public lib::PickerView {
public:
    struct MissionItem {
        std::string target, materialName;  // script and material; "" = none
    };
    struct Options {
        MachineManager* machineMgr = nullptr;
        platform::Group* sceneView = nullptr;  // holds a part while it is dragged out, above everything
        std::vector<MissionItem> missionInfo;
    };
    virtual void initialize(const std::vector<PartRecord>& rows);

    // ---- Parts. Nothing for a row that can't be built ----

    // As large on the screen as it will be on the machine.
    platform::Ref<parts::Base> newItem(const PartRecord& row);
    // For parts that nobody drags out.
    platform::Ref<parts::Base> newItemForComponent(const PartRecord& row);

    // ---- A drag, of a new part or a placed one. dx, dy of the event: how far the part went in its parent ----

    bool drag(Item* part, platform::TouchEvent& event) override;
    void onDragBegan(Item* part, platform::TouchEvent& event) override;  // `fake`: out of the strip
    void onDragMoved(Item* part, platform::TouchEvent& event) override;
    void onDragEnded(Item* part, platform::TouchEvent& event) override;
    void onDragEnded(parts::Base* part);                // the program ends it
    bool hasMoved(const parts::Base* part) const;       // in the drag that goes on

    // Whether a dropped part stays. New ones must lie where the bench can be seen, placed ones within the world.
    virtual bool checkTargetInWorkarea(const parts::Base* part) const;
    virtual bool checkIsTargetNotInside(const parts::Base* part) const;  // a placed part has left the world
    void removeWhenTargetNotInside(parts::Base* part);

    // Dresses the cells in a material of the colour panel.
    void updateMaterialInfo(const MaterialPreset& colorInfo);
    const std::vector<platform::Ref<PickerCell>>& allElements() const { return cells; }

protected:
    struct CellSize {
        double width, height;  // at least
        double across;         // the strip; no icon is larger
    };
    // The strip lies along the bottom of the screen. On phones it stands at the left edge.
    struct Strip {
        lib::Padding padding, paddingOnPhones;
        double gap = 16, gapOnPhones = 16;  // between cells
        CellSize cell{128, 160, 160}, cellOnPhones{200, 128, 200};
        double size = 256;                  // across the strip
        const char* trail = "f_build";  // what the strip is called in the trail of actions
    };
    BasePicker(Options options, const Strip& strip);
    ~BasePicker() override;

    platform::Ref<PickerCell> onCellRender(const PartRecord& row);
    virtual double iconScale() const { return 1; }  // before large icons are made to fit
    platform::Ref<Item> onNewItem(Cell* cell) override;
    void addCell(const PartRecord& row, platform::Group* group);  // behind the others
    // Judges a part that was let go. `before`: its record when it was picked up.
    virtual void drop(parts::Base* part, const platform::Json& before);

    MachineManager& machineMgr;
    platform::Group* sceneView;
    bool isPhone;
    double gap;

private:
    struct Drag;
    Drag* dragOf(const Item* part);
    void addCutCell(const PartRecord& row, platform::Group* group);
    bool isCellLocked(const Cell* cell) const override;
    void onCellSetTransform(PickerCell& cell);  // side by side, on phones one below the other
    bool checkIsMissionItem(const PartRecord& row) const;

    std::vector<MissionItem> missionInfo;
    std::vector<platform::Ref<PickerCell>> cells;
    std::vector<Drag> drags;
    CellSize cellSize;
    std::string trail;
    double startX = 0;  // where the next cell begins
};

}  // namespace app
