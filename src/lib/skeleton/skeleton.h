#pragma once

#include <memory>
#include <string_view>
#include <variant>
#include <vector>

#include "lib/skeleton/bone.h"
#include "lib/skeleton/ik_constraint.h"
#include "lib/skeleton/path_constraint.h"
#include "lib/skeleton/skeleton_data.h"
#include "lib/skeleton/slot.h"
#include "lib/skeleton/transform_constraint.h"

namespace lib::skeleton {

// One posed instance of a skeleton. Animations write the bones' local poses, the slots and the constraints' values;
// updateWorldTransform then works out where everything is.
// Searches by name take the first match and answer nullptr or -1 when there is none.
class Skeleton {
public:
    explicit Skeleton(std::shared_ptr<const SkeletonData> data);
    virtual ~Skeleton() = default;
    Skeleton(const Skeleton&) = delete;
    Skeleton& operator=(const Skeleton&) = delete;

    const std::shared_ptr<const SkeletonData> data;
    std::vector<Bone> bones;
    std::vector<Slot> slots;
    std::vector<Slot*> drawOrder;  // back to front
    std::vector<IkConstraint> ikConstraints;
    std::vector<TransformConstraint> transformConstraints;
    std::vector<PathConstraint> pathConstraints;
    std::shared_ptr<const Skin> skin;
    platform::Color color;  // tint of the whole
    double time = 0;
    double x = 0, y = 0;
    double scaleX = 1, scaleY = 1;

    void update(double seconds) { time += seconds; }
    void updateWorldTransform();
    // Works out the order in which bones and constraints depend on each other.
    void updateCache();

    void setToSetupPose();
    void setBonesToSetupPose();
    void setSlotsToSetupPose();

    Bone* getRootBone() { return bones.empty() ? nullptr : &bones.front(); }
    Bone* findBone(std::string_view name);
    int findBoneIndex(std::string_view name) const { return data->findBoneIndex(name); }
    Slot* findSlot(std::string_view name);
    int findSlotIndex(std::string_view name) const;
    IkConstraint* findIkConstraint(std::string_view name);
    TransformConstraint* findTransformConstraint(std::string_view name);
    PathConstraint* findPathConstraint(std::string_view name);

    // The slots that show something of the old skin, or nothing yet, show the new skin's. Throws when there is no such
    // skin.
    void setSkin(std::string_view name);
    void setSkinByReference(std::shared_ptr<const Skin> skin);
    // Of the skin that is worn, else of the default skin.
    const Attachment* getAttachment(std::string_view slotName, std::string_view attachmentName) const;
    const Attachment* getAttachmentByIndex(int slot, std::string_view attachmentName) const;
    // "" empties the slot. Throws when there is no such slot or attachment.
    void setAttachment(std::string_view slotName, std::string_view attachmentName);

    // The box around all regions and meshes that are shown.
    struct Box {
        Point offset, size;
    };
    Box getBounds() const;

    using Updated = std::variant<Bone*, IkConstraint*, TransformConstraint*, PathConstraint*>;
    const std::vector<Updated>& getUpdateCache() const { return updated; }
    const std::vector<Bone*>& getUpdateCacheReset() const { return updateCacheReset; }

private:
    // Sorts the first constraint of this order; false when there is none.
    template <class Constraint>
    bool sortFirst(std::vector<Constraint>& constraints, int order, void (Skeleton::*sort)(Constraint&));
    bool isWanted(const ConstraintData& constraint) const;
    bool isUpdated(Bone* bone) const;
    void sortBone(Bone* bone);
    void sortReset(const std::vector<Bone*>& list);
    void sortConstrained(const std::vector<Bone*>& constrained);
    void sortIkConstraint(IkConstraint& constraint);
    void sortTransformConstraint(TransformConstraint& constraint);
    void sortPathConstraint(PathConstraint& constraint);
    void sortPathConstraintAttachment(const Skin& from, const Slot& slot);
    void sortPathConstraintAttachmentWith(const Attachment& attachment, const Slot& slot);

    std::vector<Updated> updated;   // in this order
    std::vector<Bone*> updateCacheReset;  // posed by constraints alone: they start from their local pose each time
};

}  // namespace lib::skeleton
