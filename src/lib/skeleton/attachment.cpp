#include "lib/skeleton/attachment.h"

#include <cmath>

#include "lib/skeleton/angles.h"
#include "lib/skeleton/skeleton.h"

namespace lib::skeleton {

void RegionAttachment::updateOffset() {
    double cosine = std::cos(rotation * toRadians);
    double sine = std::sin(rotation * toRadians);
    double right = width / 2 * scaleX;
    double up = height / 2 * scaleY;
    const double plain[8] = {right, -up, -right, -up, -right, up, right, up};
    for (int i = 0; i < 8; i += 2) {
        corners[i] = x + plain[i] * cosine - plain[i + 1] * sine;
        corners[i + 1] = y + plain[i] * sine + plain[i + 1] * cosine;
    }
}

std::array<double, 8> RegionAttachment::computeWorldVertices(const Bone& bone) const {
    std::array<double, 8> world;
    for (int i = 0; i < 8; i += 2) {
        world[i] = corners[i] * bone.a + corners[i + 1] * bone.b + bone.worldX;
        world[i + 1] = corners[i] * bone.c + corners[i + 1] * bone.d + bone.worldY;
    }
    return world;
}

platform::Point PointAttachment::computeWorldPosition(const Bone& bone) const { return bone.localToWorld({x, y}); }

double PointAttachment::computeWorldRotation(const Bone& bone) const {
    return angleOf(bone.matrix().apply(turned({1, 0}, rotation)));
}

int VertexAttachment::deformLength() const {
    int count = static_cast<int>(vertices.size());
    return isWeighted() ? count / 3 * 2 : count;
}

void VertexAttachment::computeWorldVertices(const Slot& slot, std::vector<double>& world) const {
    world.resize(worldVerticesLength);
    const std::vector<double>& deform = slot.deform;
    bool isDeformed = !deform.empty() && static_cast<int>(deform.size()) == deformLength();

    if (!isWeighted()) {
        const std::vector<double>& local = isDeformed ? deform : vertices;
        const Bone& bone = *slot.bone;
        for (int i = 0; i + 1 < worldVerticesLength; i += 2) {
            world[i] = local[i] * bone.a + local[i + 1] * bone.b + bone.worldX;
            world[i + 1] = local[i] * bone.c + local[i + 1] * bone.d + bone.worldY;
        }
        return;
    }

    const std::vector<Bone>& all = slot.bone->skeleton->bones;
    const double* weighted = vertices.data();
    const double* moved = isDeformed ? deform.data() : nullptr;
    std::size_t at = 0;
    for (int i = 0; i + 1 < worldVerticesLength; i += 2) {
        double x = 0, y = 0;
        for (int left = bones[at++]; left > 0; --left, weighted += 3) {
            const Bone& bone = all[bones[at++]];
            double localX = weighted[0], localY = weighted[1], weight = weighted[2];
            if (moved) {
                localX += *moved++;
                localY += *moved++;
            }
            x += (localX * bone.a + localY * bone.b + bone.worldX) * weight;
            y += (localX * bone.c + localY * bone.d + bone.worldY) * weight;
        }
        world[i] = x;
        world[i + 1] = y;
    }
}

void MeshAttachment::linkTo(const MeshAttachment& parent, bool inheritsDeform) {
    deformSource = inheritsDeform ? parent.deformSource : this;
    if (&parent == this) return;
    bones = parent.bones;
    vertices = parent.vertices;
    worldVerticesLength = parent.worldVerticesLength;
    uvs = parent.uvs;
    triangles = parent.triangles;
    hullLength = parent.hullLength;
}

}  // namespace lib::skeleton
