#pragma once

namespace lib::skeleton {

// How a skeleton is drawn: region attachments as images, or everything as meshes.
enum class SkeletonMode { normal = 0, seperatedMesh = 1 };

}  // namespace lib::skeleton
