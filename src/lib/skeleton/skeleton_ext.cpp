#include "lib/skeleton/skeleton_ext.h"

#include <algorithm>

namespace lib::skeleton {

using platform::Blend;
using platform::Color;
using platform::DisplayObject;
using platform::Group;
using platform::make;
using platform::Mesh;
using platform::Ref;
using platform::Shape;
using platform::Texture;

namespace {

std::vector<double> worldVertices;  // of one attachment at a time; shared by all skeletons

Ref<Mesh> makeMesh(const Attachment&, SkeletonExt::MeshParams params) {
    Ref<Texture> texture = Texture::load(params.texture);
    if (!texture) return nullptr;
    Ref<Mesh> mesh = make<Mesh>(std::move(params.vertices), std::move(params.indices));
    mesh->fill().setTexture(texture);
    return mesh;
}

// The value that the owner of an image left, carried over to the new pose. Exact when nobody touched it.
double carried(double current, double last, double next) { return next + (current - last); }

}  // namespace

SkeletonExt::SkeletonExt(std::shared_ptr<const SkeletonData> data, Group* into, SkeletonMode mode)
    : Skeleton(std::move(data)), group(into ? Ref<Group>(into) : make<Group>()), mode(mode), images(slots.size()) {
    scaleY = -1;  // skeleton files have y up, the screen has it down
    createImage = [](const RegionAttachment& region) { return platform::newImage(region.name + ".png"); };
    createMesh = makeMesh;
    removeImage = [](DisplayObject& object) { object.removeSelf(); };
}

Blend SkeletonExt::toDisplayBlendMode(BlendMode mode) {
    switch (mode) {
        case BlendMode::additive: return Blend::add;
        case BlendMode::multiply: return Blend::multiply;
        case BlendMode::screen: return Blend::screen;
        case BlendMode::normal: break;
    }
    return Blend::normal;
}

void SkeletonExt::updateTransfroms() {
    updateWorldTransform();
    updateWorldTransformExt();
}

void SkeletonExt::updateWorldTransformExt() {
    static const std::vector<double> quadUvs(RegionAttachment::uvs.begin(), RegionAttachment::uvs.end());
    static const std::vector<std::uint16_t> quadTriangles{0, 1, 2, 2, 3, 0};

    inOrder.clear();
    for (Slot* slot : drawOrder) {
        Drawn& drawn = images[slot->data->index];
        if (!slot->attachment || !slot->bone->isActive) {
            forget(drawn);
        } else if (slot->attachment->type == AttachmentType::region) {
            auto& region = static_cast<const RegionAttachment&>(*slot->attachment);
            if (mode == SkeletonMode::normal) {
                updateRegion(*slot, region, drawn);
                continue;
            }
            auto corners = region.computeWorldVertices(*slot->bone);
            worldVertices.assign(corners.begin(), corners.end());
            updateMesh(*slot, region, region.region, quadUvs, quadTriangles, drawn);
        } else if (slot->attachment->type == AttachmentType::mesh) {
            auto& mesh = static_cast<const MeshAttachment&>(*slot->attachment);
            mesh.computeWorldVertices(*slot, worldVertices);
            updateMesh(*slot, mesh, mesh.region, mesh.uvs, mesh.triangles, drawn);
        }
    }
    keepOrder();
}

void SkeletonExt::forget(Drawn& drawn) {
    if (drawn.object) removeImage(*drawn.object);
    drawn = {};
}

// Makes room when the slot shows something else than before.
bool SkeletonExt::isNewFor(Drawn& drawn, const Attachment& attachment) {
    if (drawn.attachment == &attachment) return false;
    forget(drawn);
    drawn.attachment = &attachment;
    return true;
}

void SkeletonExt::tint(const Slot& slot, const Attachment& attachment, Drawn& drawn) {
    double alpha = static_cast<double>(color.a) * slot.color.a * attachment.color.a;
    drawn.object->setAlpha(alpha);
    if (!drawn.surface) return;
    float factor = premultipliedAlpha ? static_cast<float>(alpha) : 1;
    platform::Fill& fill = drawn.surface->fill();
    fill.color = {color.r * slot.color.r * attachment.color.r * factor,
                  color.g * slot.color.g * attachment.color.g * factor,
                  color.b * slot.color.b * attachment.color.b * factor, 1};
    fill.blend = toDisplayBlendMode(slot.data->blendMode);
}

void SkeletonExt::updateRegion(const Slot& slot, const RegionAttachment& region, Drawn& drawn) {
    bool isNew = isNewFor(drawn, region);
    if (isNew) {
        drawn.object = createImage(region);
        drawn.surface = dynamic_cast<Shape*>(drawn.object.get());
    }
    if (!drawn.object) return;
    tint(slot, region, drawn);

    DisplayObject& object = *drawn.object;
    Pose next = poseOf(*slot.bone, region);
    const Pose& last = drawn.last;
    if (isNew) {
        next.applyTo(object);
        group->insert(&object);
    } else {
        if (next.x != last.x || next.y != last.y)
            object.setPosition(carried(object.x(), last.x, next.x), carried(object.y(), last.y, next.y));
        if (next.rotation != last.rotation)
            object.setRotation(carried(object.rotation(), last.rotation, next.rotation));
        if (next.xScale != last.xScale || next.yScale != last.yScale) {
            // A scale that passes through 0 says nothing of what the owner did: that is remembered.
            if (last.xScale != 0) drawn.ownScaleX = object.xScale() / last.xScale;
            if (last.yScale != 0) drawn.ownScaleY = object.yScale() / last.yScale;
            object.setScale(drawn.ownScaleX * next.xScale, drawn.ownScaleY * next.yScale);
        }
    }
    drawn.last = next;
    inOrder.push_back(&object);
}

// An image can be turned, scaled and mirrored; the bone's shear is lost on it.
Pose SkeletonExt::poseOf(Bone& bone, const RegionAttachment& region) {
    double mirror = 1;
    for (Bone* each = &bone; each; each = each->parent) {
        each->updateAppliedTransform();
        if (each->applied.scaleX < 0) mirror = -mirror;
    }
    // The image's axes to the right and down, in the group's coordinates.
    Point right = bone.matrix().xAxis(), down = bone.matrix().yAxis() * -1;
    if (region.rotation != 0) {
        right = bone.matrix().apply(turned({1, 0}, region.rotation));
        down = bone.matrix().apply(turned({0, -1}, region.rotation));
    }
    double upright = (right.x * down.y - right.y * down.x) * mirror < 0 ? -1 : 1;

    double xScale = lengthOf(right) * mirror, yScale = lengthOf(down) * upright;
    double rotation = xScale != 0 ? angleOf(right * mirror) : angleOf(down * upright) - 90;
    Point place = bone.localToWorld({region.x, region.y});
    return {place.x, place.y, rotation, xScale * region.scaleX, yScale * region.scaleY};
}

void SkeletonExt::updateMesh(const Slot& slot, const Attachment& attachment, const TextureRegionExt& region,
                             const std::vector<double>& uvs, const std::vector<std::uint16_t>& triangles,
                             Drawn& drawn) {
    if (region.texture.empty() || triangles.empty()) return;
    std::size_t count = std::min(uvs.size(), worldVertices.size()) / 2;
    auto place = [&](std::vector<Mesh::Vertex>& vertices) {
        for (std::size_t i = 0; i < count; ++i) {
            vertices[i].x = static_cast<float>(worldVertices[i * 2]);
            vertices[i].y = static_cast<float>(worldVertices[i * 2 + 1]);
        }
    };
    if (isNewFor(drawn, attachment)) {
        std::vector<Mesh::Vertex> vertices(count);
        place(vertices);
        for (std::size_t i = 0; i < count; ++i) {
            vertices[i].u = static_cast<float>(uvs[i * 2]);
            vertices[i].v = static_cast<float>(uvs[i * 2 + 1]);
        }
        Ref<Mesh> mesh = createMesh(attachment, {std::move(vertices), triangles, region.texture});
        if (!mesh) return forget(drawn);  // the next pass tries again
        drawn.object = mesh;
        drawn.surface = mesh;
        group->insert(mesh);
    } else {
        place(static_cast<Mesh&>(*drawn.object).editVertices());
    }
    tint(slot, attachment, drawn);
    inOrder.push_back(drawn.object);
}

// The objects of this pass lie on top of the group, in draw order. Mostly they do already.
void SkeletonExt::keepOrder() {
    std::erase_if(inOrder, [this](DisplayObject* object) { return object->parent() != group; });
    int below = group->numChildren() - static_cast<int>(inOrder.size());
    bool isRight = true;
    for (std::size_t i = 0; i < inOrder.size() && isRight; ++i)
        isRight = group->child(below + static_cast<int>(i)) == inOrder[i];
    if (isRight) return;
    for (DisplayObject* object : inOrder) group->insert(object);
}

}  // namespace lib::skeleton
