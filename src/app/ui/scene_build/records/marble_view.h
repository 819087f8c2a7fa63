#pragma once

#include "app/ui/scene_build/records/part_record.h"
#include "platform/display/shapes.h"

namespace app {

// The picture of a marble from its row of the catalogue. nullptr when its sheet has no such frame.
platform::Ref<platform::Rect> newMarbleView(const PartRecord& row, double size);

// The ring around a marble in the catalogue's look, whatever theme it wore before.
void outlineMarble(platform::Shape& view);

}  // namespace app
