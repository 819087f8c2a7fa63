#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "lib/skeleton/bone_data.h"
#include "lib/skeleton/constraint_data.h"
#include "lib/skeleton/event.h"
#include "lib/skeleton/skin.h"
#include "lib/skeleton/slot_data.h"

namespace lib::skeleton {

class Animation;

// What one skeleton file says. It is read once and shared by every skeleton made from it.
// Searches take the first entry of a name; they answer nullptr or -1 when there is none.
class SkeletonData {
public:
    std::string version;  // of the editor that wrote the file
    std::string hash;
    double x = 0, y = 0, width = 0, height = 0;  // box of the setup pose
    double fps = 0;
    std::string imagesPath;
    std::string config;

    std::vector<std::shared_ptr<const BoneData>> bones;  // parents before their children
    std::vector<std::shared_ptr<const SlotData>> slots;  // in the order in which they are drawn
    std::unordered_map<std::string, int> slotNameIndices;
    std::vector<std::shared_ptr<const Skin>> skins;
    std::shared_ptr<const Skin> defaultSkin;
    std::vector<std::shared_ptr<const EventData>> events;
    std::vector<std::shared_ptr<const Animation>> animations;
    std::vector<std::shared_ptr<const IkConstraintData>> ikConstraints;
    std::vector<std::shared_ptr<const TransformConstraintData>> transformConstraints;
    std::vector<std::shared_ptr<const PathConstraintData>> pathConstraints;

    const BoneData* findBone(std::string_view name) const;
    int findBoneIndex(std::string_view name) const;
    const SlotData* findSlot(std::string_view name) const;
    int findSlotIndex(std::string_view name) const;  // of the last slot of that name
    std::shared_ptr<const Skin> findSkin(std::string_view name) const;
    std::shared_ptr<const EventData> findEvent(std::string_view name) const;
    std::shared_ptr<const Animation> findAnimation(std::string_view name) const;
    const IkConstraintData* findIkConstraint(std::string_view name) const;
    int findIkConstraintIndex(std::string_view name) const;
    const TransformConstraintData* findTransformConstraint(std::string_view name) const;
    int findTransformConstraintIndex(std::string_view name) const;
    const PathConstraintData* findPathConstraint(std::string_view name) const;
    int findPathConstraintIndex(std::string_view name) const;

    // Adds an animation made by the program, in the place of an earlier one that was added under this name.
    void addAnimation(std::shared_ptr<const Animation> animation);
    // The first animation that was added under this name; none of those read from the file.
    std::shared_ptr<const Animation> findAnimationInDict(std::string_view name) const;
    // Of the default skin.
    Attachment* getAttachment(std::string_view slotName, std::string_view attachmentName) const;
    // New lists of the same records.
    static std::shared_ptr<SkeletonData> clone(const SkeletonData& data);

private:
    struct Added {
        std::size_t position;
        std::shared_ptr<const Animation> animation;
    };
    std::unordered_map<std::string, Added> animationsDict;
};

}  // namespace lib::skeleton
