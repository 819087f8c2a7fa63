#pragma once

#include <optional>
#include <vector>

#include "lib/skeleton/attachment.h"
#include "lib/skeleton/slot_data.h"

namespace lib::skeleton {

class Bone;

// A place on a bone that shows one attachment at a time.
class Slot {
public:
    Slot(const SlotData& data, Bone& bone);

    const SlotData* data;
    Bone* bone;
    platform::Color color;
    std::optional<platform::Color> darkColor;
    const Attachment* attachment = nullptr;
    double attachmentTime = 0;   // of the skeleton, when the attachment was set
    std::vector<double> deform;  // moves the vertices of the attachment; empty = as it was drawn

    // A deform stays only when the new attachment follows the same deform keys.
    void setAttachment(const Attachment* attachment);
    void setToSetupPose();
};

}  // namespace lib::skeleton
