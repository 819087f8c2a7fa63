#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "app/lib/skel_helper/skel_animation.h"
#include "app/lib/spare/counter.h"
#include "lib/ui/component/scrollable.h"

// Ready-made ways in which things of a screen answer fingers, on top of the components of lib/ui.
namespace app::touch_handler {

using platform::DisplayObject;

// Scrolls a view within its parent.
void addTableViewTouchListener(DisplayObject* view, lib::Axis direction, std::function<void()> onMove = {});

// ---- A plain drag ----

struct DragEvents {
    using Handler = std::function<void(platform::TouchEvent&)>;
    Handler onPress, onMoved, onRelease;
    bool lock = false;  // touches go to what lies beneath
};
// What is changed in the events holds from then on. nullptr for no object.
std::shared_ptr<DragEvents> addDragEvent(DisplayObject* object);
void removeDragEvent(DisplayObject* object);

// ---- A puzzle ----

// Where its pieces belong. The outlines are seen while one is dragged.
struct OutlineSet {
    struct Edge {
        platform::Ref<DisplayObject> view;  // goes when its piece is there
        platform::Bounds tiedBounds;        // content units
    };
    platform::Ref<platform::Group> view;
    std::map<std::string, Edge> edgeByName;
    int count = 0;  // pieces still to place
    std::vector<platform::Ref<DisplayObject>> held;
};
// A piece is known by its name. Let go on its outline it snaps into place for good; elsewhere it drops to the lower edge of
// the screen.
void moveTouch(DisplayObject* piece, std::shared_ptr<OutlineSet> outlines, std::function<void()> onAllPlaced = {});

// ---- Critters that look for their like ----

class Critter : public platform::Group {
public:
    explicit Critter(int nameId) : nameId(nameId) {}
    const int nameId;  // its kind
    platform::Ref<SkelAnimation> skelMsg;
    platform::Bounds clampBoundary;  // it must stay in there, content units

    // For whoever lets them walk about.
    platform::Point speed;
    bool loseTheFreedom = false;  // somebody holds it
    int checkBoundaryTime = -1, suspectTimer = -1, scaredTimer = 0, scaredTimerDelay = 0;
    CircularCounter counter{1};
    bool isDead = false;
};
struct CritterScreen {
    platform::Ref<platform::Group> group, garbageGroup;  // those that are there, and those that have found each other
    platform::Ref<platform::Text> counterText;
    int pairs = 0;
    std::function<void(SkelAnimation&)> removeDancer;  // it moves no more
};
// It can be picked up. Dropped on another of its kind, both vanish and the counter pops.
void addBugTouch(Critter* critter, std::shared_ptr<CritterScreen> screen);

}  // namespace app::touch_handler
