#pragma once

namespace lib {
class TransitionManager;
}
namespace platform {
class Group;
}
namespace app::parts {
class Base;
}

// The guide lines under a part that is dragged: they carry its edges across the whole screen.
namespace app::align_tool {

// At the bottom of the group. A part has one guide at most. Without a manager it is there at once.
void create(lib::TransitionManager* transMgr, parts::Base* part, platform::Group* group);
void move(const parts::Base* part);  // after the part has moved
void remove(lib::TransitionManager* transMgr, const parts::Base* part);

}  // namespace app::align_tool
