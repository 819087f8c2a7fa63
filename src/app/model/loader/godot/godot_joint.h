#pragma once

#include <string>

#include "platform/files/json.h"
#include "platform/physics/physics.h"

namespace app {

class GodotLoader;

// A joint of a level file, made when the level starts.
class GodotJoint {
public:
    // A record that names an object or joint that the level lacks makes no joint.
    GodotJoint(const platform::Json& record, const GodotLoader& loader);

    const std::string name;
    platform::Joint* getPhysicsJoint() const { return joint.get(); }  // nullptr before the start and after the stop
    void removeSelf();

private:
    platform::Ref<platform::Joint> joint;
};

}  // namespace app
