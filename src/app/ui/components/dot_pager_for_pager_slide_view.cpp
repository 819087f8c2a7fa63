/*
 * Draws the dots anew at each render and reports a tapped one by its page, counted from 1. Outside
 * a parent, render does nothing.
 */
#include "app/ui/components/dot_pager_for_pager_slide_view.h"

#include "lib/screen.h"
#include "lib/ui/component/ruvo_button.h"
#include "lib/ui/image_maker.h"

namespace app {

using platform::TouchEvent;

void DotPager::render(int page, int total) {
    if (!parent()) return;
    removeChildren();
    auto dots = add<platform::Group>();
    for (int i = 1; i <= total; ++i) {
        platform::Ref<platform::DisplayObject> dot = lib::imageMaker()(i == page ? onImage : offImage);
        if (!dot) dot = platform::make<platform::Circle>(i == page ? 16 : 10);
        // Centres the row on 0: three dots stand at -80, 0 and 80 before ppi.
        dot->setPosition(lib::ppi(80 * i - 40 * (total + 1)), 0);
        dots->insert(dot);
        lib::Component::add<lib::RuvoButton>(dot, {.onRelease = [this, i](TouchEvent&) {
            if (onSelectPage) onSelectPage(i);
        }});
    }
}

}  // namespace app
