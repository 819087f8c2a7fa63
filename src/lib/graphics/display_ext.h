#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/basics/color.h"
#include "platform/display/display.h"
#include "platform/display/shapes.h"
#include "platform/display/transition.h"

// Helpers around the display tree. "World" means as seen on the screen, in content units.
namespace lib {
using platform::DisplayObject;
using platform::Group;
using platform::Point;
using platform::Ref;
using platform::Shape;

class TimerManager;
class TransitionManager;

// ---- The tree ----

Ref<Group> newSubGroup(Group* parent);  // on top of the parent's children
void removeAllChildren(Group* group);   // the last one first; nullptr is ignored
void cleanGroup(DisplayObject* object);  // removes it with everything beneath; nullptr is ignored
int groupIndexOf(const Group* group, const DisplayObject* child, int start = 1);  // from 1; 0 = not there
std::vector<Ref<DisplayObject>> groupToArray(Group* group);  // stays whole while the group changes
void removeAllEvent(DisplayObject* object);       // here and beneath; the removal event stays
void cancelAllTouchEvent(DisplayObject* object);  // "cancelled" to all beneath first, then to the object

// ---- World transform ----

struct Scale {
    double x = 1, y = 1;
};
Point getWorldPosition(const DisplayObject* object);   // the middle of its bounds
Point getWorldOrigin(const DisplayObject* object);     // its own 0, 0
double getWorldRotation(const DisplayObject* object);  // sum of all rotations up to the stage
Point getOffsetFromParent(const DisplayObject* object);  // sum of all positions up to the stage, whatever the scales
Scale getWorldScale(const DisplayObject* object);      // product of all scales up to the stage, with signs
Scale absGetWorldScale(const DisplayObject* object);
Scale worldScaleToLocalScale(const DisplayObject* object, Scale world);
double worldRotationToLocalRotation(const DisplayObject* object, double world);
// How the other is scaled and turned as seen from here, and (delta) how its parent is.
Scale getLocalScale(const DisplayObject* object, const DisplayObject* other);
Scale getLocalScaleDelta(const DisplayObject* object, const DisplayObject* other);
double getLocalRotation(const DisplayObject* object, const DisplayObject* other);
double getLocalRotationDelta(const DisplayObject* object, const DisplayObject* other);

// Moves the object on top of the new parent. Its place, scale and rotation on the screen stay.
void changeParent(DisplayObject* object, Group* newParent);

// Within half its width on the screen from its position.
bool checkPointInCircle(Point p, const DisplayObject* object);

// ---- Groups and their middle ----

Point midPoint2(Group* group);              // the mean of its children's positions
void centerOnSceen(DisplayObject* object);  // moves it by the way to the middle of the content area

void centeringDisplayGroup(Group* group);                      // children move, the group stays
void resetGroupCenter(Group* group);                           // both move, nothing moves on the screen
void centeringTranslateTo(Group* group, double x, double y);   // then its middle goes to x, y of the parent
void centeringTranslateBy(Group* group, double dx, double dy);

// Scales about a point of the object's bounds (0, 0 = upper left, 1, 1 = lower right) that keeps its place.
void anchorScale(DisplayObject* object, Point anchor, double factor, DisplayObject* mover = nullptr);

// ---- Fitting ----

enum class Zoom { zoomEven, letterBox, zoomStretch, clamp, clampToWidth, clampToHeight, zoomToWidth, zoomToHeight };
struct ScaleValue : Scale {
    bool isNeeded = true;  // false where "clamp" leaves the object as it is
};
ScaleValue getObjectScaleValue(const DisplayObject* object, double width, double height, Zoom mode = Zoom::letterBox);
void zoomObject(DisplayObject* object, double width, double height, Zoom mode = Zoom::letterBox);

// The picture in the middle of the screen, scaled to the visible area; it keeps its proportions.
Ref<platform::Rect> addFullScreenBackground(Group* parent, const std::string& path, Zoom mode = Zoom::zoomEven);
Ref<platform::Rect> addFullScreenColorBackground(Group* parent, platform::Color color);

// ---- Coming into sight ----

// Makes one after the other, 100 ms apart, and lets each appear. The first missing one ends it.
using Makers = std::vector<std::function<Ref<DisplayObject>()>>;
void delayLoad(TimerManager& timerMgr, TransitionManager& transMgr, Makers makers, std::size_t from = 0);

// ---- Sliding panels ----

// The two take turns on an object: the first call may be either, a second one in the same direction does nothing and
// answers false (nor is onComplete called). Without a time the slide takes 300 ms.
struct Slide {
    std::vector<platform::FieldTarget> targets;
    TransitionManager* transMgr = nullptr;
    platform::TransitionOptions options = {300};
};
bool objectTransIn(DisplayObject* object, Slide slide);
bool objectTransOut(DisplayObject* object, Slide slide);

// ---- Taps and failures ----

void addTapBlocker(DisplayObject* object);  // taps end here; a group gets an unseen cover of its size
void removeTapBlocker(DisplayObject* object);
// Nothing that begins on this sheet reaches what lies beneath. A finger that comes from elsewhere passes over it.
void addSheetBlocker(DisplayObject* sheet);

// Runs what makes display objects. When it throws, what it left on the stage is removed again, and the answer is false.
bool trycallDisplayFunction(const std::function<void()>& call, std::string* message = nullptr);

}  // namespace lib
