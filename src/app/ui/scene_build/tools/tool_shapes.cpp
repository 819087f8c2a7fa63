#include "app/ui/scene_build/tools/tool_shapes.h"

#include "app/lib/image.h"
#include "app/ui/scene_build/records/editor_settings.h"
#include "lib/assets.h"

namespace app::tool_shapes {

using platform::Color;
using platform::Point;
using platform::Rect;
using platform::Ref;

namespace {

constexpr double iconSize = 32;

void paint(Rect* icon, const char* fill, const char* outline) {
    Color inside = Color::fromHex(fill), edge = Color::fromHex(outline);
    platform::Effect* effect = icon->fill().effect();
    effect->set("fillColor", {inside.r, inside.g, inside.b, inside.a});
    effect->set("outlineColor", {edge.r, edge.g, edge.b, edge.a});
}

// The icons are see-through: paper beneath them lets them stand off the mat and off any part.
void addPaper(platform::Group* parent, const char* picture, Point middle) {
    Ref<Rect> paper = image::newImageRect(lib::image(picture));
    paper->setPosition(middle);
    parent->insert(paper);
}

}  // namespace

Ref<Rect> add(platform::Group* parent, const char* effect, const char* color, Point middle, double width,
              double height) {
    Ref<Rect> shape = parent->add<Rect>(width, height);
    shape->fill().setEffect(effect);
    shape->setFillColor(Color::fromHex(color));
    resize(shape, middle, width, height);
    return shape;
}

void resize(Rect* shape, Point middle, double width, double height) {
    shape->setPosition(middle);
    shape->setSize(width, height);
    if (platform::Effect* effect = shape->fill().effect()) image::setShapeSize(*effect, {width, height}, {1, 1});
}

void addHandle(platform::Group* parent, Point middle) {
    addPaper(parent, "/scene/work_bench/tools/handle.png", middle);
    Ref<Rect> icon = add(parent, "rect_fill_stroke", "#ffffff", middle, iconSize, iconSize);
    paint(icon, config::toolResizeRectColor, config::toolResizeRectStrokeColor);
}

void addKnob(platform::Group* parent, double x) {
    addPaper(parent, "/scene/work_bench/tools/knob.png", {x, 0});
    Ref<Rect> icon = add(parent, "sd_circle2", "#ffffff", {x, 0}, iconSize, iconSize);
    paint(icon, config::toolRotateRectColor, config::toolRotateRectStorkeColor);
    addPaper(parent, "/scene/work_bench/tools/turn.png", {x, 0});
}

void addTouchArea(platform::Group* parent, Point middle, double width, double height) {
    Ref<Rect> area = parent->add<Rect>(middle.x, middle.y, width, height);
    area->setVisible(false);
    area->setHitTestable(true);
}

}  // namespace app::tool_shapes
