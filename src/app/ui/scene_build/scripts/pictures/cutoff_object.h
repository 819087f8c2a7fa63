#pragma once

#include <optional>
#include <string>

#include "app/lib/graphics/shadow.h"
#include "lib/graphics/poly.h"
#include "platform/files/json.h"
#include "platform/physics/physics.h"

namespace app {

// One piece of a picture skin: an outline filled with paper, over a soft shadow. Its origin is the middle of the
// outline's box.
class CutoffObject : public platform::Group {
public:
    struct Options {
        bool noShadow = false;
        bool noCanvas = false;  // nobody will touch it
    };
    // The outline lies where the piece is to stand. Throws for one that can't be filled.
    CutoffObject(const lib::Poly& outline, const std::string& texturePath, Options options);
    CutoffObject(const lib::Poly& outline, const std::string& texturePath)
        : CutoffObject(outline, texturePath, Options()) {}
    void clearSelf();

    // Keeps its name even when the game has no such paper: the default is shown then.
    const std::string& materialName() const { return paper; }
    const std::vector<platform::Point>& shapeVertices() const { return vertices; }  // as it was cut
    platform::Point initPos() const { return startPosition; }
    const std::optional<lib::Poly>& polygon() const { return shape; }  // in own coordinates
    platform::Mesh* view() const { return surface; }
    platform::Json toData() const;

    // Small and ragged pieces can be touched a little beside their edge, too.
    bool shapeContains(double x, double y) const;
    bool polygonContains(double x, double y) const;
    platform::Bounds getContentBounds() const;

    void changeMaterial(const std::string& texturePath);

    // The dashed line around it, which lies in another group: whoever asks for it gets it aligned with the piece.
    platform::Ref<platform::Mesh> createOutline();
    void clearOutline();

    // ---- Looks ----

    void setAlpha(double alpha);  // below 1, only the paper is seen
    void showContourWhenCovered();
    void showAllWhenNotCovered();
    void shadowExpand();
    void shadowReset();
    void showSelectedOutline();
    void hideSelectedOutline();

    // Copies without a texture.
    platform::Ref<platform::Mesh> cloneMeshWithoutUV() const { return cloneMeshToRePaintShadow(1, 1); }
    platform::Ref<platform::Mesh> cloneMeshToRePaintShadow(double xScale, double yScale) const;
    platform::Ref<platform::Mesh> cloneMesh() const;
    // Its triangles as a body's, in the coordinates of the group.
    std::vector<platform::Fixture> fixturesIn(const platform::Group* group, const platform::Fixture& material) const;

private:
    static void setMaterial(platform::Shape* object, const std::string& path);
    void addTouchShape(double area, bool isTouchable);

    std::string paper;
    std::vector<platform::Point> vertices;
    platform::Point startPosition;
    std::optional<lib::Poly> shape;
    std::optional<lib::ExtraTouchArea> touchArea;
    platform::Ref<platform::Mesh> surface, highlight, outline;
    platform::Ref<Shadow> shadow;
    platform::Ref<platform::Rect> touchRect;
    bool outlineWasShown = false;  // before something covered the piece
};

}  // namespace app
