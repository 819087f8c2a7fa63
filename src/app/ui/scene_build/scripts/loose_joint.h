#pragma once

#include "app/ui/scene_build/scripts/base.h"
#include "app/ui/scene_build/scripts/pin_search.h"

namespace app::parts {

// A pin: what lies under it turns about it. Base of all connectors that work at one point.
//
// While editing it sticks to the topmost part under it and goes wherever that part goes. When the machine runs, it
// joins the two topmost bodies under its point, or the only one to the world.
class LooseJoint : public Base {
public:
    void initialize(const PartRecord& info, const PartOptions& options) override;

    PinResult checkPin(IPartList& owner) override;
    void onMoved(const MoveEvent& event) override;
    void cleanPinedDict(Base* part) override;
    void disablePinedPoint(Base* part) override;
    bool isPinned() const { return pinnedPart() != nullptr; }

    bool isMarked() const override;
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
    virtual void centredOn(const Base* part);  // snaps to the part's middle when it is near
    virtual void onPined();                    // only its head is seen, and its body still takes touches
    virtual void onNotPined();                 // all of its body is seen
    virtual void onRunningView();              // a white dot
    virtual void onEditingView();              // as before

    // ---- For their create() ----
    platform::Point pointOf(const platform::DisplayObject* object) const;  // in the coordinates of the bodies
    std::vector<platform::DisplayObject*> findHits(platform::Point at) const;
    // Joins the first two hits, or the only one to the world, and fixes the pin's head on top. Without a hit it rests.
    void joinHits(IMachine& machine, const std::vector<platform::DisplayObject*>& hits, platform::Point at);
    void stickTo(IMachine& machine, platform::DisplayObject* body, platform::Point at);
    void rest();

    void paintDot(platform::Color color, const std::optional<platform::Color>& outline);  // only during a run

    platform::DisplayObject* view = nullptr;         // the head, once it is pinned
    platform::DisplayObject* jointAnchor = nullptr;  // where it joins
    platform::Shape* drawnView = nullptr;            // what is seen of the head
    HitCondition rayCastCondition = canBeJoined;     // of the bodies that findHits() takes

    // The part that holds each of its points. A pin has one point, itself.
    std::unordered_map<const platform::DisplayObject*, platform::Weak<Base>> pinDict;

private:
    Base* pinnedPart() const;
    struct Look {
        platform::Fill fill;
        double xScale, yScale;
    };
    std::optional<Look> editingLook;  // during a run
};

// Some parts are fixed until a connector's joint sets them free.
void changeTargetBodyType(platform::DisplayObject* body);

}  // namespace app::parts
