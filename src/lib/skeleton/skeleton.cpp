/*
 * Builds a posed skeleton from shared, read-only data and works out its pose on request. The
 * constructor makes a bone, slot or constraint for each record, puts the slots in their setup pose
 * and has updateCache work out the order that updateWorldTransform later follows. That order,
 * drawOrder and the bones' children are plain pointers into the skeleton's own vectors, so these
 * must not grow, shrink or be sorted afterwards. A change of skin works the order out again; a
 * change of pose needs only another updateWorldTransform.
 */
#include "lib/skeleton/skeleton.h"

#include <algorithm>

#include "lib/skeleton/skeleton_error.h"

namespace lib::skeleton {

namespace {

// The answer points into the list itself, so it holds only while the list doesn't move its items.
template <class Item>
Item* findNamed(std::vector<Item>& items, std::string_view name) {
    for (Item& item : items)
        if (item.data->name == name) return &item;
    return nullptr;
}

}  // namespace

Skeleton::Skeleton(std::shared_ptr<const SkeletonData> skeletonData) : data(std::move(skeletonData)) {
    if (!data) throw SkeletonError("data cannot be nil");

    // Bones and slots are pointed to: their lists never grow again.
    bones.reserve(data->bones.size());
    for (const auto& record : data->bones) {
        // A negative parent marks a bone without one. Any other parent must come earlier in the
        // data, as it has to exist by now: bone 3 can hang on bone 0, 1 or 2.
        Bone* parent = record->parent < 0 ? nullptr : &bones[record->parent];
        bones.emplace_back(*record, *this, parent);
        if (parent) parent->children.push_back(&bones.back());
    }
    slots.reserve(data->slots.size());
    for (const auto& record : data->slots) {
        slots.emplace_back(*record, bones[record->bone]);
        drawOrder.push_back(&slots.back());
    }

    auto bonesOf = [this](const ConstraintData& constraint) {
        std::vector<Bone*> constrained;
        for (int bone : constraint.bones) constrained.push_back(&bones[bone]);
        return constrained;
    };
    // The constraint lists aren't reserved, so their items may still move while they grow.
    // Pointers to them are good only after the last one is in, hence updateCache at the very end.
    for (const auto& record : data->ikConstraints)
        ikConstraints.emplace_back(*record, bonesOf(*record), bones[record->target]);
    for (const auto& record : data->transformConstraints)
        transformConstraints.emplace_back(*record, bonesOf(*record), bones[record->target]);
    for (const auto& record : data->pathConstraints)
        pathConstraints.emplace_back(*record, bonesOf(*record), slots[record->target]);

    // drawOrder must have its full length by now: this call writes to its places and adds none.
    setSlotsToSetupPose();
    updateCache();
}

void Skeleton::updateWorldTransform() {
    // Without this reset, what the constraints did to the applied pose in the last pass would be
    // the start of this one, and their effect would add up.
    for (Bone* bone : updateCacheReset) {
        bone->applied = bone->local;
        bone->isAppliedValid = true;
    }
    // The list's order counts, since an item may build on what the ones before it worked out.
    for (const Updated& item : updated) std::visit([](auto* one) { one->update(); }, item);
}

void Skeleton::setToSetupPose() {
    setBonesToSetupPose();
    setSlotsToSetupPose();
}

void Skeleton::setBonesToSetupPose() {
    for (Bone& bone : bones) bone.setToSetupPose();
    for (IkConstraint& constraint : ikConstraints) constraint.values = constraint.data->setup;
    for (TransformConstraint& constraint : transformConstraints) constraint.mixes = constraint.data->setup;
    for (PathConstraint& constraint : pathConstraints) constraint.values = constraint.data->setup;
}

void Skeleton::setSlotsToSetupPose() {
    for (std::size_t i = 0; i < slots.size(); ++i) {
        // Slot i goes back to place i, which also undoes any change of the draw order.
        drawOrder[i] = &slots[i];
        slots[i].setToSetupPose();
    }
}

Bone* Skeleton::findBone(std::string_view name) { return findNamed(bones, name); }
Slot* Skeleton::findSlot(std::string_view name) { return findNamed(slots, name); }
IkConstraint* Skeleton::findIkConstraint(std::string_view name) { return findNamed(ikConstraints, name); }

TransformConstraint* Skeleton::findTransformConstraint(std::string_view name) {
    return findNamed(transformConstraints, name);
}

PathConstraint* Skeleton::findPathConstraint(std::string_view name) { return findNamed(pathConstraints, name); }

int Skeleton::findSlotIndex(std::string_view name) const {
    for (const Slot& slot : slots)
        if (slot.data->name == name) return slot.data->index;
    return -1;
}

void Skeleton::setSkin(std::string_view name) {
    std::shared_ptr<const Skin> found = data->findSkin(name);
    // Thrown before anything changes, so the skin worn so far stays on.
    if (!found) throw SkeletonError("Skin not found: " + std::string(name));
    setSkinByReference(std::move(found));
}

void Skeleton::setSkinByReference(std::shared_ptr<const Skin> next) {
    // Putting on the same skin again doesn't bring back attachments that were changed since.
    if (next == skin) return;
    for (Slot& slot : slots) {
        // Taking the skin off leaves the slots as they are; only later searches by name notice it.
        if (!next) break;
        int index = slot.data->index;
        // With an old skin, the key is the name under which it holds what the slot shows now;
        // without a key the slot is left alone. With no old skin, the slot's setup name decides,
        // whatever the slot shows.
        const std::string* key = skin ? skin->keyOf(index, slot.attachment) : &slot.data->attachmentName;
        if (!key || key->empty()) continue;
        if (const Attachment* attachment = next->getAttachment(index, *key)) slot.setAttachment(attachment);
    }
    skin = std::move(next);
    updateCache();
}

const Attachment* Skeleton::getAttachment(std::string_view slotName, std::string_view attachmentName) const {
    return getAttachmentByIndex(data->findSlotIndex(slotName), attachmentName);
}

const Attachment* Skeleton::getAttachmentByIndex(int slot, std::string_view attachmentName) const {
    // The worn skin covers entries of the same name in the default skin; what it lacks still comes
    // from there.
    if (skin)
        if (const Attachment* attachment = skin->getAttachment(slot, attachmentName)) return attachment;
    return data->defaultSkin ? data->defaultSkin->getAttachment(slot, attachmentName) : nullptr;
}

void Skeleton::setAttachment(std::string_view slotName, std::string_view attachmentName) {
    Slot* slot = findSlot(slotName);
    if (!slot) throw SkeletonError("Slot not found: " + std::string(slotName));
    const Attachment* attachment = nullptr;
    if (!attachmentName.empty()) {
        attachment = getAttachmentByIndex(slot->data->index, attachmentName);
        if (!attachment)
            throw SkeletonError("Attachment not found: " + std::string(attachmentName) +
                                ", for slot: " + std::string(slotName));
    }
    slot->setAttachment(attachment);
}

Skeleton::Box Skeleton::getBounds() const {
    // Any corner nearer than this replaces the start values. With nothing shown they remain: the
    // offset is 99999999 and the size -199999998, so a negative size means an empty box.
    constexpr double far = 99999999;
    Point least{far, far}, most{-far, -far};
    auto widen = [&](const double* points, std::size_t count) {
        // Numbers come in pairs of x and y. The points (1, 2) and (5, -3) give least (1, -3) and
        // most (5, 2), so a size of (4, 5).
        for (std::size_t i = 0; i + 1 < count; i += 2) {
            least = {std::min(least.x, points[i]), std::min(least.y, points[i + 1])};
            most = {std::max(most.x, points[i]), std::max(most.y, points[i + 1])};
        }
    };
    // Kept across slots to reuse its memory. widen reads all of it, so each mesh has to leave just
    // its own corners in it.
    std::vector<double> world;
    for (const Slot* slot : drawOrder) {
        if (!slot->bone->isActive || !slot->attachment) continue;
        if (slot->attachment->type == AttachmentType::region) {
            auto corners = static_cast<const RegionAttachment&>(*slot->attachment).computeWorldVertices(*slot->bone);
            widen(corners.data(), corners.size());
        } else if (slot->attachment->type == AttachmentType::mesh) {
            static_cast<const MeshAttachment&>(*slot->attachment).computeWorldVertices(*slot, world);
            widen(world.data(), world.size());
        }
    }
    return {least, most - least};
}

}  // namespace lib::skeleton
