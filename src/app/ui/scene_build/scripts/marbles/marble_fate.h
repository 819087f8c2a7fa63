#pragma once

namespace platform {
class DisplayObject;
}
namespace app {
class IMachine;
}

// What goals, zones, monsters and pipes do to things during a run, and to marbles above all.
namespace app::parts {

class Base;

void halt(platform::DisplayObject& body);
// At the next tick: a contact event may go on with the body. Its display object stays.
void removeBodyLater(platform::DisplayObject& body, Base& taker);

// A marble is out of the run: nobody sees it, it leaves no trail, and the camera's mark goes if it lies on this one.
void vanish(platform::DisplayObject& body, Base& marble, IMachine& machine);
// Back to where it started, and off in some direction. The camera looks for another marble.
void sendBack(platform::DisplayObject& body, Base& marble, IMachine& machine, Base& zone);

}  // namespace app::parts
