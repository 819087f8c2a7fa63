#pragma once

#include "app/ui/scene_build/machine/machine_manager.h"

namespace app {

// The machine of a course, whose pieces lie where they belong: nothing can be edited.
class CourseMachineManager : public MachineManager {
public:
    using MachineManager::MachineManager;
    void updateOrder() override { numberParts(); }  // parts keep the order of the course
    void showButtons() override {}
    void hideButtons() override {}

protected:
    bool isTappable(const parts::Base* part) const override;
    void createTools() override {}
    void onCreateButtonTool() override {}
};

// The machine of a course that is built freely: only the player's pieces can be edited.
class CourseMachineManager2 : public MachineManager {
public:
    using MachineManager::MachineManager;

protected:
    bool isTappable(const parts::Base* part) const override;
    void onCreateButtonTool() override;
};

}  // namespace app
