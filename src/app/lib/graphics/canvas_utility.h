#pragma once

#include <vector>

#include "app/lib/graphics/brushes/base_brush.h"

// Strokes and outlines as meshes of stamps: one mesh, however many stamps it has.
namespace app::canvas_utility {

using Points = std::vector<platform::Point>;

// A mesh can't have more.
constexpr std::size_t mostStamps = 16000;

struct Stamps {
    platform::Ref<platform::Mesh> mesh;  // around 0, 0; empty when there was nothing to stamp
    platform::Point middle;              // where that lies among the points
};
Stamps stamp(const Points& points, const BaseBrush& brush);

// The same for whoever places it himself.
platform::Ref<platform::Mesh> createMeshFromPoints(const Points& points, const BaseBrush& brush,
                                                   platform::Group* group = nullptr);
// A point every `spacing` units. Of the dotted one, dashes of 16 units with as much room between them are stamped; 4
// must be a multiple of its spacing.
platform::Ref<platform::Mesh> createDottedMesh(const Points& points, double spacing, const BaseBrush& brush);
platform::Ref<platform::Mesh> createContourMesh(const Points& points, double spacing, const BaseBrush& brush);

// A thin grey line, half seen through.
const BaseBrush& defaultDottedLineBrush();

// Around a picture's opaque pixels; see Poly::createByImage.
platform::Ref<platform::Mesh> createDottedContourByImage(const std::string& path, double coarseness, double spacing,
                                                         const BaseBrush& brush = defaultDottedLineBrush(),
                                                         double scale = 1);
platform::Ref<platform::Mesh> createContourByImage(const std::string& path, double coarseness, double spacing,
                                                   const BaseBrush& brush = defaultDottedLineBrush(),
                                                   double scale = 1);
// Along a path file; see genOutlineByPSD.
platform::Ref<platform::Mesh> createDottedContourByPSD(const std::string& pathFile, double spacing,
                                                       const BaseBrush& brush = defaultDottedLineBrush(),
                                                       double scale = 1);
platform::Ref<platform::Mesh> createContourByPSD(const std::string& pathFile, double spacing,
                                                 const BaseBrush& brush = defaultDottedLineBrush(), double scale = 1);

}  // namespace app::canvas_utility
