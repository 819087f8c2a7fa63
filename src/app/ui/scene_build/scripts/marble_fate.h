#pragma once

namespace platform {
class DisplayObject;
}
namespace lib {
class TimerManager;
}

// What goals, zones, monsters and pipes do to marbles during a run.
namespace app {
class IMachine;
}

namespace app::parts {

class Base;

void halt(platform::DisplayObject& body);
// At the next tick. Its display object stays.
void removeBodyLater(platform::DisplayObject& body, lib::TimerManager& timers);

// Its trail ends and the camera's mark goes, if it is the one that the camera follows.
void leaveStage(Base& marble, IMachine& machine);

// Back to where it started, and off in some direction. The camera looks for another marble meanwhile.
void sendBack(platform::DisplayObject& body, Base& marble, lib::TimerManager& timers);

}  // namespace app::parts
