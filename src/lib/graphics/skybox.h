#pragma once

#include <array>
#include <string>

#include "lib/math/vec3.h"
#include "platform/display/shapes.h"

namespace lib {

// The inside of a cube with a picture on each side, seen from its middle: a background that turns in space. The
// pictures are front, left, right, top, bottom and back of the folder.
class Skybox : public platform::Group {
public:
    explicit Skybox(const std::string& folder, const std::string& ext = ".png");

    void rotate(Vec3 axis, double radians);  // about an axis of length 1; turns add up
    void render();                           // shows what was turned
    using platform::Group::rotate;

private:
    struct Face {
        std::array<Vec3, 4> corners;
        platform::Ref<platform::Mesh> mesh;
    };
    std::array<Face, 6> faces;
};

}  // namespace lib
