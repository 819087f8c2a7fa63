#pragma once

#include <functional>
#include <vector>

#include "lib/graphics/pose.h"
#include "lib/skeleton/skeleton.h"
#include "lib/skeleton/skeleton_mode.h"
#include "platform/display/shapes.h"

namespace lib::skeleton {

// An image that takes the corners of its region in place of a place, a turn and a scale. So it can lean.
class MeshGroup : public platform::Group {
public:
    // In the order of RegionAttachment::computeWorldVertices.
    virtual void update(const std::array<platform::Point, 4>& corners) = 0;
};

// A skeleton that shows its pose: display objects in one group, one for each slot that has something to draw. They are
// made when a slot first shows an attachment and from then on only follow it.
class SkeletonExt : public Skeleton {
public:
    explicit SkeletonExt(std::shared_ptr<const SkeletonData> data, platform::Group* group = nullptr,
                         SkeletonMode mode = SkeletonMode::normal);

    const platform::Ref<platform::Group> group;
    bool premultipliedAlpha = false;  // tints are multiplied by their alpha
    // Moves the corners of the meshes as they are drawn.
    std::function<void(platform::Mesh::Vertex&)> vertexEffect;
    int getBatches() const { return batches; }  // meshes that the last pass drew in batched mode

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
    // How the display objects are made and go (batched mode has its own). nullptr = there is nothing to show for this attachment.
    std::function<platform::Ref<platform::DisplayObject>(const RegionAttachment&)> createImage;
    std::function<platform::Ref<platform::Mesh>(const Attachment&, MeshParams)> createMesh;
    std::function<void(platform::DisplayObject&)> removeImage;

    static platform::Blend toDisplayBlendMode(BlendMode mode);

private:
    struct Look {
        platform::Color color;
        double alpha = 1;
        platform::Blend blend = platform::Blend::normal;

        void applyTo(platform::Shape& surface) const;
        friend bool operator==(const Look&, const Look&) = default;
    };
    // What a slot shows, as triangles. Its places are in the scratch list that all skeletons share.
    struct Piece {
        const TextureRegionExt* region = nullptr;  // nullptr = nothing to draw
        const std::vector<double>* uvs = nullptr;
        const std::vector<std::uint16_t>* triangles = nullptr;
    };
    struct Drawn {
        const Attachment* attachment = nullptr;
        platform::Ref<platform::DisplayObject> object;
        platform::Shape* surface = nullptr;  // the object, if it can be tinted
        MeshGroup* bent = nullptr;           // the object, if it takes its corners
        Pose last;                            // as it was drawn last
        double ownScaleX = 1, ownScaleY = 1;  // what the owner made of the scale
    };

    void updateRegion(const Slot& slot, const RegionAttachment& region, Drawn& drawn);
    void updateMesh(const Slot& slot, const Piece& piece, Drawn& drawn);
    void updateBatches();
    void flush(const std::string& texture, const Look& look);
    static Piece pieceOf(const Slot& slot);
    void writeVertices(const Piece& piece, std::vector<platform::Mesh::Vertex>& vertices, std::size_t from) const;
    bool isNewFor(Drawn& drawn, const Attachment& attachment);
    void forget(Drawn& drawn);
    Look lookOf(const Slot& slot) const;
    void tint(const Slot& slot, Drawn& drawn) const;
    void keepOrder();
    static Pose poseOf(Bone& bone, const RegionAttachment& region);

    const SkeletonMode mode;
    std::vector<Drawn> images;                      // by slot
    std::vector<platform::DisplayObject*> inOrder;  // drawn in this pass

    std::vector<platform::Ref<platform::Mesh>> meshes;  // of the batches
    int batches = 0;
};

}  // namespace lib::skeleton
