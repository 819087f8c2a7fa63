/*
 * Draws a finger's way as discs into a canvas texture that a single rectangle shows. touch() turns
 * the way into curves, quadraticBezier() samples them and draw() adds one disc for each sample.
 * draw() does not refresh the texture, so that a whole curve needs just one refresh; whoever calls
 * it directly has to call invalidate() afterwards.
 */
#include "app/lib/graphics/spare/canvas.h"

#include "lib/collections/helper.h"
#include "platform/drawing/texture.h"

namespace app {

using platform::Point;
using platform::TouchEvent;
using platform::TouchPhase;

Canvas::Canvas(double width, double height, std::optional<Brush> given)
    : brush(given.value_or(Brush())), texture(platform::Canvas::create(width, height)) {
    view = add<platform::Rect>(width, height);
    view->fill().setTexture(texture);
    if (given) setBrush(brush);
}

void Canvas::setBrush(const Brush& value) {
    brush = value;
    listen<TouchEvent>(this, [this](TouchEvent& event) { return touch(event); });
}

void Canvas::paint(platform::DisplayObject* object, double x, double y) {
    object->setPosition(view->contentToLocal({x, y}));
    if (texture) texture->draw(object);
    invalidate();
}

void Canvas::draw(double x, double y) {
    auto layer = platform::make<platform::Group>();
    const Point at = view->contentToLocal({x, y});
    platform::Ref<platform::Rect> disc = brush.createDisplayObject(layer, at.x, at.y);
    if (texture) texture->draw(disc);
    // The hook gets content coordinates, not the view's own ones used for the disc.
    onDraw(x, y);
}

void Canvas::invalidate() {
    if (texture) texture->refresh();
}

void Canvas::clear() {
    if (!texture) return;
    texture->discardObjects();
    texture->clear();
}

bool Canvas::touch(TouchEvent& event) {
    if (!drawable) return false;
    const Point at{event.x, event.y};
    if (event.phase == TouchPhase::ended || event.phase == TouchPhase::cancelled) {
        onDrawRelease(at.x, at.y);
        DrawReleased released;
        dispatchToAll(released);
        platform::touches().setFocus(nullptr, event.id);
        isFocused = isStroke = false;
        return true;
    }
    const bool isBegun = event.phase == TouchPhase::began;
    // A stroke may enter with a move. Starting all three points here keeps it from being joined to
    // the end of the last stroke.
    if (isBegun || !isStroke) currP = lastP = before = at;
    isStroke = true;
    if (isBegun) {
        draw(at.x, at.y);
        invalidate();
    }
    if (isBegun || !isFocused) {  // it may have begun elsewhere
        platform::touches().setFocus(this, event.id);
        isFocused = true;
        DrawBegan began;
        dispatchToAll(began);
    }
    if (isBegun) return true;
    // Measured from the last event, so listeners also hear of moves too small to draw.
    event.dx = at.x - before.x;
    event.dy = at.y - before.y;
    before = at;
    constexpr double stillness = 3;
    // currP stays put until this is passed, so slow steps add up: two moves of 2 units to one side
    // count as 4 and draw.
    if (std::abs(at.x - currP.x) > stillness || std::abs(at.y - currP.y) > stillness) {
        // Curves end halfway between kept points and take those points as controls. Two neighbours
        // thus meet along the same straight line, without a corner.
        const Point middle = (currP + at) * 0.5;
        const double length = lib::lengthOf(lastP, middle);
        const double most = std::ceil(0.4 * length), needed = std::ceil(length / (brush.size * 0.2));
        // The smaller number of steps wins: length 10 and size 20 give most = 4 and needed = 3, so
        // maxSteps is 4. A curve of no length gets 10.
        maxSteps = most > 0 ? static_cast<int>(std::min(most, needed)) + 1 : 10;
        quadraticBezier(currP, middle);
        currP = at;
    }
    DrawMoved moved{event.dx, event.dy};
    dispatchToAll(moved);
    return true;
}

void Canvas::quadraticBezier(Point control, Point end) {
    for (int i = 1; i <= maxSteps + 1; ++i) {
        const double t = static_cast<double>(i) / maxSteps, rest = 1 - t;
        const Point p = lastP * (rest * rest) + control * (2 * t * rest) + end * (t * t);
        draw(p.x, p.y);
    }
    lastP = end;
    invalidate();
}

}  // namespace app
