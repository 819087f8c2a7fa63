#pragma once

namespace lib::skeleton {

// How a skeleton is drawn: region attachments as images, everything as meshes, or neighbours that look alike as one mesh.
enum class SkeletonMode { normal = 0, seperatedMesh = 1, batchedMesh = 2 };

}  // namespace lib::skeleton
