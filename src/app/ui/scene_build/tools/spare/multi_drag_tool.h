#pragma once

#include <vector>

#include "app/ui/scene_build/tools/drag_tool.h"

namespace app {

// Stands for several parts that are moved as one.
class TargetsAgent : public platform::Group {
public:
    explicit TargetsAgent(const std::vector<parts::Base*>& targets);

    void onSelected();
    void onDeselected();
    platform::Point getParentWH() const;
    void move(platform::Point way);  // in its parent, with all of them

protected:
    ~TargetsAgent() override;

private:
    std::vector<platform::Ref<parts::Base>> targets;
};

// Moves the parts of a selection together along the grid.
class MultiDragTool : public DragTool {
public:
    explicit MultiDragTool(MachineManager& mgr);

    struct Selection {
        std::vector<parts::Base*> list;
        platform::Bounds box;  // around them, on the screen
    };
    void setTarget(const Selection& selection);
    void setTarget(parts::Base* part) override;
    void checkGrid() override { onGridMove({}); }
    void show() override;
    void hide() override;

protected:
    bool drag(platform::TouchEvent& event) override;
    bool tap(platform::TapEvent&) override { return false; }

private:
    platform::Point onGridMove(platform::Point way);  // answers how far they went, on the screen

    platform::Ref<TargetsAgent> agent;
    platform::Ref<platform::Rect> range;
    platform::TouchId finger = platform::noTouch;
    platform::Point start, reference;  // where it came down, and from where its way is still to be done
    double startTime = 0;
    bool hasMoved = false;
};

}  // namespace app
