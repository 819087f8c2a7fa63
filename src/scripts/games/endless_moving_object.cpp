#include "scripts/games/endless_moving_object.h"

#include <algorithm>

#include "lib/graphics/display_ext.h"
#include "lib/ui/image_maker.h"

namespace scripts {

using platform::FrameEvent;

void EndlessMoving::init() {
    for (int i = 0; i < 3; ++i) {
        auto piece = lib::imageMaker()(filename);
        if (!piece) return;
        piece->setPosition(i * piece->width(), 0);
        view->insert(piece);
    }
}

void EndlessMoving::initialize() {
    init();
    lib::centeringDisplayGroup(view);
    members = lib::groupToArray(view);
    if (!members.empty()) {
        unitW = members.front()->width();
        xMin = members.front()->x() - unitW / 2;
        xMax = members.back()->x() + unitW / 2;
    }
    platform::programEvents().listen<FrameEvent>(this, [this] { enterFrame(); });
}

void EndlessMoving::enterFrame() {
    if (pause) return;
    platform::Ref<EndlessMoving> kept(this);
    if (options.isLocal && !members.empty()) localSpace();
    onUpdate();
}

void EndlessMoving::localSpace() {
    for (const auto& each : members) each->translate(options.speed * options.dir, 0);
    if (options.dir < 0 && members.front()->x() - unitW / 2 < xMin) {
        members.front()->setX(members.back()->x() + unitW);
        std::ranges::rotate(members, members.begin() + 1);
    } else if (options.dir > 0 && members.back()->x() + unitW / 2 > xMax) {
        members.back()->setX(members.front()->x() - unitW);
        std::ranges::rotate(members, members.end() - 1);
    }
}

void EndlessMoving::removeSelf() {
    platform::Ref<EndlessMoving> kept(this);
    platform::programEvents().unlisten<FrameEvent>(this);
    view->removeSelf();
    onRemove();
}

}  // namespace scripts
