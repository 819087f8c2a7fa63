#include "app/ui/scene_game/backgrounds/moving_background.h"

#include "platform/program/events.h"

namespace app {

MovingBackground::MovingBackground() {
    platform::programEvents().listen<platform::FrameEvent>(this, [this] { enterFrame(); });
}
MovingBackground::~MovingBackground() { platform::programEvents().unlistenAll(this); }

}  // namespace app
