#include "app/ui/scene_webview/community_card.h"

#include "app/lib/image.h"
#include "app/lib/scene_helper.h"
#include "lib/assets.h"
#include "lib/graphics/mod_color.h"
#include "lib/screen.h"
#include "lib/ui/component/ruvo_button.h"

namespace app {

namespace screen = lib::screen;
using platform::Point;

namespace {

constexpr double cardFadeTime = 500;
constexpr double buttonTouch = 140;
constexpr double likesLine = 194;  // below the middle
constexpr Point markPlace{226, -222};
constexpr Mat mat{-234, 166};

}  // namespace

platform::Ref<platform::Rect> fittingThumb(platform::Texture* picture, const platform::DisplayObject* frame, Mat mat,
                                           double free) {
    constexpr double edge = 12;
    if (!picture || picture->width() <= 0 || picture->height() <= 0) return nullptr;
    double width = frame->width() - lib::ppi(free);
    double height = std::min(frame->height() - lib::ppi(free), mat.bottom - mat.top - 2 * edge);
    double scale = std::min(width / picture->width(), height / picture->height());
    auto shown = platform::make<platform::Rect>(picture->width() * scale, picture->height() * scale);
    shown->setY((mat.top + mat.bottom) / 2);
    shown->fill().setTexture(picture);
    return shown;
}

CommunityCard::CommunityCard(MyScene& scene) : scene(scene) {
    frame = image::newImageRect(lib::image("/scene/webview/ui7-kuang-2-1.png"));
    insert(frame);
    corners = add<platform::Group>();
}

void CommunityCard::makeTouchable(std::function<void()> onRelease) {
    lib::RuvoButton::Params params;
    params.overScale = 0.98;
    params.tap = true;
    params.onPress = [this](platform::TouchEvent&) { scene.sndMgr->tap(); };
    params.onRelease = [this, onRelease = std::move(onRelease)](platform::TouchEvent&) {
        if (picture) onRelease();
    };
    lib::Component::add<lib::RuvoButton>(this, params);
}

void CommunityCard::disable() { lib::Component::disable<lib::RuvoButton>(this); }

void CommunityCard::showThumb(platform::Ref<platform::Texture> thumb, double free) {
    auto shown = fittingThumb(thumb, frame, mat, free);
    if (!shown || picture || isRemoved()) return;
    picture = thumb;
    insert(indexOf(corners), shown);
    scene.transMgr.addFrom(shown, {{platform::Field::alpha, 0}}, {.time = cardFadeTime});
}

void CommunityCard::showLikes(int number) {
    constexpr double gap = 8;
    if (!likesText) {
        auto heart = image::newImageRect(lib::image("/scene/webview/ui7-icon-6-1.png"));
        corners->insert(heart);
        likesText = corners->add<platform::Text>("", platform::TextOptions{"sans bold", 0.0183 * screen::W});
        likesText->name = "likes";
        likesText->setFillColor(lib::HC("#c8c6c7ff"));
        likesText->setAnchor(0, 0.5);
        heart->setPosition(-heart->width() / 2 - gap, likesLine);
        likesText->setPosition(0, likesLine);
    }
    likesText->setText(std::to_string(number));
}

void CommunityCard::showMark() {
    if (mark) return;
    mark = image::newImageRect(lib::image("/scene/webview/ui7-dian-1.png"));
    mark->name = "mark";
    mark->setPosition(markPlace);
    corners->insert(mark);
}

platform::Ref<lib::ui::ImageButton> CommunityCard::addButton(const std::string& buttonName, const std::string& path,
                                                             double scale, Point at, std::function<void()> act) {
    lib::ui::ButtonOptions options;
    options.defaultImage = lib::image(path);
    options.defaultScale = scale;
    options.overScale = 0.95;
    options.type = lib::ui::ButtonType::ruvoButton;
    options.virtualTouchRange = {buttonTouch, buttonTouch};
    options.x = at.x;
    options.y = at.y;
    options.onEvent = lib::ui::tapThen(scene.tapSound(), std::move(act));
    auto button = lib::ui::newButton(options, corners);
    button->name = buttonName;
    return button;
}

}  // namespace app
