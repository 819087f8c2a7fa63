#pragma once

#include <limits>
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

// The strip from which parts are dragged onto the bench. It makes them; what becomes of them then is PartDrag's matter.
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

    bool drag(Item* part, platform::TouchEvent& event) override;  // hands the part over to the bench's PartDrag

    // Dresses the cells in a material of the colour panel.
    void updateMaterialInfo(const MaterialPreset& colorInfo);
    const std::vector<platform::Ref<PickerCell>>& allElements() const { return cells; }

protected:
    static constexpr double besidePanel = 168;  // free at the end of a strip: the panel of materials lies there
    struct CellSize {
        double width, height;  // at least
        double across;         // the strip; no icon is larger
        double along = std::numeric_limits<double>::infinity();  // the same
    };
    // The strip lies along the bottom of the screen. On phones it stands at the left edge, unless it always lies.
    struct Strip {
        lib::Padding padding, paddingOnPhones;
        double gap = 16, gapOnPhones = 16;  // between cells
        CellSize cell{128, 160, 160}, cellOnPhones{200, 128, 200, 320};
        double size = 256;                  // across the strip
        bool alwaysLies = false;
    };
    BasePicker(Options options, const Strip& strip);
    ~BasePicker() override;

    platform::Ref<PickerCell> onCellRender(const PartRecord& row);
    virtual double iconScale() const { return 1; }  // before large icons are made to fit
    platform::Ref<Item> onNewItem(Cell* cell) override;
    void addCell(const PartRecord& row, platform::Group* group);  // behind the others

    MachineManager& machineMgr;
    platform::Group* sceneView;
    const bool isPhone;  // the strip stands
    double gap;

private:
    static bool stands(const Strip& strip);
    static Params listParams(const Strip& strip);
    void addCutCell(const PartRecord& row, platform::Group* group);
    bool isCellLocked(const Cell* cell) const override;
    void onCellSetTransform(PickerCell& cell);  // side by side, on phones one below the other
    bool checkIsMissionItem(const PartRecord& row) const;

    std::vector<MissionItem> missionInfo;
    std::vector<platform::Ref<PickerCell>> cells;
    CellSize cellSize;
    double startX = 0;  // where the next cell begins
};

}  // namespace app
