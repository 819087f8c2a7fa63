#include "lib/skeleton/slot.h"

#include "lib/skeleton/skeleton.h"

namespace lib::skeleton {

namespace {

const VertexAttachment* deformSourceOf(const Attachment* attachment) {
    if (!attachment || attachment->type == AttachmentType::region) return nullptr;
    return static_cast<const VertexAttachment*>(attachment)->deformSource;
}

}  // namespace

Slot::Slot(const SlotData& data, Bone& bone)
    : data(&data), bone(&bone), color(data.color), darkColor(data.darkColor) {}

void Slot::setAttachment(const Attachment* next) {
    if (next == attachment) return;
    if (!next || deformSourceOf(next) != deformSourceOf(attachment)) deform.clear();
    attachment = next;
    attachmentTime = bone->skeleton->time;
}

void Slot::setToSetupPose() {
    color = data->color;
    darkColor = data->darkColor;
    setAttachment(data->attachmentName.empty()
                      ? nullptr
                      : bone->skeleton->getAttachmentByIndex(data->index, data->attachmentName));
}

}  // namespace lib::skeleton
