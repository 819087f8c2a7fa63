#include "app/ui/promotion/banner.h"

#include "app/lib/image.h"
#include "app/lib/scene_helper.h"
#include "app/ui/status/calculater.h"
#include "lib/collections/data_manager.h"
#include "lib/collections/helper.h"
#include "lib/screen.h"
#include "lib/system/language_helper.h"

namespace app {

namespace screen = lib::screen;

namespace {

constexpr double slideTime = 300;
constexpr double outside = 0.55, inside = 0.48;  // from the right edge, in widths of the banner
constexpr double fromTop = 3;                    // in its heights

}  // namespace

Banner::Banner(MyScene& context, platform::Group* parent, const std::string& folder, std::function<void()> onPass)
    : context(context), uiMgr(std::make_unique<PsdUiManager>(parent, folder + "/layout.json")) {
    LayoutNode* root = uiMgr->layout;
    addWord(folder);
    root->centering();
    double scale = screen::W / (screen::W > screen::H ? 2732 : 2048);
    root->setScale(scale, scale);

    lib::Button::Params params;
    params.overScale = 0.99;
    params.onPress = [&context](platform::TouchEvent&) { context.sndMgr->tap(); };
    params.onRelease = [onPass = std::move(onPass)](platform::TouchEvent&) { createACalculater(onPass); };
    lib::Component::add<lib::Button>(root, params);

    double width = root->contentWidth(), y = screen::T + fromTop * root->contentHeight();
    root->setPosition(screen::R + outside * width, y);
    initPos = {screen::R - inside * width, y};
}

void Banner::addWord(const std::string& folder) {
    auto pictureOf = [&](const std::string& language) { return folder + "/images/" + language + ".png"; };
    std::string path = pictureOf(lib::language_helper::getCurrent());
    if (!image::getImageInfo(path)) path = pictureOf("default");
    auto* word = dynamic_cast<platform::Group*>(uiMgr->getChild({"group", "word"}));
    if (word) word->insert(image::newImageRect(path));
}

void Banner::show() {
    context.transMgr.add(view(), {{platform::Field::x, initPos.x}, {platform::Field::y, initPos.y}},
                         {.time = slideTime});
}

bool isDrawn(double rate) { return (1 - rate) * 100 < lib::randomBetween(1, 100); }

platform::Json loadCounters(const std::string& file, const platform::Json& first) {
    platform::Json counters = lib::Data::loadJson(file, platform::Folder::documents).value_or(first);
    if (!counters.is_object()) counters = first;
    for (const auto& [key, value] : first.items())
        if (!counters[key].is_number()) counters[key] = value;
    return counters;
}

}  // namespace app
