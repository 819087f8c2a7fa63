#pragma once

#include "app/ui/scene_build/scripts/connector.h"
#include "app/ui/scene_build/scripts/pins/running_dot.h"

namespace app::parts {

// A pin: what lies under it turns about it. When the machine runs, it joins the two topmost bodies under its point, or
// the only one to the world.
//
// Connectors with more ends derive from it when their first end looks like a pin: they call readSprites() in place of
// its initialize(), and name their ends.
class LooseJoint : public Connector {
public:
    void initialize(const PartRecord& info, const PartOptions& options) override;

    platform::Point getWH() const override;
    void onSelected() override;
    void onDeselected() override;
    void onCourseMode() override;
    void onSavedView() override;  // pins are small in it
    void onAfterSavedView() override;
    void changeTheme(const Theme& theme) override;

    void start(IMachine& machine) override;
    void create(IMachine& machine) override;
    void stop(bool noDetector = false) override;

protected:
    // ---- What connectors replace ----
    virtual platform::Ref<platform::Joint> createJoint(platform::DisplayObject* a, platform::DisplayObject* b,
                                                       platform::Point at);
    virtual void onPined();                    // only its head is seen, and its body still takes touches
    virtual void onNotPined();                 // all of its body is seen
    virtual void onRunningView();              // a white dot
    virtual void onEditingView();              // as before

    void onPinsChecked() override { isPinned() ? onPined() : onNotPined(); }
    void readSprites();  // the pieces below

    // ---- For their create() ----
    platform::Point pointOf(const platform::DisplayObject* object) const;  // in the coordinates of the bodies
    // Joins the first two hits, or the only one to the world, and fixes the pin's head on top. Without a hit it rests.
    void joinHits(IMachine& machine, const std::vector<platform::DisplayObject*>& hits, platform::Point at);
    using Connector::stickTo;
    void stickTo(IMachine& machine, platform::DisplayObject* body, platform::Point at) {
        stickTo(machine, body, view, at);
    }
    void rest();

    RunningDot dot;

    platform::DisplayObject* view = nullptr;         // the head, once it is pinned
    platform::DisplayObject* jointAnchor = nullptr;  // where it joins
    platform::Shape* drawnView = nullptr;            // what is seen of the head
    platform::Point placeOfDrawn;                    // in the head, while the machine is built
};

}  // namespace app::parts
