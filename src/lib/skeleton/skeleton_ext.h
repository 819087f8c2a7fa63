#pragma once

#include <functional>
#include <vector>

#include "lib/graphics/pose.h"
#include "lib/skeleton/skeleton.h"
#include "lib/skeleton/skeleton_mode.h"
#include "platform/display/shapes.h"

namespace lib::skeleton {

// A skeleton that shows its pose: display objects in one group, one for each slot that has something to draw. They are
// made when a slot first shows an attachment and from then on only follow it.
class SkeletonExt : public Skeleton {
public:
    explicit SkeletonExt(std::shared_ptr<const SkeletonData> data, platform::Group* group = nullptr,
                         SkeletonMode mode = SkeletonMode::normal);

    const platform::Ref<platform::Group> group;
    bool premultipliedAlpha = false;  // tints are multiplied by their alpha

    // The pose and its picture at once.
    void updateTransfroms();
    // Draws the pose as the last updateWorldTransform left it. Whatever the owner of an image moved, turned or scaled
    // in the meantime stays; an image that was put into another group stays there.
    void updateWorldTransformExt();

    struct MeshParams {
        std::vector<platform::Mesh::Vertex> vertices;
        std::vector<std::uint16_t> indices;
        std::string texture;
    };
    // How the display objects are made and go. nullptr = there is nothing to show for this attachment.
    std::function<platform::Ref<platform::DisplayObject>(const RegionAttachment&)> createImage;
    std::function<platform::Ref<platform::Mesh>(const Attachment&, MeshParams)> createMesh;
    std::function<void(platform::DisplayObject&)> removeImage;

    static platform::Blend toDisplayBlendMode(BlendMode mode);

private:
    struct Drawn {
        const Attachment* attachment = nullptr;
        platform::Ref<platform::DisplayObject> object;
        platform::Shape* surface = nullptr;  // the object, if it can be tinted
        Pose last;                            // as it was drawn last
        double ownScaleX = 1, ownScaleY = 1;  // what the owner made of the scale
    };

    void updateRegion(const Slot& slot, const RegionAttachment& region, Drawn& drawn);
    void updateMesh(const Slot& slot, const Attachment& attachment, const TextureRegionExt& region,
                    const std::vector<double>& uvs, const std::vector<std::uint16_t>& triangles, Drawn& drawn);
    bool isNewFor(Drawn& drawn, const Attachment& attachment);
    void forget(Drawn& drawn);
    void tint(const Slot& slot, const Attachment& attachment, Drawn& drawn);
    void keepOrder();
    static Pose poseOf(Bone& bone, const RegionAttachment& region);

    const SkeletonMode mode;
    std::vector<Drawn> images;                      // by slot
    std::vector<platform::DisplayObject*> inOrder;  // drawn in this pass
};

}  // namespace lib::skeleton
