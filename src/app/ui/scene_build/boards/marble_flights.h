#pragma once

#include <memory>
#include <string>
#include <vector>

#include "lib/graphics/trail_renderer.h"
#include "platform/display/shapes.h"

namespace app {

class MachineManager;
namespace parts {
class Base;
}

// Copies of marbles on their way to the slots of a board. A slot is seen once its marble is there.
class MarbleFlights {
public:
    explicit MarbleFlights(MachineManager& mgr) : mgr(mgr) {}
    ~MarbleFlights() { clear(); }
    MarbleFlights(const MarbleFlights&) = delete;
    MarbleFlights& operator=(const MarbleFlights&) = delete;

    // A slot that looks like the marble, hidden for now.
    static platform::Ref<platform::Rect> newSlot(platform::Group* parent, const parts::Base& marble, double size);
    struct Trail {
        std::string color;
        double alpha = 0.4;
    };
    // Starts at a point of the screen; the flying thing lies on the machine's world meanwhile.
    void start(platform::Ref<platform::DisplayObject> flying, const Trail& trail, platform::Point from,
               platform::DisplayObject* slot, const parts::Base& marble);
    void clear();

private:
    struct Flight {
        platform::Ref<platform::DisplayObject> flying, slot;
        platform::Weak<platform::DisplayObject> marble;  // its body, which the camera may follow
        std::shared_ptr<lib::TrailRenderer> trail;
        double ratio;  // of the way that is left, in the next frame
    };
    void enterFrame(const platform::FrameEvent& event);
    static bool advance(Flight& flight);  // false when it has arrived

    MachineManager& mgr;
    std::vector<Flight> flyingPairs;
};

}  // namespace app
