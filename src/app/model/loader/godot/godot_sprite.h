#pragma once

#include <optional>
#include <string>
#include <vector>

#include "app/model/loader/godot/godot_path_follow.h"
#include "app/model/loader/godot/physic_properties.h"
#include "lib/graphics/pose.h"
#include "platform/files/json.h"

namespace app {

// An object of a level file, or one that a part added to it: what is shown, its name, and what makes it a body.
struct GodotSprite {
    platform::Ref<platform::DisplayObject> view;
    std::string lhUniqueName;  // up to the first ";"
    int lhTag = 0;
    bool isJoinable = false;  // connectors hold it: the name that it was read with begins with "body"
    const platform::Json* godotData = nullptr;  // its record in the file; none for what a part added

    std::optional<PhysicProperties> physicProperties;  // none: never a body
    // Worked out by the part at its final size, in place of the file's shapes.
    std::optional<std::vector<platform::Fixture>> bodyFixtures;

    std::optional<lib::Placement> prevTransform;  // during a run: where it stood before

    platform::Ref<GodotPathFollow> godotPathFollow;  // of what lies beneath a path

    void createPhysicObjectForSprite(const BodyOptions& options = {}) const;
    void startPathMovement() const;  // nothing without a path, as the next
    void stopPathMovement() const;
    // For a group that a script loads later ("level_insert"): the level that it makes of it. nullptr for all others.
    std::shared_ptr<const platform::Json> godotChildrenInfo() const;
};

// Makes the picture of a sprite record, placed and coloured as it says. A path in "tags" makes an unseen rectangle.
platform::Ref<platform::DisplayObject> createGodotSprite(const platform::Json& record);

// Where the picture of a record lies in the resource folder.
std::string godotResourcePath(const platform::Json& record, const char* key = "res_path");
platform::Color godotColor(const platform::Json& record);  // white when it names none

// Whether a level script does something with the group when it is loaded ("level_insert", "sprite_insert").
bool isGodotMarked(const platform::Json& record, const char* mark);

}  // namespace app
