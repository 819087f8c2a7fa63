#pragma once

#include <string>
#include <vector>

#include "platform/basics/geometry.h"
#include "platform/basics/object.h"
#include "platform/drawing/fill.h"
#include "platform/program/events.h"

namespace platform {

class Body;
class Group;
class Painter;

struct Mask {
    Ref<Texture> texture;
    Point at;
    double xScale = 1, yScale = 1;
};

// Numeric fields that a transition can move.
enum class Field { x, y, xScale, yScale, rotation, alpha, width, height };

// Something with a place on the screen. x, y is where its anchor stands in its parent's coordinates; the default anchor
// is the middle. Visible, alpha and hit-testable are three separate things: a hidden object takes touches only when it
// is hit-testable, a visible one always.
//
// removeSelf takes the object and all beneath it out of the tree for good. Whoever still holds it has an inert object
// whose methods may be called and do nothing visible.
class DisplayObject : public Object, public EventSource {
public:
    double x() const { return xValue; }
    double y() const { return yValue; }
    double rotation() const { return rotationValue; }
    double xScale() const { return xScaleValue; }
    double yScale() const { return yScaleValue; }
    double alpha() const { return alphaValue; }
    double anchorX() const { return anchorXValue; }
    double anchorY() const { return anchorYValue; }
    bool isVisible() const { return visible; }
    bool isHitTestable() const { return hitTestable; }
    Point position() const { return {xValue, yValue}; }

    void setX(double value) { setPosition(value, yValue); }
    void setY(double value) { setPosition(xValue, value); }
    void setPosition(double x, double y) { place(x, y, rotationValue); }
    void setPosition(Point p) { setPosition(p.x, p.y); }
    void setRotation(double degrees) { place(xValue, yValue, degrees); }
    void setXScale(double value) { setScale(value, yScaleValue); }
    void setYScale(double value) { setScale(xScaleValue, value); }
    void setScale(double xScale, double yScale);
    void setAlpha(double value);
    void setAnchor(double x, double y);
    void setVisible(bool value);
    void setHitTestable(bool value);

    // Relative moves. Classes of the game replace them; the platform's own moves never pass through here.
    virtual void translate(double dx, double dy) { setPosition(xValue + dx, yValue + dy); }
    virtual void rotate(double degrees) { setRotation(rotationValue + degrees); }
    virtual void scale(double xFactor, double yFactor) { setScale(xScaleValue * xFactor, yScaleValue * yFactor); }

    double field(Field which) const;
    void setField(Field which, double value);

    // Size in the object's own coordinates, before its scale. Setting it resizes without touching the scale, or a body
    // already made. Groups and texts can't be resized: for them setSize does nothing.
    double width() const;
    double height() const;
    void setWidth(double value) { setSize(value, height()); }
    void setHeight(double value) { setSize(width(), value); }
    virtual void setSize(double width, double height) {}

    // The box in the object's own coordinates, and in content coordinates with all transforms above it.
    const Bounds& localBounds() const;
    const Bounds& contentBounds() const;
    Bounds boundsInParent() const;  // may be a little larger than need be; asks nothing of what lies above
    double contentWidth() const { return contentBounds().width(); }
    double contentHeight() const { return contentBounds().height(); }

    Point localToContent(Point p) const { return contentMatrix().apply(p); }
    Point contentToLocal(Point p) const { return contentMatrix().inverse().apply(p); }
    const Matrix& contentMatrix() const;  // own coordinates -> content coordinates
    Matrix localMatrix() const;           // own coordinates -> parent's coordinates

    Group* parent() const { return parentGroup; }
    bool isRemoved() const { return removed; }
    // True while a chain of parents leads up to the stage.
    bool isOnStage() const;
    void toFront();
    void toBack();

    // Removes the object and everything beneath it. Each gets one RemovalEvent and onRemove(), the group before its
    // children, the bottom child first. From then on it hears nothing: what it listens to in programEvents() with
    // "this" as its key ends, too, as it does when the object is dropped.
    virtual void removeSelf();

    std::string name;

    // For the layer above: one thing of its own that lives as long as the object (see lib/ui/component.h).
    Ref<Object> attachment;
    // Also for the layer above: the larger thing that this object is a piece of. It must clear this before it goes.
    Object* owner = nullptr;

    // The physics body that this object carries, if it has one (see physics.h).
    Body* body() const { return ownBody; }

    // Objects that keep their size on the screen whatever the zoom of the view above them is (see Group::setViewZoom).
    void setKeepsScreenSize(bool value) { keepsScreenSize = value; }

    // An image whose alpha clips the object and all beneath it. Place and scale are in the object's own coordinates.
    void setMask(Ref<Texture> mask, Point at = {}, double xScale = 1, double yScale = 1);

    // Whether the point, in own coordinates, hits the object itself. The default is its box.
    virtual bool hits(Point local) const { return localBounds().contains(local); }

    virtual void paint(Painter& painter) {}

protected:
    DisplayObject() = default;
    ~DisplayObject() override;

    // Called once during removal, after the listeners, when the parent is still there.
    virtual void onRemove() {}
    // The box in own coordinates. Their origin is the anchor: a rectangle reaches from -width * anchorX.
    virtual Bounds measure() const = 0;
    virtual Bounds measureThrough(const Matrix& matrix) const;  // the same, seen through a matrix
    virtual Bounds measureContent() const;                       // the same, in content coordinates
    // To be called when what measure() answers has changed.
    void boundsChanged();

private:
    friend class Group;
    friend class Physics;
    friend class Body;
    friend class Painter;
    friend class TouchDispatcher;

    void place(double x, double y, double degrees);            // tells the body
    void placeFromBody(double x, double y, double degrees);    // called by the physics step
    void transformChanged();
    void forgetPlace();
    void forgetBoundsAbove();
    void detach();
    bool countsForBounds() const { return visible || hitTestable; }

    double xValue = 0, yValue = 0, rotationValue = 0, xScaleValue = 1, yScaleValue = 1;
    double alphaValue = 1, anchorXValue = 0.5, anchorYValue = 0.5;
    bool visible = true, hitTestable = false, removed = false, keepsScreenSize = false;
    mutable bool placeChanged = true, localBoundsKnown = false, contentBoundsKnown = false;
    mutable Matrix content;  // own coordinates -> content coordinates
    mutable long matrixVersion = 0, versionAbove = 0, matrixCheckedAt = 0, boundsVersion = 0;
    mutable Bounds local, shown;
    Group* parentGroup = nullptr;
    Body* ownBody = nullptr;
    std::shared_ptr<Mask> mask;
};

// Objects drawn one over the other: child 0 lies at the bottom. Its bounds take in the children that are visible or
// hit-testable. Inserting an object moves it here from wherever it was and keeps its local position.
class Group : public DisplayObject {
public:
    Group() = default;

    int numChildren() const { return static_cast<int>(children.size()); }
    DisplayObject* child(int index) const {      // nullptr when there is none
        return index >= 0 && index < numChildren() ? children[index].get() : nullptr;
    }
    int indexOf(const DisplayObject* child) const;  // -1 when it is not here

    void insert(DisplayObject* child);             // on top
    // Directly below the child that stood at this index before; numChildren() = on top. The index counts in the list as
    // it is before the object is taken out of it.
    void insert(int index, DisplayObject* child);

    // Makes a child and puts it on top: group->add<Rect>(100, 40).
    template <class T, class... Arguments>
    Ref<T> add(Arguments&&... arguments) {
        Ref<T> made = make<T>(std::forward<Arguments>(arguments)...);
        insert(made.get());
        return made;
    }
    void removeChildren();

    // Makes this group a view: effects beneath it divide their line widths by this zoom, and children that keep their
    // screen size are scaled by 1 / zoom when they are drawn. 0 = no view of its own.
    void setViewZoom(double zoom) { viewZoomValue = zoom; }
    double viewZoom() const { return viewZoomValue; }

    // While false, nothing beneath takes touches.
    void setTouchEnabled(bool value) { touchEnabled = value; }
    bool isTouchEnabled() const { return touchEnabled; }

    bool hits(Point local) const override { return false; }  // only its children can be hit
    void paint(Painter& painter) override;

protected:
    ~Group() override;
    Bounds measure() const override;
    Bounds measureThrough(const Matrix& matrix) const override;
    Bounds measureContent() const override;

private:
    friend class DisplayObject;
    friend class Painter;
    friend class TouchDispatcher;
    std::vector<Ref<DisplayObject>> children;
    double viewZoomValue = 0;
    bool touchEnabled = true;
};

// A group that shows and touches only what lies within its box. Its origin is the middle of the box.
class Container : public Group {
public:
    Container(double width, double height) : boxWidth(width), boxHeight(height) {}
    void setSize(double width, double height) override;
    void paint(Painter& painter) override;

protected:
    Bounds measure() const override;
    Bounds measureThrough(const Matrix& matrix) const override;
    Bounds measureContent() const override;

private:
    double boxWidth, boxHeight;
};

// The root of everything that is shown. New things that belong to no screen (curtain, popups) go on top of it.
Group* stage();

}  // namespace platform
