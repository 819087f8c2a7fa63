#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "lib/skeleton/attachment.h"
#include "lib/skeleton/constraint_data.h"

namespace lib::skeleton {

// What the slots can show while this skin is worn, by slot and key.
class Skin {
public:
    using Attachments = std::map<std::string, std::shared_ptr<Attachment>, std::less<>>;

    explicit Skin(std::string name) : name(std::move(name)) {}

    const std::string name;
    std::vector<int> bones;                          // that only this skin makes active
    std::vector<const ConstraintData*> constraints;  // likewise

    void setAttachment(int slot, const std::string& key, std::shared_ptr<Attachment> attachment);
    Attachment* getAttachment(int slot, std::string_view key) const;  // nullptr when there is none
    const Attachments& attachmentsOf(int slot) const;
    // The key under which the slot has this attachment; nullptr when it does not.
    const std::string* keyOf(int slot, const Attachment* attachment) const;
    bool lists(const ConstraintData& constraint) const;

private:
    std::vector<Attachments> slots;
};

}  // namespace lib::skeleton
