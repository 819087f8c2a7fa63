#include "lib/skeleton/skin.h"

#include <algorithm>

namespace lib::skeleton {

void Skin::setAttachment(int slot, const std::string& key, std::shared_ptr<Attachment> attachment) {
    if (slot < 0) return;
    if (slot >= static_cast<int>(slots.size())) slots.resize(slot + 1);
    slots[slot][key] = std::move(attachment);
}

const Skin::Attachments& Skin::attachmentsOf(int slot) const {
    static const Attachments none;
    return slot >= 0 && slot < static_cast<int>(slots.size()) ? slots[slot] : none;
}

Attachment* Skin::getAttachment(int slot, std::string_view key) const {
    const Attachments& attachments = attachmentsOf(slot);
    auto found = attachments.find(key);
    return found == attachments.end() ? nullptr : found->second.get();
}

const std::string* Skin::keyOf(int slot, const Attachment* attachment) const {
    for (const auto& [key, value] : attachmentsOf(slot))
        if (value.get() == attachment) return &key;
    return nullptr;
}

bool Skin::lists(const ConstraintData& constraint) const {
    return std::find(constraints.begin(), constraints.end(), &constraint) != constraints.end();
}

}  // namespace lib::skeleton
