#pragma once

#include <deque>

#include "app/lib/graphics/base_canvas.h"
#include "app/lib/graphics/spare/canvas.h"

// Kinds of BaseCanvas. Each says only what it does otherwise.
namespace app {

// Paints into a texture that others may show, too.
class RenderTextureCanvas : public BaseCanvas {
public:
    RenderTextureCanvas(double width, double height, std::optional<BaseBrush> brush = {},
                        platform::Ref<platform::Canvas> texture = {});
    void onSystemResume();  // pictures drawn at run time may be lost
    platform::Canvas* renderTexture() const { return texture; }

protected:
    RenderTextureCanvas(Surface surface, std::optional<BaseBrush> brush) : BaseCanvas(surface, std::move(brush)) {}
};

// Shows it on a mesh, whose corners may be moved.
class MeshCanvas : public RenderTextureCanvas {
public:
    MeshCanvas(double width, double height, platform::Ref<platform::Mesh> mesh);
    std::vector<platform::Mesh::Vertex>& path() { return mesh->editVertices(); }

private:
    platform::Ref<platform::Mesh> mesh;
};

// Draws a line that the program gives.
class ShapeCanvas : public BaseCanvas {
public:
    using BaseCanvas::BaseCanvas;
    void drawShape(const Points& line);
    void clearPoints() { points.clear(); }
};

// Draws a stroke on an overlay first, and lays it over the picture as a whole, at the brush's totalAlpha. Tells of its
// strokes as `Canvas` does.
class TestCanvas : public BaseCanvas {
public:
    TestCanvas(double width, double height, std::optional<BaseBrush> brush = {});
    void pushTexture();  // from now on, strokes go to the overlay
    void popTexture();   // it becomes a part of the picture; an eraser has none
    void scale(double xFactor, double yFactor) override;
    void paint(platform::DisplayObject* object, double x, double y) override;
    void invalidate() override;
    bool touch(platform::TouchEvent& event) override;
    void clear() override;
    void onSystemResume();
    void clearSelf() { removeSelf(); }

private:
    platform::Ref<platform::Canvas> standInTexture;
    platform::Ref<platform::Rect> standInView;
    platform::Point before;
    bool isPushed = false;
};

// Only the last ten meshes of a stroke are seen, the older the fainter. All canvases of this kind share one rectangle.
class TracerCanvas : public BaseCanvas {
public:
    TracerCanvas(double width, double height, std::optional<BaseBrush> brush = {});
    virtual void setTexture(platform::Ref<platform::Canvas> texture, platform::Ref<platform::Group> tracerGroup);
    virtual void setLastPoint(double x, double y) { lastP = platform::Point{x, y}; }
    virtual void drawPointsEnd();
    virtual void onSystemResume();
    void paint(platform::DisplayObject* object, double x, double y) override;
    void drawPoints() override;
    void addPoint(double x, double y) override;
    void invalidate() override;
    std::size_t numObjects() const { return objects.size(); }

private:
    static Surface sharedRect(double width, double height);
    void showTrail();
    std::deque<platform::Ref<platform::DisplayObject>> objects;
    platform::Ref<platform::Group> tracerGroup;
};

// The same face for a place without trails.
class FakeTracerCanvas : public TracerCanvas {
public:
    using TracerCanvas::TracerCanvas;
    void setTexture(platform::Ref<platform::Canvas>, platform::Ref<platform::Group>) override {}
    void setLastPoint(double, double) override {}
    void paint(platform::DisplayObject*, double, double) override {}
    void drawPoints() override {}
    void addPoint(double, double) override {}
    void draw(double, double) override {}
    void invalidate() override {}
    void drawPointsEnd() override {}
    void onSystemResume() override {}
};

}  // namespace app
