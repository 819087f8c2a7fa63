#pragma once

#include <array>
#include <cstdint>
#include <fstream>
#include <string>
#include <string_view>
#include <vector>

// Drawings as a short row of bytes: a whole one at once, or written down while it is being made.
//
// The first byte is the version, 1. Then come records, told by a first byte from 0x80 to 0x9f; whatever begins with
// another byte is a coordinate of the last stroke, high byte first.
//     81 layer brush r g b a size    a new stroke in the layer's present step
//     8e                             the step of the present layer is complete
//     8d layer kind count(2)         kind 1 takes back the last strokes of the present step, any other the step before
//     8f x                           nothing
namespace lib::draw_data_pack {

struct DrawnStroke {
    std::string brush;                    // a name of the brush presets
    std::array<double, 4> color{0, 0, 0, 1};
    double size = 0;                      // 0 to 255
    std::vector<int> points;              // x, y, x, y, ... from -24576 to 32767

    friend bool operator==(const DrawnStroke&, const DrawnStroke&) = default;
};
using DrawnStep = std::vector<DrawnStroke>;  // what one undo takes back
using DrawnLayer = std::vector<DrawnStep>;
using Drawing = std::vector<DrawnLayer>;     // two at most

std::string pack(const Drawing& drawing);
Drawing unpack(std::string_view stream);  // always two layers. Throws when the stream is damaged

// Writes a drawing into an open file while it is being made.
class StreamWriter {
public:
    explicit StreamWriter(std::ofstream opened);  // the version is written at once

    void packBrush(const DrawnStroke& stroke, int layer);
    void packPoint(int x, int y);
    void packStepEnd();
    void packUndo(int layer, int kind, int count);
    void load(std::string_view stream);  // an earlier recording goes on in this one
    void flush() { file.flush(); }
    bool save();                         // closes the file. False when it was closed, or not all could be written
    void clearSelf();

    int layerIndex = 1;  // of the last brush

private:
    void write(std::string_view bytes) { file.write(bytes.data(), static_cast<std::streamsize>(bytes.size())); }
    std::ofstream file;
};
inline StreamWriter packFileStream(std::ofstream file) { return StreamWriter(std::move(file)); }

}  // namespace lib::draw_data_pack
