#include "app/ui/scene_build/pages/back_button.h"

#include "app/lib/scene_helper.h"
#include "app/lib/widget_helper.h"
#include "app/ui/helper/bench_button.h"
#include "lib/screen.h"
#include "lib/system/platform.h"

namespace app {

using platform::Point;
namespace screen = lib::screen;

BackButton::BackButton(MyScene& scene, platform::Group* page, std::function<void()> onBack) : scene(scene) {
    // On phones the tabs of the bench begin right below.
    const Point margin = lib::pf::isPhone() ? Point{14, -10} : Point{34, 34};
    group = page->add<platform::Group>();
    auto button = newBenchButton(scene, group, "back", "/buttons/back.png", std::move(onBack));
    double size = button->defaultImage->width();
    Point shown{screen::L + margin.x + size / 2, screen::T + margin.y + size / 2}, hidden{shown.x, screen::T - 0.6 * size};
    backTrigger = addLeftTopHiddenTrigger(scene.transMgr,
                                          {group, button, shown, hidden, scene.tapSound()});
    backTrigger->trigger()->name = "arrow";
    backTrigger->hideNow();
    leftTopDetector = addScreenHiddenDetect({button.get(), backTrigger->trigger()}, [this] { backTrigger->hide(); });
}

BackButton::~BackButton() {
    if (leftTopDetector) leftTopDetector->removeSelf();
}

void BackButton::setVisible(bool value) { group->setVisible(value); }

void BackButton::moveAside(double way) {
    constexpr double time = 150;
    scene.transMgr.add(group, {{platform::Field::x, group->x() + way}}, {.time = time});
}

}  // namespace app
