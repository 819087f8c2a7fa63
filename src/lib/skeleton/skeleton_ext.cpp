/*
 * Turns the pose of a skeleton into display objects. In batched mode, neighbouring slots with the
 * same texture and look are gathered into common meshes; otherwise each slot keeps its own object,
 * an image for a region in normal mode and a mesh for the rest. pieceOf leaves a slot's corners in
 * a list that all skeletons share, and writeVertices reads them from there, so the two must follow
 * each other with no other pieceOf between. The pose has to be worked out before it is drawn,
 * which updateTransfroms does in one go.
 */
#include "lib/skeleton/skeleton_ext.h"

#include <algorithm>
#include <limits>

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

// Scratch lists that all skeletons share.
std::vector<double> worldVertices;  // of one attachment at a time
// Both gather the batch that is being built. Being shared, they allow only one skeleton to be
// drawn at a time.
std::vector<Mesh::Vertex> batchVertices;
std::vector<std::uint16_t> batchTriangles;

Ref<Mesh> makeMesh(const Attachment&, SkeletonExt::MeshParams params) {
    Ref<Texture> texture = Texture::load(params.texture);
    // A texture that doesn't load gives no mesh; updateMesh then asks again in the next pass.
    if (!texture) return nullptr;
    Ref<Mesh> mesh = make<Mesh>(std::move(params.vertices), std::move(params.indices));
    mesh->fill().setTexture(texture);
    return mesh;
}

// The value that the owner of an image left, carried over to the new pose. Exact when nobody touched it.
double carried(double current, double last, double next) { return next + (current - last); }

}  // namespace

// The base class has made the slots by the time images takes its size from them. A slot's record
// index is its place in images, so it must be below that size.
SkeletonExt::SkeletonExt(std::shared_ptr<const SkeletonData> data, Group* into, SkeletonMode mode)
    : Skeleton(std::move(data)), group(into ? Ref<Group>(into) : make<Group>()), mode(mode), images(slots.size()) {
    scaleY = -1;  // skeleton files have y up, the screen has it down
    // These are defaults that may be replaced. A new createImage or createMesh counts only for
    // objects made from then on.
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
    if (mode == SkeletonMode::batchedMesh) return updateBatches();
    inOrder.clear();
    for (Slot* slot : drawOrder) {
        Drawn& drawn = images[slot->data->index];
        if (!slot->attachment || !slot->bone->isActive)
            forget(drawn);
        else if (mode == SkeletonMode::normal && slot->attachment->type == AttachmentType::region)
            updateRegion(*slot, static_cast<const RegionAttachment&>(*slot->attachment), drawn);
        else if (const Piece piece = pieceOf(*slot); piece.region)
            updateMesh(*slot, piece, drawn);
    }
    keepOrder();
}

void SkeletonExt::forget(Drawn& drawn) {
    if (drawn.object) removeImage(*drawn.object);
    // Also forgets the last pose and the owner's scale, so the next object in this slot starts
    // afresh.
    drawn = {};
}

// Makes room when the slot shows something else than before.
bool SkeletonExt::isNewFor(Drawn& drawn, const Attachment& attachment) {
    // Attachments are told apart by address, not by name: two of the same name still make a new
    // object.
    if (drawn.attachment == &attachment) return false;
    forget(drawn);
    drawn.attachment = &attachment;
    return true;
}

SkeletonExt::Look SkeletonExt::lookOf(const Slot& slot) const {
    const Color& own = slot.attachment->color;
    double alpha = static_cast<double>(color.a) * slot.color.a * own.a;
    // The alpha is handed on separately and the colour's own is left at 1. Skeleton 0.5, slot 1
    // and attachment 0.5 make an alpha of 0.25; when premultiplied, a red of 1 becomes 0.25 as
    // well.
    float factor = premultipliedAlpha ? static_cast<float>(alpha) : 1;
    return {{color.r * slot.color.r * own.r * factor, color.g * slot.color.g * own.g * factor,
             color.b * slot.color.b * own.b * factor, 1},
            alpha,
            toDisplayBlendMode(slot.data->blendMode)};
}

void SkeletonExt::Look::applyTo(Shape& surface) const {
    surface.setAlpha(alpha);
    surface.fill().color = color;
    surface.fill().blend = blend;
}

void SkeletonExt::tint(const Slot& slot, Drawn& drawn) const {
    const Look look = lookOf(slot);
    // An object that is no Shape has no fill to colour or blend, so it only takes the alpha.
    if (drawn.surface)
        look.applyTo(*drawn.surface);
    else
        drawn.object->setAlpha(look.alpha);
}

void SkeletonExt::updateRegion(const Slot& slot, const RegionAttachment& region, Drawn& drawn) {
    bool isNew = isNewFor(drawn, region);
    if (isNew) {
        drawn.object = createImage(region);
        drawn.surface = dynamic_cast<Shape*>(drawn.object.get());
        drawn.bent = dynamic_cast<MeshGroup*>(drawn.object.get());
    }
    // isNewFor has noted the attachment already, so createImage isn't asked again until the slot
    // has shown something else or nothing.
    if (!drawn.object) return;
    tint(slot, drawn);

    DisplayObject& object = *drawn.object;
    // The corners carry the bone's shear, which a Pose can't. They are set afresh each time, so
    // nothing is carried over here.
    if (drawn.bent) {
        const auto world = region.computeWorldVertices(*slot.bone);
        drawn.bent->update({{{world[0], world[1]}, {world[2], world[3]}, {world[4], world[5]}, {world[6], world[7]}}});
        if (isNew) group->insert(&object);
        inOrder.push_back(&object);
        return;
    }
    Pose next = poseOf(*slot.bone, region);
    const Pose& last = drawn.last;
    if (isNew) {
        next.applyTo(object);
        group->insert(&object);
    } else {
        // Only what the pose changed is written. If x was drawn at 10, the owner moved it to 15
        // and the pose now says 12, it lands at 17.
        if (next.x != last.x || next.y != last.y)
            object.setPosition(carried(object.x(), last.x, next.x), carried(object.y(), last.y, next.y));
        if (next.rotation != last.rotation)
            object.setRotation(carried(object.rotation(), last.rotation, next.rotation));
        if (next.xScale != last.xScale || next.yScale != last.yScale) {
            // A scale that passes through 0 says nothing of what the owner did: that is remembered.
            if (last.xScale != 0) drawn.ownScaleX = object.xScale() / last.xScale;
            if (last.yScale != 0) drawn.ownScaleY = object.yScale() / last.yScale;
            // The owner's share is a factor, not a difference. Drawn at 2 and set to 3 by the
            // owner, it is 1.5, so a next scale of 4 gives 6. If the pose goes through 0 on the
            // way, the 1.5 from before is used.
            object.setScale(drawn.ownScaleX * next.xScale, drawn.ownScaleY * next.yScale);
        }
    }
    drawn.last = next;
    inOrder.push_back(&object);
}

// An image can be turned, scaled and mirrored; the bone's shear is lost on it.
Pose SkeletonExt::poseOf(Bone& bone, const RegionAttachment& region) {
    // Lengths have no sign, so mirroring is counted along the chain of parents: two negative
    // scales cancel out. updateAppliedTransform comes first so that the applied scale can be
    // relied on.
    double mirror = 1;
    for (Bone* each = &bone; each; each = each->parent) {
        each->updateAppliedTransform();
        if (each->applied.scaleX < 0) mirror = -mirror;
    }
    // The image's axes to the right and down, in the group's coordinates.
    Point right = bone.matrix().xAxis(), down = bone.matrix().yAxis() * -1;
    // The region's own turn happens in the bone's space, so it has to come before the bone's
    // matrix.
    if (region.rotation != 0) {
        right = bone.matrix().apply(turned({1, 0}, region.rotation));
        down = bone.matrix().apply(turned({0, -1}, region.rotation));
    }
    // The cross product tells whether down lies on the expected side of right, once mirroring is
    // taken out. With right (-2, 0), down (0, 3) and mirror -1 it is -6 * -1 = 6, so upright is 1.
    double upright = (right.x * down.y - right.y * down.x) * mirror < 0 ? -1 : 1;

    double xScale = lengthOf(right) * mirror, yScale = lengthOf(down) * upright;
    // For the same axes the scales are -2 and 3, and right * mirror is (2, 0), a rotation of 0. An
    // image squeezed to no width has no direction to the right, so its angle comes from down,
    // which is 90 degrees further on.
    double rotation = xScale != 0 ? angleOf(right * mirror) : angleOf(down * upright) - 90;
    Point place = bone.localToWorld({region.x, region.y});
    return {place.x, place.y, rotation, xScale * region.scaleX, yScale * region.scaleY};
}

SkeletonExt::Piece SkeletonExt::pieceOf(const Slot& slot) {
    // Static because a Piece only points to its lists. All regions share this square, cut in two
    // along the line between corners 0 and 2.
    static const std::vector<double> quadUvs(RegionAttachment::uvs.begin(), RegionAttachment::uvs.end());
    static const std::vector<std::uint16_t> quadTriangles{0, 1, 2, 2, 3, 0};

    Piece piece;
    if (slot.attachment->type == AttachmentType::region) {
        auto& region = static_cast<const RegionAttachment&>(*slot.attachment);
        const auto corners = region.computeWorldVertices(*slot.bone);
        worldVertices.assign(corners.begin(), corners.end());
        piece = {&region.region, &quadUvs, &quadTriangles};
    } else if (slot.attachment->type == AttachmentType::mesh) {
        auto& mesh = static_cast<const MeshAttachment&>(*slot.attachment);
        mesh.computeWorldVertices(slot, worldVertices);
        piece = {&mesh.region, &mesh.uvs, &mesh.triangles};
    }
    // A null region is the callers' sign to draw nothing. Other attachment types end the same way,
    // as they never set one.
    if (piece.region && (piece.region->texture.empty() || piece.triangles->empty())) piece.region = nullptr;
    return piece;
}

void SkeletonExt::writeVertices(const Piece& piece, std::vector<Mesh::Vertex>& vertices, std::size_t from) const {
    const TextureRegionExt& region = *piece.region;
    // Only a plain region with four corners may be trimmed; others keep their places.
    const bool isQuad = !region.isMeshRegion && worldVertices.size() == 8;
    const auto corners = region.corners();
    const auto place = [](std::size_t i) { return Point{worldVertices[i * 2], worldVertices[i * 2 + 1]}; };
    for (std::size_t i = from; i < vertices.size(); ++i) {
        const std::size_t own = i - from;
        Point at = place(own), uv{(*piece.uvs)[own * 2], (*piece.uvs)[own * 2 + 1]};
        if (isQuad) {  // its empty edges may have been cut off
            uv = corners[own];
            // Corner 2 is where u and v are 0, corner 3 lies along u and corner 1 along v. With
            // these at (0, 0), (100, 0) and (0, 50), a uv of (0.1, 0.5) lands at (10, 25).
            at = place(2) + (place(3) - place(2)) * uv.x + (place(1) - place(2)) * uv.y;
        }
        // Only now, since the place above needs the uv as it was within the region.
        uv = region.apply(uv.x, uv.y);
        Mesh::Vertex& vertex = vertices[i];
        vertex.x = static_cast<float>(at.x);
        vertex.y = static_cast<float>(at.y);
        vertex.u = static_cast<float>(uv.x);
        vertex.v = static_cast<float>(uv.y);
        // Gets the finished vertex. In a slot's own mesh, a change to u or v counts only when the
        // mesh is made; later passes take just x and y.
        if (vertexEffect) vertexEffect(vertex);
    }
}

void SkeletonExt::updateMesh(const Slot& slot, const Piece& piece, Drawn& drawn) {
    // Two numbers make a point, and the shorter list sets the limit so that neither is read past
    // its end.
    std::size_t count = std::min(piece.uvs->size(), worldVertices.size()) / 2;
    if (isNewFor(drawn, *slot.attachment)) {
        std::vector<Mesh::Vertex> vertices(count);
        writeVertices(piece, vertices, 0);
        Ref<Mesh> mesh = createMesh(*slot.attachment, {std::move(vertices), *piece.triangles, piece.region->texture});
        if (!mesh) return forget(drawn);  // the next pass tries again
        drawn.object = mesh;
        drawn.surface = mesh;
        group->insert(mesh);
    } else {
        // Whoever made the mesh may have given it texture coordinates of its own: they stay.
        static std::vector<Mesh::Vertex> fresh;
        fresh.resize(count);
        writeVertices(piece, fresh, 0);
        // The cast holds because the mode never changes: the same attachment takes the same route
        // in every pass, so what is kept for it here came from createMesh.
        std::vector<Mesh::Vertex>& vertices = static_cast<Mesh&>(*drawn.object).editVertices();
        // createMesh may have returned a mesh with another number of vertices.
        for (std::size_t i = 0; i < std::min(count, vertices.size()); ++i) {
            vertices[i].x = fresh[i].x;
            vertices[i].y = fresh[i].y;
        }
    }
    tint(slot, drawn);
    inOrder.push_back(drawn.object);
}

// ---- Batches ----

void SkeletonExt::updateBatches() {
    batches = 0;
    batchVertices.clear();
    batchTriangles.clear();
    std::string texture;
    Look look;
    for (Slot* slot : drawOrder) {
        if (!slot->attachment || !slot->bone->isActive) continue;
        const Piece piece = pieceOf(*slot);
        if (!piece.region) continue;
        const Look own = lookOf(*slot);
        const std::size_t count = std::min(piece.uvs->size(), worldVertices.size()) / 2;
        // Indices have 16 bits. With 65530 vertices gathered, 4 more still fit, but 8 more would
        // make 65538 and start a new batch.
        const bool isFull = batchVertices.size() + count > std::numeric_limits<std::uint16_t>::max();
        // Only neighbours in the draw order are joined, so nothing changes its depth. The first
        // piece comes through here too, when flush has nothing to draw yet.
        if (piece.region->texture != texture || !(own == look) || isFull) {
            flush(texture, look);
            texture = piece.region->texture;
            look = own;
        }
        const std::size_t from = batchVertices.size();
        batchVertices.resize(from + count);
        writeVertices(piece, batchVertices, from);
        // Triangles count from their own piece's first vertex: if 4 vertices are there already, 0,
        // 1, 2 become 4, 5, 6.
        for (const std::uint16_t corner : *piece.triangles)
            batchTriangles.push_back(static_cast<std::uint16_t>(from + corner));
    }
    // The last batch has no successor to set it off.
    flush(texture, look);
    // Meshes left from a pass with more batches would otherwise go on showing old parts.
    for (std::size_t i = batches; i < meshes.size(); ++i) meshes[i]->removeSelf();
    meshes.resize(batches);
}

void SkeletonExt::flush(const std::string& texture, const Look& look) {
    if (batchVertices.empty()) return;
    // Meshes are used again from pass to pass. A new one is made only when they run out, and it
    // goes on top, so their order stays that of the batches.
    if (batches == static_cast<int>(meshes.size())) {
        meshes.push_back(make<Mesh>(batchVertices, batchTriangles));
        group->insert(meshes.back());
    }
    Mesh& mesh = *meshes[batches++];
    // Copied, not moved, so the shared list keeps its memory for the next batch.
    mesh.editVertices() = batchVertices;
    if (mesh.indices() != batchTriangles) mesh.setIndices(batchTriangles);
    if (!mesh.fill().texture() || mesh.fill().texture()->path() != texture) mesh.fill().setTexture(Texture::load(texture));
    look.applyTo(mesh);
    batchVertices.clear();
    batchTriangles.clear();
}

// The objects of this pass lie on top of the group, in draw order. Mostly they do already.
void SkeletonExt::keepOrder() {
    // An image that its owner put into another group must not be pulled back by the insert below.
    std::erase_if(inOrder, [this](DisplayObject* object) { return object->parent() != group; });
    // Everything else in the group belongs underneath: with 10 children and 4 drawn, places 6 to 9
    // are compared.
    int below = group->numChildren() - static_cast<int>(inOrder.size());
    bool isRight = true;
    for (std::size_t i = 0; i < inOrder.size() && isRight; ++i)
        isRight = group->child(below + static_cast<int>(i)) == inOrder[i];
    if (isRight) return;
    // Inserting them one after another leaves the last one on top.
    for (DisplayObject* object : inOrder) group->insert(object);
}

}  // namespace lib::skeleton
