#pragma once

#include <optional>
#include <string>
#include <vector>

#include "app/model/loader/godot/physic_properties.h"
#include "lib/graphics/pose.h"
#include "platform/json.h"

namespace app {

// An object of a level file, or one that a part added to it: what is shown, what it is called, and what makes it a body.
struct GodotSprite {
    platform::Ref<platform::DisplayObject> view;
    std::string name;         // up to the first ";"
    int tag = 0;
    platform::Json customInfo;  // trigger -> script text
    platform::Json record;      // as it stands in the file; null for an object that a part added

    std::optional<PhysicProperties> physicProperties;  // none: never a body
    // Worked out by the part at its final size, in place of the file's shapes.
    std::optional<std::vector<platform::Fixture>> fixtures;

    lib::Pose prevTransform;  // before the run

    void createBody() const;
};

}  // namespace app
