#include "app/lib/spare/stroke_canvas.h"

#include "lib/collections/helper.h"
#include "lib/system/touch_record.h"

namespace app {

using platform::Point;
using platform::TouchEvent;
using platform::TouchPhase;

namespace {

// Halves the curve until each piece is as good as straight, and tells the middles of the pieces.
template <class Tell>
void flatten(Point from, Point control, Point to, Tell tell, int depth = 0) {
    constexpr double tolerance = 1.0 / 400;
    constexpr int deepest = 16;
    if (depth > deepest) return;
    const Point middle = (from + control * 2 + to) * 0.25, way = to - from;
    const double length = lib::pairkit::len(way), away = std::abs(lib::pairkit::det(way, control - to));
    if (length > 0 && away > 0 && away <= tolerance * length) return tell(middle);
    if (away == 0 && lib::pairkit::dot(control - from, to - control) >= 0) return;  // straight on
    flatten(from, (from + control) * 0.5, middle, tell, depth + 1);
    flatten(middle, (control + to) * 0.5, to, tell, depth + 1);
}

template <class Stroke>
std::shared_ptr<Stroke> listen(StrokeCanvas& canvas, std::function<void()> onMove, std::function<void()> onEnd) {
    auto stroke = std::make_shared<Stroke>(canvas, std::move(onMove), std::move(onEnd));
    canvas.group()->listen<TouchEvent>(&canvas, lib::touchRecordMgr().createFunctionListener([stroke](TouchEvent& event) {
        return stroke->touch(event);
    }));
    return stroke;
}

}  // namespace

// ---- What both share ----

StrokeListener::StrokeListener(StrokeCanvas& canvas, Callback onMove, Callback onEnd)
    : canvas(canvas), onMove(std::move(onMove)), onEnd(std::move(onEnd)) {
    // Something else may have taken the finger meanwhile.
    platform::programEvents().listen<platform::FingerGoneEvent>(this, [this](const platform::FingerGoneEvent& gone) {
        if (finger == gone.id) end();
    });
}

StrokeListener::~StrokeListener() {
    platform::programEvents().unlistenAll(this);
    if (finger) letOthersRest(false);
}

bool StrokeListener::touch(const TouchEvent& event) {
    const bool isOver = event.phase == TouchPhase::ended || event.phase == TouchPhase::cancelled;
    if (!isOver && !canvas.canDraw) return false;
    if (finger && *finger != event.id) return true;
    if (!finger && (isOver || canvas.stopReceiveTouchEvent)) return false;
    const Point at{event.x, event.y};
    if (!std::exchange(finger, event.id)) letOthersRest(true);
    if (event.phase == TouchPhase::began) {
        platform::touches().setFocus(canvas.group(), event.id);
        startAt(at);
        dot(at);
        canvas.invalidate();
    } else if (event.phase == TouchPhase::moved) {
        if (!std::exchange(isFocus, true)) {
            platform::touches().setFocus(canvas.group(), event.id);
            firstMove(at);
        }
        if (!lastP) startAt(at);
        draw(at);
    } else {
        platform::touches().setFocus(nullptr, event.id);
        end();
    }
    return true;
}

void StrokeListener::end() {
    finger.reset();
    isFocus = false;
    lastP.reset();
    letOthersRest(false);
    if (const Callback call = onEnd) call();  // it may remove the canvas
}

void StrokeListener::letOthersRest(bool value) {
    if (!canvas.canvasList) return;
    for (StrokeCanvas* each : *canvas.canvasList) each->stopReceiveTouchEvent = value;
    if (canvas.tiedCanvas) canvas.tiedCanvas->stopReceiveTouchEvent = false;
}

// ---- Curves ----

void CurvedStroke::draw(Point to) {
    constexpr double least = 4;
    if (std::abs(to.x - currP.x) <= least && std::abs(to.y - currP.y) <= least) return;
    if (onMove) onMove();
    const Point middle = (to + currP) * 0.5;
    const double length = lib::lengthOf(*lastP, middle);
    const int byLength = static_cast<int>(std::ceil(length * 0.4));
    const int byBrush = static_cast<int>(std::ceil(length / (0.2 * canvas.getBrushSize())));
    maxSteps = byLength > 0 ? std::min(byLength, byBrush) + 1 : 10;
    quadraticBezier(currP, middle);
    currP = to;
}

void CurvedStroke::quadraticBezier(Point control, Point end) {
    const Point from = lastP.value_or(end);
    const double step = 1.0 / maxSteps;
    for (double t = step; t <= 1 + step; t += step)
        dot(from * ((1 - t) * (1 - t)) + control * (2 * (t - t * t)) + end * (t * t));
    lastP = end;
    canvas.invalidate();
}

void CurvedStroke::quadraticBezier1(Point control, Point end) {
    flatten(lastP.value_or(end), control, end, [this](Point at) { dot(at); });
    dot(end);
    lastP = end;
    canvas.invalidate();
}

Point CurvedStroke::interpolation(Point from, Point to) {
    const double length = lib::lengthOf(from, to);
    Point at = from;
    for (int i = 1; i <= length * 0.4; ++i) {
        at = from + (to - from) * (i / length);
        dot(at);
        canvas.invalidate();
    }
    return at;
}

// ---- Straight runs ----

void TrailingStroke::draw(Point to) {
    if (onMove) onMove();
    interpolation(*lastP, to);
}

void TrailingStroke::interpolation(Point from, Point to) {
    const double length = lib::lengthOf(from, to), fewDots = std::ceil(length * 0.4);
    double step = 0.2 * canvas.getBrushSize(), limit = length;
    if (fewDots < std::floor(length / step)) {
        limit = fewDots;
        step = 1;
    }
    Point at = from;
    double counted = 1;
    for (int number = 1; counted <= limit; ++number, counted += step) {
        at = from + (to - from) * (number * step / length);
        dot(at);
    }
    canvas.invalidate();
    lastP = at;
}

std::shared_ptr<CurvedStroke> addCanvasTouchListener(StrokeCanvas& canvas, std::function<void()> onMove,
                                                     std::function<void()> onEnd) {
    return listen<CurvedStroke>(canvas, std::move(onMove), std::move(onEnd));
}

std::shared_ptr<TrailingStroke> addCanvasTouchListener2(StrokeCanvas& canvas, std::function<void()> onMove,
                                                        std::function<void()> onEnd) {
    return listen<TrailingStroke>(canvas, std::move(onMove), std::move(onEnd));
}

}  // namespace app
