#include "app/lib/floating.h"

#include "lib/collections/helper.h"
#include "lib/screen.h"
#include "lib/ui/image_maker.h"
#include "platform/program/events.h"

namespace app {

namespace screen = lib::screen;
using lib::randomBetween;

namespace {

constexpr int framesBetweenTurns = 50;  // then every ribbon drifts another way

bool isInSight(platform::Point at) {
    return at.x >= screen::L - 10 && at.x <= screen::R + 10 && at.y >= screen::T - 100 && at.y <= screen::B + 50;
}

}  // namespace

Floating::Floating(std::string imagePrefix, int maxNumber)
    : imagePrefix(std::move(imagePrefix)), maxNumber(maxNumber) {}

void Floating::start() {
    platform::programEvents().listen<platform::FrameEvent>(this, [this] { enterFrame(); });
}

void Floating::addRibbon() {
    ++made;
    auto image = lib::imageMaker()(imagePrefix + std::to_string(randomBetween(1, 6)) + ".png");
    if (!image) return;
    int x = randomBetween(static_cast<int>(screen::L) - 50, static_cast<int>(screen::R) + 50);
    image->setPosition(x, screen::T - 5);
    insert(image);
    ribbons.push_back({image, static_cast<double>(randomBetween(-8, 8)), randomBetween(-10, 10) * 0.8});
}

void Floating::enterFrame() {
    if (pause) return;
    if (made < maxNumber) addRibbon();
    frame = (frame + 1) % framesBetweenTurns;
    for (Ribbon& ribbon : ribbons) {
        if (frame == 0) ribbon.sideSpeed = randomBetween(-8, 8);
        ribbon.image->translate(ribbon.sideSpeed * 0.2, randomBetween(8, 20));
        ribbon.image->rotate(ribbon.rotateValue);
        if (!isInSight(ribbon.image->position())) ribbon.image->removeSelf();
    }
    std::erase_if(ribbons, [](const Ribbon& ribbon) { return ribbon.image->isRemoved(); });
}

}  // namespace app
