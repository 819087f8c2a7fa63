// In which order the bones and constraints of a skeleton are updated: what others depend on comes first.
#include <algorithm>

#include "lib/skeleton/skeleton.h"

namespace lib::skeleton {

void Skeleton::updateCache() {
    updated.clear();
    updateCacheReset.clear();
    for (Bone& bone : bones) {
        bone.isSorted = bone.data->isSkinRequired;
        bone.isActive = !bone.isSorted;
    }
    if (skin) {
        for (int listed : skin->bones) {
            for (Bone* bone = &bones[listed]; bone; bone = bone->parent) {
                bone->isSorted = false;
                bone->isActive = true;
            }
        }
    }
    int count = static_cast<int>(ikConstraints.size() + transformConstraints.size() + pathConstraints.size());
    for (int order = 0; order < count; ++order) {
        sortFirst(ikConstraints, order, &Skeleton::sortIkConstraint) ||
            sortFirst(transformConstraints, order, &Skeleton::sortTransformConstraint) ||
            sortFirst(pathConstraints, order, &Skeleton::sortPathConstraint);
    }
    for (Bone& bone : bones) sortBone(&bone);
}

template <class Constraint>
bool Skeleton::sortFirst(std::vector<Constraint>& constraints, int order, void (Skeleton::*sort)(Constraint&)) {
    for (Constraint& constraint : constraints) {
        if (constraint.data->order != order) continue;
        (this->*sort)(constraint);
        return true;
    }
    return false;
}

bool Skeleton::isWanted(const ConstraintData& constraint) const {
    return !constraint.isSkinRequired || (skin && skin->lists(constraint));
}

bool Skeleton::isUpdated(Bone* bone) const {
    return std::find(updated.begin(), updated.end(), Updated(bone)) != updated.end();
}

void Skeleton::sortBone(Bone* bone) {
    if (bone->isSorted) return;
    if (bone->parent) sortBone(bone->parent);
    bone->isSorted = true;
    updated.push_back(bone);
}

// What hangs on a constrained bone has to be updated (again) after the constraint.
void Skeleton::sortReset(const std::vector<Bone*>& list) {
    for (Bone* bone : list) {
        if (!bone->isActive) continue;
        if (bone->isSorted) sortReset(bone->children);
        bone->isSorted = false;
    }
}

void Skeleton::sortConstrained(const std::vector<Bone*>& constrained) {
    for (Bone* bone : constrained) sortReset(bone->children);
    for (Bone* bone : constrained) bone->isSorted = true;
}

void Skeleton::sortIkConstraint(IkConstraint& constraint) {
    constraint.isActive = constraint.target->isActive && isWanted(*constraint.data);
    if (!constraint.isActive) return;
    sortBone(constraint.target);

    Bone* upper = constraint.bones.front();
    sortBone(upper);
    if (constraint.bones.size() > 1 && !isUpdated(constraint.bones.back()))
        updateCacheReset.push_back(constraint.bones.back());

    updated.push_back(&constraint);
    sortReset(upper->children);
    constraint.bones.back()->isSorted = true;
}

void Skeleton::sortTransformConstraint(TransformConstraint& constraint) {
    constraint.isActive = constraint.target->isActive && isWanted(*constraint.data);
    if (!constraint.isActive) return;
    sortBone(constraint.target);
    for (Bone* bone : constraint.bones) {
        if (!constraint.data->isLocal) {
            sortBone(bone);
            continue;
        }
        if (bone->parent) sortBone(bone->parent);
        if (!isUpdated(bone)) updateCacheReset.push_back(bone);
    }
    updated.push_back(&constraint);
    sortConstrained(constraint.bones);
}

void Skeleton::sortPathConstraint(PathConstraint& constraint) {
    const Slot& slot = *constraint.target;
    constraint.isActive = slot.bone->isActive && isWanted(*constraint.data);
    if (!constraint.isActive) return;

    // Whatever path the slot may come to show, the bones that shape it come first.
    if (skin) sortPathConstraintAttachment(*skin, slot);
    if (data->defaultSkin && data->defaultSkin != skin) sortPathConstraintAttachment(*data->defaultSkin, slot);
    for (const auto& other : data->skins) sortPathConstraintAttachment(*other, slot);
    if (slot.attachment) sortPathConstraintAttachmentWith(*slot.attachment, slot);

    for (Bone* bone : constraint.bones) sortBone(bone);
    updated.push_back(&constraint);
    sortConstrained(constraint.bones);
}

void Skeleton::sortPathConstraintAttachment(const Skin& from, const Slot& slot) {
    for (const auto& [key, attachment] : from.attachmentsOf(slot.data->index))
        sortPathConstraintAttachmentWith(*attachment, slot);
}

void Skeleton::sortPathConstraintAttachmentWith(const Attachment& attachment, const Slot& slot) {
    if (attachment.type != AttachmentType::path) return;
    auto& path = static_cast<const PathAttachment&>(attachment);
    if (!path.isWeighted()) return sortBone(slot.bone);
    for (std::size_t at = 0; at < path.bones.size();)
        for (int left = path.bones[at++]; left > 0; --left) sortBone(&bones[path.bones[at++]]);
}

}  // namespace lib::skeleton
