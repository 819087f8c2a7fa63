#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "platform/basics/object.h"
#include "platform/files/folder.h"

namespace platform {

class DisplayObject;

// A part of a sheet, in pixels of the sheet's listed size.
struct Frame {
    double x = 0, y = 0, width = 0, height = 0;
    double sheetWidth = 0, sheetHeight = 0;  // 0 = the texture's own size
};

enum class Wrap { clamp, repeat };

// Pixels that fills show. They live as long as somebody holds the texture; a cache that lets go of one never blanks
// what is on the screen.
class Texture : public Object {
public:
    // nullptr and one log line when the file is missing or broken. The same file is read once while it is in use.
    static Ref<Texture> load(const std::string& path, Folder folder = Folder::resource, Wrap wrap = Wrap::clamp);
    // RGBA bytes with straight alpha, top row first.
    static Ref<Texture> fromPixels(int width, int height, const std::uint8_t* rgba, Wrap wrap = Wrap::clamp);
    static Ref<Texture> fromPremultiplied(int width, int height, std::vector<std::uint8_t> rgba,
                                          Wrap wrap = Wrap::clamp);
    // The next load() reads the file again: it was written anew. Whoever shows the old picture keeps it.
    static void forget(const std::string& path, Folder folder);

    // Size in content units.
    double width() const { return unitWidth; }
    double height() const { return unitHeight; }
    int pixelWidth() const { return pixelsAcross; }
    int pixelHeight() const { return pixelsDown; }
    const std::string& path() const { return file; }
    // One picture of a sheet as a picture of its own, made once; nullptr when it isn't a part of this one.
    Texture* cut(const Frame& frame) const;

    struct Pixels;  // the graphics side
    Pixels* pixels() const { return data.get(); }

protected:
    Texture();
    ~Texture() override;
    void hold(int pixelWidth, int pixelHeight, Wrap wrap);

    double unitWidth = 0, unitHeight = 0;
    int pixelsAcross = 0, pixelsDown = 0;
    std::string file;
    std::shared_ptr<Pixels> data;
};

std::uint64_t textureMemory();  // bytes of all pictures that somebody holds

// A texture to draw into. 0, 0 of what is drawn lies in its middle.
class Canvas : public Texture {
public:
    // Size in content units, and in pixels where that differs (0 = one pixel a unit times the screen's density).
    static Ref<Canvas> create(double width, double height, int pixelWidth = 0, int pixelHeight = 0);

    void draw(DisplayObject* object);  // takes the object over and draws it at the next refresh
    void refresh();                    // draws what is new over what is there
    void redraw();                     // clears, then draws everything kept
    void clear();
    void discardObjects();             // the pixels stay

protected:
    Canvas();
    ~Canvas() override;
    struct State;
    std::unique_ptr<State> state;
};

// Draws an object off screen, with everything beneath it and whatever lies outside the window. The picture covers
// `area` in the object's parent coordinates (empty: its bounds). Never reads the window.
struct CaptureOptions {
    struct Area {
        double xMin = 0, yMin = 0, xMax = 0, yMax = 0;
    } area;
    int pixelWidth = 0;  // 0 = one pixel a unit
    int pixelHeight = 0;
};
Ref<Texture> capture(DisplayObject* object, const CaptureOptions& options = {});
bool savePng(DisplayObject* object, const std::string& path, Folder folder, const CaptureOptions& options = {});
// Width, height and RGBA bytes (straight alpha), top row first.
std::vector<std::uint8_t> readPixels(Texture* texture);

}  // namespace platform
