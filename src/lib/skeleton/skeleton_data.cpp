/*
 * Finds the records of a skeleton by name and files the animations that the program adds. Most
 * searches scan a list through indexOf, but findSlotIndex and findAnimationInDict ask maps of
 * their own and see only what was entered there. Raw pointers that are handed out belong to the
 * lists and last no longer than the records in them.
 */
#include "lib/skeleton/skeleton_data.h"

#include "lib/skeleton/animation.h"

namespace lib::skeleton {

namespace {

template <class Record>
int indexOf(const std::vector<std::shared_ptr<Record>>& records, std::string_view name) {
    for (std::size_t i = 0; i < records.size(); ++i)
        if (records[i]->name == name) return static_cast<int>(i);
    return -1;
}

template <class Record>
std::shared_ptr<Record> find(const std::vector<std::shared_ptr<Record>>& records, std::string_view name) {
    int index = indexOf(records, name);
    return index < 0 ? nullptr : records[index];
}

}  // namespace

// The shared_ptr from find is gone after this line; the record lives on because the list holds it
// too.
const BoneData* SkeletonData::findBone(std::string_view name) const { return find(bones, name).get(); }
int SkeletonData::findBoneIndex(std::string_view name) const { return indexOf(bones, name); }
const SlotData* SkeletonData::findSlot(std::string_view name) const { return find(slots, name).get(); }

int SkeletonData::findSlotIndex(std::string_view name) const {
    auto found = slotNameIndices.find(std::string(name));
    return found == slotNameIndices.end() ? -1 : found->second;
}

std::shared_ptr<const Skin> SkeletonData::findSkin(std::string_view name) const { return find(skins, name); }
std::shared_ptr<const EventData> SkeletonData::findEvent(std::string_view name) const { return find(events, name); }

std::shared_ptr<const Animation> SkeletonData::findAnimation(std::string_view name) const {
    return find(animations, name);
}

const IkConstraintData* SkeletonData::findIkConstraint(std::string_view name) const {
    return find(ikConstraints, name).get();
}

int SkeletonData::findIkConstraintIndex(std::string_view name) const { return indexOf(ikConstraints, name); }

const TransformConstraintData* SkeletonData::findTransformConstraint(std::string_view name) const {
    return find(transformConstraints, name).get();
}

int SkeletonData::findTransformConstraintIndex(std::string_view name) const {
    return indexOf(transformConstraints, name);
}

const PathConstraintData* SkeletonData::findPathConstraint(std::string_view name) const {
    return find(pathConstraints, name).get();
}

int SkeletonData::findPathConstraintIndex(std::string_view name) const { return indexOf(pathConstraints, name); }

void SkeletonData::addAnimation(std::shared_ptr<const Animation> animation) {
    // Only the map is asked, so an animation from the file is never replaced: a new one of the
    // same name goes to the end of the list, and findAnimation still meets the file's first.
    auto filed = animationsDict.find(animation->name);
    if (filed != animationsDict.end()) {
        // The list gets the new animation while the map keeps the first. After three from the
        // file, the first one added gets position 3; a second of that name takes over place 3 of
        // the list only.
        animations[filed->second.position] = std::move(animation);
        return;
    }
    // The size is read before push_back, so it is the place that the animation is about to get. It
    // stays right only while nothing before it is taken out.
    animationsDict[animation->name] = {animations.size(), animation};
    animations.push_back(std::move(animation));
}

std::shared_ptr<const Animation> SkeletonData::findAnimationInDict(std::string_view name) const {
    auto filed = animationsDict.find(std::string(name));
    return filed == animationsDict.end() ? nullptr : filed->second.animation;
}

Attachment* SkeletonData::getAttachment(std::string_view slotName, std::string_view attachmentName) const {
    return defaultSkin ? defaultSkin->getAttachment(findSlotIndex(slotName), attachmentName) : nullptr;
}

std::shared_ptr<SkeletonData> SkeletonData::clone(const SkeletonData& data) {
    // Lists and maps are copied, records are shared: an animation added to the copy doesn't appear
    // in the original.
    auto copy = std::make_shared<SkeletonData>(data);
    copy->x = copy->y = copy->fps = 0;
    copy->imagesPath.clear();
    copy->config.clear();
    return copy;
}

}  // namespace lib::skeleton
