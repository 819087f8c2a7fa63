#pragma once

#include <functional>
#include <optional>
#include <string>
#include <unordered_map>

#include "lib/graphics/pose.h"
#include "lib/system/transition_manager.h"
#include "platform/display/shapes.h"
#include "platform/input/touch.h"

namespace app {

class Scale;

// The world of a bench as it is seen: a group that is panned and zoomed over squared paper, with a ruler.
//
// Two fingers move and zoom it once one of them has really moved; a mouse zooms with its wheel and moves the world with
// its second button. The world always covers the screen.
class WorldView {
public:
    // The layers lie on `parent`, from the back: ruler, grid, world. The lowest part of the screen may lie beyond the
    // world, since a bar covers it.
    WorldView(platform::Group* parent, double bottomBarHeight);
    // Only the world: no paper, no ruler, no hands.
    explicit WorldView(platform::Group* parent);
    ~WorldView();
    WorldView(const WorldView&) = delete;
    WorldView& operator=(const WorldView&) = delete;

    platform::Ref<Scale> scaleObj;           // none on a bare world
    platform::Ref<platform::Rect> gridView;  // takes fingers also while it is hidden; none on a bare world
    platform::Ref<platform::Group> workGroup;
    platform::Ref<platform::Rect> gridCoordinate;  // unseen, at the world's origin
    platform::Ref<platform::Rect> workGroupRange;  // unseen: how far the world reaches
    platform::Ref<platform::Group> bkgGroup, playerGroup;

    std::function<bool()> isCovered;  // by something that takes the fingers: then the mouse means that, too
    std::function<bool(const platform::MouseEvent&)> onWheel;  // true when it turned something beside the world
    std::function<void()> onTouch;   // a finger came down beside the machine
    std::function<void()> onPanned;  // by hand; also with every zoom by hand
    std::function<void()> onZoomed;  // by hand, or on the way to another view

    void setGridColors(const std::string& grid, const std::string& axis);  // "" = as it is

    void enablePinchZoom();
    void disablePinchZoom();

    lib::Pose view() const { return lib::Pose::of(*workGroup); }
    void resetWorkGroup(const lib::Pose& view);
    void translateWorkGroup(double dx, double dy);
    void zoomAbout(double factor, platform::Point content);  // what is seen at the point stays there
    void restrictToRange();
    // A way of the world, without an axis along which all of it would leave this piece of the screen. `toEdge`: there it
    // goes until its edge has arrived.
    platform::Point clampTranslate(platform::Point way, const platform::Bounds& seen, bool toEdge = false) const;
    // Moves the world until this piece of the screen reaches into the middle of the window.
    void keepInSight(const platform::Bounds& piece, const platform::Bounds& window);
    // Goes there in 150 ms, unless it is there already.
    void transitionWorkGroupBeforeUndoRedo(const lib::Pose& view);
    void moveTo(const lib::Pose& view, platform::TransitionOptions options);  // in place of any other way
    void stopMoving();                                                        // where it is

    // The view that brings this piece of the screen into the middle, or another place, within a box of that size. Its
    // scale stays below `mostScale`.
    lib::Pose getAdjustWorkGroupTransformInPlayMode(const platform::Bounds& seen, platform::Point size, double mostScale,
                                                    std::optional<platform::Point> place = {}) const;

    // ---- Preview mode: the world is seen through a live picture of itself, which may be tinted ----

    void switchToPreviewMode();
    void switchToNormalMode();
    void setPreivewTintShader(bool on);
    // What to add to places and bounds in the world to know where they are seen.
    platform::Point getWorkGroupPinchOffset() const;

private:
    struct Finger {
        platform::Point began;
        bool isStarted = false;
    };
    void createScaleObject(platform::Group* parent);
    void createWorld(platform::Group* parent);
    void addPinchZoom();
    platform::Bounds rangeBounds() const;  // on the screen
    void updateGrid();
    void zoomByHand(double factor, platform::Point content);
    void panByHand(double dx, double dy);
    void restrictScaleToRange();
    void mouse(const platform::MouseEvent& event);
    bool hasStarted(const platform::TouchEvent& event) const;

    double bottomBarHeight = 0;
    std::unordered_map<platform::TouchId, Finger> fingers;
    std::optional<platform::Point> mousePrevPoint;  // while the second button is held
    platform::Ref<platform::Snapshot> snapshot;    // only in preview mode
    lib::TransitionManager transMgr;
};

}  // namespace app
