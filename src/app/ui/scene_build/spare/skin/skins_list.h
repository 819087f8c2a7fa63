#pragma once

#include <string>
#include <vector>

#include "app/ui/scene_build/records/part_record.h"

namespace app {

// Faces and bodies to put together, as rows of a picker: "face", "eye", "mouth", "nose", "hair", "body", "hand" and
// "leg". assets/skins.json names their pictures. Another type has no rows.
const std::vector<PartRecord>& skinsOfType(const std::string& type);

}  // namespace app
