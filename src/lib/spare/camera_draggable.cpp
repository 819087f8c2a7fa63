/*
 * Makes a view draggable by giving the camera a handle to follow. The handle stands in the
 * object's parent with the same size and anchor, and its translate() is reversed. After each move
 * of the finger it is put back within the bounds, and the camera's onRemoveSelf takes it away.
 */
#include "lib/spare/camera_draggable.h"

#include <limits>

#include "lib/collections/helper.h"
#include "lib/graphics/mod_color.h"
#include "lib/spare/mtouch_dragger.h"
#include "platform/display/shapes.h"

namespace lib::camera_draggable {
namespace {

// It moves against the finger, so that what is seen moves with it.
class Handle : public platform::Rect {
public:
    Handle(double width, double height, const Bounds& bounds) : Rect(width, height), bounds(bounds) {
        dragger.addObject(this);
        dragger.onDrag.add([this](platform::TouchEvent& event) {
            if (event.phase == platform::TouchPhase::moved) keepInside();
        });
    }
    void translate(double dx, double dy) override { Rect::translate(-dx, -dy); }

protected:
    void onRemove() override { dragger.removeObject(this); }

private:
    void keepInside() {
        constexpr double endless = std::numeric_limits<double>::infinity();
        // A side without a bound counts as infinite. With left 0 and right 100, an x of 120
        // becomes 100.
        setPosition(clamp(x(), bounds.left.value_or(-endless), bounds.right.value_or(endless)),
                    clamp(y(), bounds.up.value_or(-endless), bounds.down.value_or(endless)));
    }
    Bounds bounds;
    MTouchDragger dragger;
};

}  // namespace

void draggable(Camera& camera, platform::DisplayObject* object, const Bounds& bounds, platform::Point position) {
    // The handle needs a parent to stand in; without one the camera keeps its focus.
    if (!object->parent()) return;
    auto handle = object->parent()->add<Handle>(object->width(), object->height(), bounds);
    handle->setAnchor(object->anchorX(), object->anchorY());
    handle->setFillColor(HC("#ff00ff01"));  // what can't be seen at all takes no touches
    handle->setPosition(position);
    camera.setFocus(handle);
    // A weak reference, as the handle may be gone before the camera is.
    camera.onRemoveSelf.add([handle = platform::Weak<Handle>(handle)] {
        if (handle) handle->removeSelf();
    });
}

}  // namespace lib::camera_draggable
