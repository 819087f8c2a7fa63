#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/display/display.h"

namespace platform {

// Objects with a surface. All of them are centred on their position unless the anchor says otherwise. A stroke runs
// along the middle of the edge and does not count for the size.
class Shape : public DisplayObject {
public:
    Fill& fill() { return paintFill; }
    const Fill& fill() const { return paintFill; }
    void setFillColor(Color color) { paintFill.color = color; }

    Color strokeColor{1, 1, 1, 1};
    double strokeWidth = 0;

protected:
    Fill paintFill;
};

class Rect : public Shape {
public:
    Rect(double width, double height) : rectWidth(width), rectHeight(height) {}
    Rect(double x, double y, double width, double height) : Rect(width, height) { setPosition(x, y); }
    void setSize(double width, double height) override;
    void paint(Painter& painter) override;

    double cornerRadius = 0;

protected:
    Bounds measure() const override;

private:
    double rectWidth, rectHeight;
};

// A rectangle that shows a picture. newImage answers nullptr when the file is missing or broken.
Ref<Rect> newImage(const std::string& path, Folder folder = Folder::resource);  // at its natural size
Ref<Rect> newImageRect(const std::string& path, double width, double height, Folder folder = Folder::resource);

class Circle : public Shape {
public:
    explicit Circle(double radius) : circleRadius(radius) {}
    double radius() const { return circleRadius; }
    void paint(Painter& painter) override;
    bool hits(Point local) const override;

protected:
    Bounds measure() const override;

private:
    double circleRadius;
};

// A line through points, in own coordinates. Its colour and width are the stroke's.
class Line : public Shape {
public:
    explicit Line(std::vector<Point> points, double width = 1);
    void paint(Painter& painter) override;

protected:
    Bounds measure() const override;

private:
    std::vector<Point> points;
};

// Triangles. Vertices stay at the coordinates given (no recentring). Texture coordinates may repeat.
class Mesh : public Shape {
public:
    struct Vertex {
        float x = 0, y = 0;
        float u = 0, v = 0;
        float r = 1, g = 1, b = 1, a = 1;  // multiplied with the fill's colour
        // Homogeneous, for pictures in perspective: the corner stands at x / q, y / q. What lies behind the viewer
        // (q <= 0) is cut off.
        float q = 1;
    };
    Mesh(std::vector<Vertex> vertices, std::vector<std::uint16_t> indices);

    std::vector<Vertex>& editVertices();  // marks them as changed
    const std::vector<Vertex>& vertices() const { return corners; }
    const std::vector<std::uint16_t>& indices() const { return triangles; }
    void setIndices(std::vector<std::uint16_t> indices);
    void paint(Painter& painter) override;
    bool hits(Point local) const override;  // within a triangle

protected:
    Bounds measure() const override;

private:
    std::vector<Vertex> corners;
    std::vector<std::uint16_t> triangles;
};

// Plays the frames of a sheet.
class Sprite : public Rect {
public:
    struct Sequence {
        std::string name;
        std::vector<int> frames;  // from 1; repeats allowed
        double time = 1000;       // ms for one pass
        int loopCount = 0;        // 0 = endless
        Ref<Texture> sheet;       // of its own, if any
    };
    Sprite(Ref<Texture> sheet, std::vector<Frame> frames, std::vector<Sequence> sequences);

    void setSequence(const std::string& name);
    void setFrame(int number);  // of the current sequence, from 1
    void play();
    void pause();
    double timeScale = 1;
    std::function<void()> onEnded;  // the last pass is over

protected:
    void onRemove() override;

private:
    void advance(double ms);
    void show();
    Ref<Texture> sheet;
    std::vector<Frame> frames;
    std::vector<Sequence> sequences;
    int sequence = 0;
    double elapsed = 0;
    bool playing = false;
};

// A group drawn into one texture and shown as one object: its fill's colour, effect and alpha work on the whole.
class Snapshot : public Rect {
public:
    Snapshot(double width, double height);
    Group* group() const { return content.get(); }
    void invalidate() { dirty = true; }  // draws the group again before it is shown next
    void paint(Painter& painter) override;

protected:
    ~Snapshot() override;

private:
    void drawContent(double pixelsPerUnit);

    Ref<Group> content;
    Ref<Canvas> canvas;
    bool dirty = true;
};

enum class Align { left, centre, right };

struct TextOptions {
    std::string font = "sans";
    double size = 32;
    double wrapWidth = 0;  // 0 = one line for each line of the text
    Align align = Align::centre;
};

// A text of one or more lines, shaped and drawn with the system's fonts, with a fall-back for every script and emoji.
// Fonts are named by family ("sans", "sans bold") or by file in the resource folder ("assets/fonts/round.ttf").
class Text : public Shape {
public:
    explicit Text(std::string text, TextOptions options = {});
    const std::string& text() const { return content; }
    void setText(std::string text);
    // Where a caret before this byte of the text stands, from the text's upper left corner.
    Point caret(std::size_t byte) const;
    void setFontSize(double size);
    double fontSize() const { return options.size; }
    void paint(Painter& painter) override;

protected:
    ~Text() override;
    Bounds measure() const override;

private:
    struct Look;
    std::string content;
    TextOptions options;
    std::unique_ptr<Look> look;
};

}  // namespace platform
