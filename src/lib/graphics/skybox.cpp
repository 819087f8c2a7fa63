#include "lib/graphics/skybox.h"

#include "lib/screen.h"
#include "platform/drawing/load_ahead.h"

namespace lib {

using platform::Mesh;

namespace {

constexpr double focalLength = 1250;  // content units from the eye to the screen

// The corner of each face at u, v = -1 or 1 of its picture.
struct Side {
    const char* name;
    Vec3 (*corner)(double u, double v);
};
constexpr std::array<Side, 6> sides{{
    {"front", [](double u, double v) { return Vec3{u, v, 1}; }},
    {"left", [](double u, double v) { return Vec3{-1, v, u}; }},
    {"right", [](double u, double v) { return Vec3{1, v, -u}; }},
    {"top", [](double u, double v) { return Vec3{u, -1, v}; }},
    {"bottom", [](double u, double v) { return Vec3{u, 1, -v}; }},
    {"back", [](double u, double v) { return Vec3{-u, v, -1}; }},
}};

}  // namespace

Skybox::Skybox(const std::string& folder, const std::string& ext) {
    std::vector<std::string> files;
    for (const Side& side : sides) files.push_back(folder + "/" + side.name + ext);
    platform::loadAhead(files);
    for (std::size_t i = 0; i < faces.size(); ++i) {
        faces[i].corners = {sides[i].corner(-1, -1), sides[i].corner(1, -1), sides[i].corner(1, 1),
                            sides[i].corner(-1, 1)};
        auto texture = platform::Texture::load(files[i]);
        if (!texture) continue;
        faces[i].mesh = add<Mesh>(std::vector<Mesh::Vertex>{{0, 0, 0, 0}, {0, 0, 1, 0}, {0, 0, 1, 1}, {0, 0, 0, 1}},
                                  std::vector<std::uint16_t>{0, 1, 2, 0, 2, 3});
        faces[i].mesh->fill().setTexture(texture);
    }
    render();
}

void Skybox::rotate(Vec3 axis, double radians) {
    for (Face& face : faces)
        for (Vec3& corner : face.corners) corner = corner.rot_around(axis, radians);
}

void Skybox::render() {
    for (Face& face : faces) {
        if (!face.mesh) continue;
        std::vector<Mesh::Vertex>& vertices = face.mesh->editVertices();
        for (std::size_t i = 0; i < vertices.size(); ++i) {
            // The picture is projected, and cut off behind the eye, by the graphics side.
            const Vec3& corner = face.corners[i];
            vertices[i].x = static_cast<float>(corner.x * focalLength + screen::CX * corner.z);
            vertices[i].y = static_cast<float>(corner.y * focalLength + screen::CY * corner.z);
            vertices[i].q = static_cast<float>(corner.z);
        }
    }
}

}  // namespace lib
