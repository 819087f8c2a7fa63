/*
 * Canvases that differ in where their stamps end up. Some draw straight into a texture, which may
 * be handed in or laid on a mesh. TestCanvas can gather a stroke in an overlay: pushTexture()
 * opens it before the stroke, and popTexture() merges it into the picture after it. TracerCanvas
 * keeps its last stamps as live objects in a group and redraws that group as they fade; it paints
 * nothing until setTexture() has given it one.
 */
#include "app/lib/graphics/spare/more_canvases.h"

#include "lib/collections/helper.h"
#include "platform/drawing/texture.h"

namespace app {

using platform::Point;
using platform::Rect;
using platform::Ref;
using platform::TouchPhase;

// ---- RenderTextureCanvas, MeshCanvas, ShapeCanvas ----

RenderTextureCanvas::RenderTextureCanvas(double width, double height, std::optional<BaseBrush> brush,
                                         Ref<platform::Canvas> texture)
    : BaseCanvas(imageOf(texture ? texture : platform::Canvas::create(width, height)), std::move(brush)) {}

void RenderTextureCanvas::onSystemResume() {
    if (texture) texture->redraw();
}

MeshCanvas::MeshCanvas(double width, double height, Ref<platform::Mesh> shown)
    : RenderTextureCanvas({shown, platform::Canvas::create(width, height)}, {}), mesh(std::move(shown)) {
    // Goes through mesh because `shown` has been moved from by now; the base class got a copy of
    // the reference before that.
    mesh->fill().setTexture(texture);
}

void ShapeCanvas::drawShape(const Points& line) {
    if (line.empty()) return;
    // Starts the line at its own first point instead of where an earlier one ended. The check
    // above is needed because front() requires an element.
    lastP = line.front();
    for (Point p : line) addPoint(p.x, p.y);
    drawPoints();
}

// ---- TestCanvas ----

TestCanvas::TestCanvas(double width, double height, std::optional<BaseBrush> brush)
    : BaseCanvas(width, height, std::move(brush)), standInTexture(platform::Canvas::create(width, height)) {
    standInView = add<Rect>(width, height);
    standInView->fill().setTexture(standInTexture);
    standInView->setVisible(false);
}

void TestCanvas::pushTexture() {
    if (!standInTexture || !texture) return;
    standInTexture->discardObjects();
    standInTexture->clear();
    // The picture lets go of its objects, among them the rectangle from popTexture(), which shows
    // the overlay that the next stroke fills. Its clear() is not called, as finished strokes have
    // to stay.
    texture->discardObjects();
    standInView->setVisible(true);
    // The alpha belongs to the overlay as a whole. At 0.5, two opaque stamps on one spot show at
    // 0.5, where stamps faded one by one would reach 0.75.
    standInView->setAlpha(brush.totalAlpha);
    isPushed = true;
}

void TestCanvas::popTexture() {
    // An eraser has worked on the picture directly, so the overlay holds nothing to merge.
    if (brush.isEraserMode() || !texture) return;
    isPushed = false;
    standInView->setVisible(false);
    // A separate rectangle, since standInView has to remain in this group for the next stroke. It
    // has the same texture and alpha, so the stroke looks the same once merged.
    auto stroke = platform::make<Rect>(standInView->width(), standInView->height());
    stroke->fill().setTexture(standInTexture);
    stroke->setAlpha(brush.totalAlpha);
    texture->draw(stroke);
    texture->refresh();
}

void TestCanvas::scale(double xFactor, double yFactor) {
    // The views take over just the mirroring: scale(-2, 3) passes them -1 and 1, while BaseCanvas
    // gets the full factors.
    for (platform::DisplayObject* each : {static_cast<platform::DisplayObject*>(view.get()),
                                          static_cast<platform::DisplayObject*>(standInView.get())})
        each->scale(lib::sign(xFactor), lib::sign(yFactor));
    BaseCanvas::scale(xFactor, yFactor);
}

// Whatever is painted goes to the overlay while there is one, but an eraser works on the picture.
void TestCanvas::paint(platform::DisplayObject* object, double x, double y) {
    Ref<platform::Canvas> picture = texture;
    // The swap lasts for one call, so that outside it `texture` always means the picture.
    if (isPushed && !brush.isEraserMode()) texture = standInTexture;
    BaseCanvas::paint(object, x, y);
    texture = picture;
}

// Refreshes both, because paint() may have drawn into either of them.
void TestCanvas::invalidate() {
    if (texture) texture->refresh();
    if (standInTexture) standInTexture->refresh();
}

bool TestCanvas::touch(platform::TouchEvent& event) {
    if (!drawable) return false;
    const Point at{event.x, event.y};
    // Read before BaseCanvas::touch() and the assignment below can change isFocused.
    const bool isFirst = !isFocused;
    if (event.phase == TouchPhase::cancelled) noTracking = false;  // it leaves no stamp
    // A move that arrives without a beginning counts as one. DrawBegan goes out before
    // BaseCanvas::touch() handles the event, so a listener can still call pushTexture(); DrawMoved
    // and DrawReleased follow after it.
    if (event.phase == TouchPhase::began || (event.phase == TouchPhase::moved && isFirst)) {
        DrawBegan began;
        dispatchToAll(began);
        // Makes the first difference 0; from 10 to 14 the next one is then 4.
        before = at;
    }
    event.dx = at.x - before.x;
    event.dy = at.y - before.y;
    before = at;
    BaseCanvas::touch(event);
    if (event.phase == TouchPhase::began) isFocused = true;
    if (event.phase == TouchPhase::moved) {
        DrawMoved moved{event.dx, event.dy};
        dispatchToAll(moved);
    } else if (event.phase != TouchPhase::began) {
        DrawReleased released;
        dispatchToAll(released);
    }
    return true;
}

void TestCanvas::clear() {
    BaseCanvas::clear();
    if (standInTexture) standInTexture->clear();
}

void TestCanvas::onSystemResume() {
    if (texture) texture->redraw();
}

// ---- TracerCanvas ----

BaseCanvas::Surface TracerCanvas::sharedRect(double width, double height) {
    // Held weakly, so that the rectangle lives no longer than its users. While it is on the stage,
    // later canvases share it and their width and height have no effect; once it has left, a new
    // one is made.
    static platform::Weak<Rect> shared;
    Ref<Rect> view = shared.get();
    if (!view || !view->isOnStage()) {
        view = platform::make<Rect>(width, height);
        view->setFillColor({0, 0, 0, 0});
        shared = view;
    }
    return {view, nullptr};
}

TracerCanvas::TracerCanvas(double width, double height, std::optional<BaseBrush> brush)
    : BaseCanvas(sharedRect(width, height), std::move(brush)) {}

void TracerCanvas::setTexture(Ref<platform::Canvas> canvas, Ref<platform::Group> group) {
    texture = std::move(canvas);
    tracerGroup = std::move(group);
    // Empties the list but takes nothing out of the former group, which keeps the stamps it has.
    objects.clear();
    view->fill().setTexture(texture);
    invalidate();
}

// The texture holds the group, and shows what is in it now.
void TracerCanvas::showTrail() {
    if (!texture || !tracerGroup) return;
    // A group without a parent is not in the texture yet. Once it is, redraw() alone shows its
    // changes.
    if (tracerGroup->numChildren() > 0 && !tracerGroup->parent()) texture->draw(tracerGroup);
    texture->redraw();
}

void TracerCanvas::paint(platform::DisplayObject* object, double x, double y) {
    constexpr std::size_t most = 10;
    constexpr double alphaOfStep = 0.02;
    if (!tracerGroup) return;
    object->translate(x, y);
    objects.push_back(object);
    tracerGroup->insert(object);
    // The oldest comes first and is the faintest. With eleven stamps they run from 0.02 to 0.22;
    // then the first is dropped, and the next call numbers the rest from 0.02 again.
    for (std::size_t i = 0; i < objects.size(); ++i) objects[i]->setAlpha(alphaOfStep * static_cast<double>(i + 1));
    if (objects.size() > most) {
        objects.front()->removeSelf();
        objects.pop_front();
    }
    showTrail();
}

void TracerCanvas::drawPoints() {
    // Dual brushes take the place of the main one, each with its own points and its own lastP.
    std::vector<BaseBrush*> brushes{&brush};
    if (!brush.dual.empty()) {
        brushes.clear();
        for (BaseBrush& each : brush.dual) brushes.push_back(&each);
    }
    bool hasDrawn = false;
    for (BaseBrush* each : brushes) {
        Points& way = brush.dual.empty() ? points : each->points;
        Points samples;
        if (!calculateSmoothLinePointsDirectly(way, *each, samples, brush.dual.empty() ? lastP : each->lastP)) continue;
        // The last two points stay behind, for the next piece to go on from. They are kept even if
        // the samples turn out too few to draw.
        way.erase(way.begin(), way.end() - 2);
        if (samples.size() < 2) continue;
        drawMeshPointsDirectly(samples, *each);
        noTracking = false;
        hasDrawn = true;
    }
    // A call that has drawn leaves the trail to paint(), which limits its length. One that has not
    // takes away the oldest stamp, so ten such calls in a row clear a trail of ten.
    if (hasDrawn || objects.empty()) return;
    objects.front()->removeSelf();  // a finger that rests shortens its trail
    objects.pop_front();
    showTrail();
}

void TracerCanvas::addPoint(double x, double y) {
    constexpr double step = 4;
    if (!points.empty() && lib::lengthOf(points.back(), {x, y}) <= step) return;
    if (brush.dual.empty()) points.push_back({x, y});
    for (BaseBrush& each : brush.dual) each.points.push_back({x, y});
}

void TracerCanvas::invalidate() {
    if (texture) texture->refresh();
}

void TracerCanvas::drawPointsEnd() {
    forgetStroke();
    // Each dual brush keeps its own way, which must be emptied too, or the next stroke would be
    // joined to this one.
    for (BaseBrush& each : brush.dual) {
        each.points.clear();
        each.lastP.reset();
    }
    if (!brush.sizeChangeBySpeed) return;
    // Undoes the scales that depend on speed, so that the next stroke does not start with the size
    // and spacing this one ended with.
    brush.setSizeScale(1);
    brush.setSpacingScale(1);
}

void TracerCanvas::onSystemResume() {
    if (texture) texture->redraw();
}

}  // namespace app
