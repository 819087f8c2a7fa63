#pragma once

#include <string>
#include <vector>

#include "app/ui/scene_build/scripts/pictures/cutoff_object.h"
#include "platform/input/touch.h"

namespace app {

// A picture skin: pieces of paper, one over the other. It is saved as the list "skinData", the lowest piece first:
//     {vertices: [x1, y1, x2, y2, ...], texture: path, transform: {x, y, xScale, yScale, rotation}}
class CustomGroup : public platform::Group {
public:
    explicit CustomGroup(std::string typeName = "skin") : typeName(std::move(typeName)) {}
    void clearSelf();

    platform::Json toData() const;
    // Adds the pieces of a list. One that can't be made costs only itself.
    void fromData(const platform::Json& list);

    const std::string& getTypeName() const { return typeName; }
    std::vector<CutoffObject*> cutoffs() const;  // the lowest first

    // On top of the others. Its place on the screen stays, unless its own coordinates are meant.
    void addCutoff(CutoffObject* piece, bool keepLocal = false);
    void removeCutoff(CutoffObject* piece);

    bool shapeContains(double x, double y) const;
    bool polygonContains(double x, double y) const { return shapeContains(x, y); }
    // The middle of the pieces' corners that stand on one side, as `isThere` tells from a corner on the screen.
    platform::Point getShapeBoundaryPoint(const std::function<bool(platform::Point corner)>& isThere) const;
    std::vector<platform::Fixture> getFixturesInfo(const platform::Fixture& material) const;

    // Every move leaves the group's origin in the middle of what it shows.
    void translate(double dx, double dy) override;
    void translateTo(double x, double y);  // in the parent
    void centering() { translate(0, 0); }

    // A line or a shadow around all pieces together.
    void setOutlineVisible(bool value);
    void setDropShadowVisible(bool value);
    void clearSelectedOutline();

    void setDraggable(const void* key, const std::function<bool(CutoffObject*, platform::TouchEvent&)>& touch);
    void onSystemResume();

private:
    platform::Point middleInParent() const;
    void createSilhouette();

    std::string typeName;
    platform::Ref<platform::Rect> silhouette;
    platform::Ref<platform::Canvas> silhouetteTexture;
};

}  // namespace app
