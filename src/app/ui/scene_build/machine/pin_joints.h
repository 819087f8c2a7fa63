#pragma once

#include <map>
#include <utility>
#include <vector>

#include "app/ui/scene_build/scripts/i_machine.h"
#include "platform/basics/geometry.h"

namespace app {

// Joints that are told in advance, by the two parts that turn about them, and made when a run wants them.
class PinJoints {
public:
    struct Pin {
        parts::Base *a, *b;
        platform::Point anchor;       // from the middle of the first part
        parts::Base* view = nullptr;  // what shows it while the machine is built
    };
    void addJoint(const Pin& pin);
    void removeJoint(const parts::Base* a, const parts::Base* b);  // all between these two, whose views hide
    void createJoints(IMachine& run) const;                         // their views hide until the run ends

private:
    struct Entry {
        platform::Weak<parts::Base> a, b;
        platform::Point anchor;
        platform::Weak<parts::Base> view;
    };
    std::map<std::pair<PartId, PartId>, std::vector<Entry>> joints;
};

}  // namespace app
