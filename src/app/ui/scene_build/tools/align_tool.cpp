#include "app/ui/scene_build/tools/align_tool.h"

#include <vector>

#include "app/ui/scene_build/records/elements_list.h"
#include "app/ui/scene_build/scripts/base.h"
#include "app/ui/scene_build/tools/tool_shapes.h"
#include "lib/graphics/display_ext.h"
#include "lib/screen.h"
#include "lib/system/transition_manager.h"

namespace app::align_tool {

using platform::Field;
using platform::Ref;

namespace {

struct Guide {
    platform::Weak<platform::DisplayObject> part;
    Ref<platform::Rect> alignView;
};
std::vector<Guide>& guides() {
    static std::vector<Guide> list;
    return list;
}

// Takes the guide of a part off the list, and the guides of parts that are gone off the screen.
Ref<platform::Rect> take(const parts::Base* part) {
    Ref<platform::Rect> found;
    std::erase_if(guides(), [&](const Guide& guide) {
        if (guide.part.get() == part) found = guide.alignView;
        else if (guide.part) return false;
        else guide.alignView->removeSelf();
        return true;
    });
    return found;
}

}  // namespace

void create(lib::TransitionManager* transMgr, parts::Base* part, platform::Group* group) {
    if (Ref<platform::Rect> old = take(part)) old->removeSelf();
    auto view = tool_shapes::add(group, "align_tool", "#ffffff", {}, 2 * lib::screen::RW, 2 * lib::screen::RH);
    view->toBack();
    platform::Point size = part->getWorldWH();
    platform::Color color = platform::Color::fromHex(config::alignToolColor);
    platform::Effect* effect = view->fill().effect();
    effect->set("cross", {size.y, size.x});
    effect->set("outlineColor", {color.r, color.g, color.b, color.a});
    effect->set("outlineWidth", config::alignToolLineWidth);
    guides().push_back({part, view});
    move(part);

    if (!transMgr) return;
    view->setScale(0.7, 0.7);
    view->setAlpha(0);
    transMgr->add(view.get(), {{Field::xScale, 1}, {Field::yScale, 1}},
                  {.time = 500, .easing = platform::ease::outElastic});
    transMgr->add(view.get(), {{Field::alpha, 1}}, {.time = 800, .easing = platform::ease::outCubic});
}

void move(const parts::Base* part) {
    for (const Guide& guide : guides()) {
        if (guide.part.get() != part || !guide.alignView->parent()) continue;
        guide.alignView->setPosition(guide.alignView->parent()->contentToLocal(lib::getWorldOrigin(part)));
    }
}

void remove(lib::TransitionManager* transMgr, const parts::Base* part) {
    Ref<platform::Rect> view = take(part);
    if (!view) return;
    if (!transMgr) return view->removeSelf();
    transMgr->cancel(view.get());
    transMgr->add(view.get(), {{Field::xScale, 0.5}, {Field::yScale, 0.5}, {Field::alpha, 0}},
                  {.time = 100, .easing = platform::ease::inCubic, .onComplete = [view] { view->removeSelf(); }});
}

}  // namespace app::align_tool
