#include "app/lib/spare/animater.h"

#include "app/lib/image.h"
#include "lib/collections/helper.h"

namespace app::animater {

using platform::DisplayObject;
using platform::Point;
using platform::Ref;

namespace {

constexpr double burntDown = 15;  // so much of the fuse is left when the bomb goes off
constexpr int ticksInLimit = 60;

struct Spray {
    const char* file;
    Point sheet, frame;
    std::vector<double> tops;
    double time;
};

Ref<platform::Sprite> newSpray(const Spray& spray) {
    std::vector<platform::Frame> frames;
    std::vector<int> order;
    for (double top : spray.tops) {
        frames.push_back({8, top, spray.frame.x, spray.frame.y, spray.sheet.x, spray.sheet.y});
        order.push_back(static_cast<int>(frames.size()));
    }
    const platform::Sprite::Sequence sequence{.name = "spray", .frames = order, .time = spray.time, .loopCount = 1};
    return platform::make<platform::Sprite>(platform::Texture::load(spray.file), frames, std::vector{sequence});
}

}  // namespace

Ref<platform::Sprite> createSpray1() {
    return newSpray({"assets/images/scene/penguin/sea_spray.png", {408, 1096}, {397, 211}, {8, 228, 448, 668, 884}, 500});
}

Ref<platform::Sprite> createSpray2() {
    return newSpray({"assets/images/scene/penguin/spray_sheet.png",
                     {356, 1428},
                     {348, 170},
                     {8, 188, 364, 544, 720, 900, 1076, 1256},
                     600});
}

Ref<platform::Sprite> createSpray() {
    return newSpray({"assets/images/scene/penguin/ani_spray.png",
                     {400, 1872},
                     {392, 162},
                     {8, 180, 348, 520, 688, 860, 1028, 1200, 1368, 1540, 1708},
                     900});
}

ShrinkingWindow::ShrinkingWindow(Ref<DisplayObject> picture)
    : Container(picture->width(), picture->height()), picture(picture), fullWidth(picture->width()) {
    insert(picture);
}

void ShrinkingWindow::shrink(double by) {
    translate(by, 0);
    picture->translate(-by, 0);
}

// ---- The fuse ----

TimeLine::TimeLine(double limit, Pieces given)
    : pieces(std::move(given)),
      window(add<ShrinkingWindow>(pieces.fireLine)),
      shrinkSpeed((pieces.fireLine->width() - burntDown) / (limit * ticksInLimit)) {
    const double end = pieces.fireLine->width() / 2;
    insert(pieces.spark);
    pieces.spark->setPosition(-end, 14);
    pieces.spark->setFrame(1);
    insert(pieces.bomb);
    pieces.bomb->setPosition(end + 28, -5);
    insert(pieces.explosion);
    pieces.explosion->name = "bomb";
    pieces.explosion->setPosition(pieces.bomb->position());
    pieces.explosion->setVisible(false);
}

void TimeLine::start() {
    if (!std::exchange(started, true)) pieces.spark->play();
}

void TimeLine::clock(double dt) {
    start();
    if (stopped || exploding) return;
    if (window->left() <= burntDown) return explode();
    window->shrink(shrinkSpeed * dt);
    pieces.spark->translate(shrinkSpeed * dt, 0);
}

void TimeLine::explode() {
    exploding = true;
    pieces.spark->pause();
    for (DisplayObject* burnt : {pieces.bomb.get(), static_cast<DisplayObject*>(pieces.spark), pieces.fireLine.get()})
        burnt->setVisible(false);
    endCountdown();
    pieces.explosion->setVisible(true);
    pieces.explosion->onEnded = [this] {
        pieces.explosion->setVisible(false);
        stopped = true;
    };
    pieces.explosion->play();
}

void TimeLine::endCountdown() {
    if (countdownTimer) countdownTimer->cancel();
    countdownTimer = nullptr;
}

// ---- The bar ----

ClockBar::ClockBar(double limit) {
    insert(image::newImageRect("assets/images/ui/fish/time_bar_frame.png"));
    auto bar = image::newImageRect("assets/images/ui/fish/time_bar.png");
    window = add<ShrinkingWindow>(bar);
    dot = image::newImageRect("assets/images/ui/fish/clock.png");
    insert(dot);
    initX = -bar->width() / 2;
    limitX = initX + bar->width();
    shrinkSpeed = bar->width() / (limit * ticksInLimit);
    dot->setPosition(initX, -8);
}

void ClockBar::run(double dt) {
    if (stopped) return;
    if (window->left() <= 0) {
        stopped = true;
        return;
    }
    window->shrink(shrinkSpeed * dt);
    dot->setX(lib::clamp(dot->x() + shrinkSpeed * dt, initX, limitX));
}

}  // namespace app::animater
