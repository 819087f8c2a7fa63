#pragma once

#include <optional>

#include "lib/graphics/pose.h"
#include "platform/files/json.h"

namespace app {

// A place as records tell it. Nothing for numbers that no part can use.
std::optional<lib::Pose> poseFromRecord(const platform::Json& json);
platform::Json poseToRecord(const lib::Pose& pose);

}  // namespace app
