#pragma once

#include "app/ui/scene_build/scripts/base.h"

namespace app::parts {

// Marks where a course may be built. Its author places it like a part; in the course it darkens everything around.
class Boundary : public Base {
public:
    void initialize(const PartRecord& info, const PartOptions& options) override;
    platform::Point getWH() const override { return region; }

    bool canMarked() const override { return false; }
    void markByHand(bool value) override {}
    void onCourseMode() override;
    void onSavedView() override { setVisible(false); }
    void onAfterSavedView() override { setVisible(true); }
    void onLauncherMode();  // part of a launcher: never seen

    void start(IMachine& machine) override;

protected:
    void calcViewWH() override;

private:
    platform::Point region;  // size of what stays clear, before the part's scale
};

}  // namespace app::parts
