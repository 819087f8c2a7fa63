/*
 * Puts coloured marks on the stage and takes them away after a time. Each function makes its shape
 * there, in content coordinates, and hands it to showFor(), which places it and starts the timer
 * for its removal. debugDraw() sets timers that each make one dot through pointDisplay().
 */
#include "lib/graphics/debug_display.h"

#include "lib/screen.h"
#include "platform/program/timer.h"

namespace lib {
using platform::Ref;

namespace {

constexpr platform::Color red{1, 0, 0, 1}, faintRed{1, 0, 0, 0.5};

template <class Mark>
Ref<Mark> showFor(double ms, Ref<Mark> mark, platform::Point at) {
    mark->setPosition(at.x, at.y);
    // The timer's function holds a reference, so the mark exists until then even if the caller
    // drops the one returned.
    platform::startTimer(ms, [mark] { mark->removeSelf(); });
    return mark;
}

}  // namespace

Ref<platform::Rect> rangeDisplay(const platform::Bounds& box, double ms) {
    auto frame = platform::stage()->add<platform::Rect>(box.width(), box.height());
    frame->setFillColor({0, 0, 0, 0});
    frame->strokeColor = red;
    frame->strokeWidth = ppi(10);
    return showFor(ms, frame, box.centre());
}

Ref<platform::Circle> pointDisplay(platform::Point at, double ms) {
    auto dot = platform::stage()->add<platform::Circle>(5);
    dot->setFillColor(faintRed);
    return showFor(ms, dot, at);
}

Ref<platform::Line> lineDisplay(platform::Point from, platform::Point to) {
    auto line = platform::stage()->add<platform::Line>(std::vector<platform::Point>{from, to}, 8);
    line->strokeColor = {0, 1, 0, 0.2f};
    // The points are already places on the stage, so the line itself is not moved.
    return showFor(1000, line, {});
}

void valueDisplay(const std::string& text, platform::Point at, double ms) {
    auto value = platform::stage()->add<platform::Text>(text, platform::TextOptions{.size = 50});
    value->setFillColor(faintRed);
    showFor(ms, value, at);
}

void debugDraw(const Poly& poly, platform::Color color, double msBetween) {
    double after = 0;
    // With 50 ms the corners appear after 50, 100 and 150 ms, and so on. Each place is worked out
    // now, so the outline may move or go before its dot appears.
    for (const Point corner : poly.getPolygonVertices())
        platform::startTimer(after += msBetween,
                             [at = poly.toContent(corner), color] { pointDisplay(at)->setFillColor(color); });
}

void debugDrawMesh(const Poly& poly, double ms) {
    auto mesh = poly.convertToMesh();
    for (auto& vertex : mesh->editVertices()) {
        // The mesh is put on the stage and not beside the outline, so its vertices must be turned
        // into content coordinates first.
        const Point at = poly.toContent({vertex.x, vertex.y});
        vertex.x = static_cast<float>(at.x);
        vertex.y = static_cast<float>(at.y);
    }
    mesh->setFillColor({1, 0, 0, 0.3f});
    platform::stage()->insert(mesh);
    showFor(ms, mesh, {});
}

}  // namespace lib
