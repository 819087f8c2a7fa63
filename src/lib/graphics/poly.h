#pragma once

#include <optional>
#include <string>
#include <vector>

#include "lib/polygon/polygon.h"
#include "platform/display/shapes.h"
#include "platform/files/json.h"
#include "platform/physics/physics.h"

namespace lib {

// The outline of a part or of a cut piece, in the coordinates of its target. Questions are asked in content
// coordinates; a Poly without a target answers them for the stage.
class Poly {
public:
    explicit Poly(std::vector<Point> vertices, platform::DisplayObject* target = nullptr);

    // From a saved list x1, y1, x2, y2, ...; nothing when it is no outline: too short, an odd number, crossing itself.
    static std::optional<Poly> fromJson(const platform::Json& vertices, platform::DisplayObject* target = nullptr);

    // The outline of a picture that is shown with its middle at 0, 0, and the picture's size: from the file beside it
    // ("tube_outline.json") or from its opaque pixels, which it leaves by an eighth of the coarseness at most. A
    // picture without one gives its box. Paths are those of imageMaker(): of a sprite it is the first frame.
    struct Outline {
        std::vector<Point> points;
        Point wh;
    };
    static Outline genOutlineByImage(const std::string& path, double coarseness, double scale = 1);
    // Of whatever frame a sprite shows, or of anything else with a picture.
    static Outline genOutlineBySprite(const platform::Rect& sprite, double coarseness, double scale = 1);

    static Poly createByImage(const std::string& path, double coarseness, platform::DisplayObject* target,
                              double scale = 1);
    static Poly createBySprite(const platform::Rect& sprite, double coarseness, platform::DisplayObject* target,
                               double scale = 1);
    static Poly createByWH(double width, double height, platform::DisplayObject* target, double scale = 1);
    static Poly createByBox(const std::string& path, platform::DisplayObject* target, double scale = 1);
    // Along a path file; see genOutlineByPSD.
    static Poly createByPSD(const std::string& pathFile, platform::DisplayObject* target, double scale = 1);
    // All polygons of a text file: "x,y;x,y;x,y|x,y;...". What is no number counts as 0.
    static std::vector<Poly> createOffset(const std::string& file, platform::DisplayObject* target, double scale = 1);

    const std::vector<Point>& vertices() const { return given; }  // as they came
    const Polygon& polygon() const { return shape; }
    const std::vector<Point>& getPolygonVertices() const { return shape.vertices(); }
    Point getCenter() const { return shape.centroid(); }
    platform::Bounds getBounds() const { return shape.bbox(); }
    void attachTo(platform::DisplayObject* newTarget) { target = newTarget; }
    Poly cloneAndTranslate(double dx, double dy) const;

    // Of what it was made from: the picture's size and file. Empty for a list of points.
    Point wh;
    std::string filePath;

    // Fixtures that fill it, for an object in this group at its 0, 0; each is like the one given.
    std::vector<platform::Fixture> toTriangles(const platform::Group* group, const platform::Fixture& like = {}) const;
    // Its triangles. The corners of a texture lie on those of the visible area.
    platform::Ref<platform::Mesh> convertToMesh() const;

    Point toContent(Point own) const;  // as seen on the screen
    bool contains(double x, double y) const;
    bool containsPolygon(const Poly& other, double scale = 1) const;
    // Whether others hide it: more than 90 % of its corners, drawn in to `scale`, lie within one of them.
    bool containsByPolygons(const std::vector<const Poly*>& others, double scale = 1) const;

    // Where the segment first meets an edge, in the target's coordinates, and the edge's corners, from 0.
    struct Hit {
        Point point;
        std::size_t from, to;
    };
    std::optional<Hit> findIntersection(Point p1, Point p2) const;

private:
    Point toLocal(Point content) const;
    std::vector<Point> onScreen(double scale) const;

    std::vector<Point> given;
    Polygon shape;
    platform::Weak<platform::DisplayObject> target;
};

// A larger area to touch: the outline and a band along each of its longer edges, which reaches `width` inwards and 20
// units outwards.
struct ExtraTouchArea {
    std::vector<Poly> arrays;
    bool contains(double x, double y) const;
};
ExtraTouchArea createExtraTouchArea(const Poly& poly, platform::DisplayObject* target, double width);

}  // namespace lib
