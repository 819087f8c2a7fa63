/*
 * Turns drawings into bytes and back. pack() and StreamWriter build their records with the same
 * helpers, so a recording and a whole drawing read alike. Reader goes through the bytes once and
 * rebuilds two layers, each with its own present step; points and step ends go to the layer of the
 * last brush record. Colours and sizes are rounded to bytes, so a drawing may come back slightly
 * changed.
 */
#include "lib/spare/draw_data_pack.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <stdexcept>

namespace lib::draw_data_pack {

namespace {

constexpr char version = 1;
// Coordinates stay clear of this range: -24576 has the high byte 0xa0, 32767 has 0x7f.
constexpr int firstRecord = 0x80, lastRecord = 0x9f;
enum RecordKind { brushRecord = 0x81, undoRecord = 0x8d, stepEndRecord = 0x8e, skipRecord = 0x8f };

struct BrushNumber {
    const char* name;
    int number;
};
constexpr BrushNumber brushNumbers[] = {{"brushEraser", 0},  {"brush_test01", 1}, {"brush_test02", 2},
                                        {"brush_test04", 4}, {"brush_test05", 5}, {"brush_test06", 6}};
// Written for a name that is not in the table; the name below is what reading gives for a number
// that is not in it.
constexpr int unknownBrush = 2;
constexpr const char* unknownNumber = "brush_test04";
constexpr double oldBrushGrowth = 6;  // a stroke of the first brush comes back as one of the fourth

int numberOf(const std::string& brush) {
    for (const BrushNumber& each : brushNumbers)
        if (brush == each.name) return each.number;
    return unknownBrush;
}

// Cuts off the fraction: a channel of 0.5 is 127.5 and is stored as 127.
char byteOf(double value) { return static_cast<char>(static_cast<int>(std::clamp(value, 0.0, 255.0))); }

std::string twoBytes(int value) { return {static_cast<char>((value >> 8) & 0xff), static_cast<char>(value & 0xff)}; }

// Others would begin like a record.
std::string coordinateBytes(int value) { return twoBytes(std::clamp(value, -24576, 32767)); }

std::string brushBytes(const DrawnStroke& stroke, int layer) {
    std::string bytes{char(brushRecord), char(layer), char(numberOf(stroke.brush))};
    for (double channel : stroke.color) bytes += byteOf(channel * 255);
    // Sizes are rounded first, then limited: 7.6 is stored as 8, and 300 as 255.
    return bytes + byteOf(std::round(stroke.size));
}

class Reader {
public:
    explicit Reader(std::string_view bytes) : bytes(bytes) {
        if (bytes.empty()) throw std::runtime_error("missing bytes");
    }

    // A single last byte is left unread. If it is a step end nothing is lost, since it would only
    // move on to a step without strokes.
    Drawing read() {
        while (at + 1 < bytes.size()) record(next());
        return {layers[0].steps, layers[1].steps};
    }

private:
    struct LayerState {
        DrawnLayer steps;
        std::size_t step = 0;  // the present one; it may not be there yet
        // Steps are made when first needed, so a step end with nothing after it adds no empty
        // step. Steps that were passed over are filled in as empty ones.
        DrawnStep& present() {
            if (steps.size() <= step) steps.resize(step + 1);
            return steps[step];
        }
    };

    int next() {
        if (at >= bytes.size()) throw std::runtime_error("missing bytes");
        // A plain char may be signed, and 0x81 would then be negative and match no record.
        return static_cast<unsigned char>(bytes[at++]);
    }
    int nextTwo(int high) { return high * 256 + next(); }
    LayerState& nextLayer() {
        const int number = next();
        if (number < 1 || number > 2) throw std::runtime_error("unpack: there is no layer " + std::to_string(number));
        return layers[number - 1];
    }

    void record(int kind) {
        if (kind < firstRecord || kind > lastRecord) return coordinate(kind);
        switch (kind) {
            case brushRecord: return stroke();
            case undoRecord: return undo();
            case stepEndRecord: ++current->step; return;
            case skipRecord: next(); return;
        }
        // The length of such a record is not known, so reading can't go on behind it.
        char message[48];
        std::snprintf(message, sizeof message, "unpack '0x%x' is unimplemented", kind);
        throw std::runtime_error(message);
    }

    void coordinate(int high) {
        DrawnStep& step = current->present();
        // So it is before the first brush, right after a step end, or when an undo has emptied the
        // step.
        if (step.empty()) throw std::runtime_error("unpack: a point without a stroke");
        // The cast brings back the sign: 0xff 0xff is 65535 and becomes -1.
        step.back().points.push_back(static_cast<std::int16_t>(nextTwo(high)));
    }

    void stroke() {
        // Later points and step ends belong to this layer. An undo names its own layer and leaves
        // this as it is.
        current = &nextLayer();
        const int number = next();
        DrawnStroke stroke{.brush = unknownNumber};
        for (const BrushNumber& each : brushNumbers)
            if (each.number == number) stroke.brush = each.name;
        for (double& channel : stroke.color) channel = next() / 255.0;
        stroke.size = next();
        if (number == numberOf("brush_test01")) {
            stroke.brush = "brush_test04";
            // A size of 5 becomes 30; the result may go beyond 255.
            stroke.size *= oldBrushGrowth;
        }
        current->present().push_back(std::move(stroke));
    }

    void undo() {
        LayerState& layer = nextLayer();
        const int kind = next();
        // The inner call reads the high byte before nextTwo() reads the low one.
        const auto count = static_cast<std::size_t>(nextTwo(next()));
        if (kind == 1) {
            DrawnStep& step = layer.present();
            // A count larger than the step empties it instead of running below zero.
            step.resize(step.size() - std::min(count, step.size()));
        } else if (layer.step > 0) {
            // With steps A, B and a begun C, B is erased and C moves into its place, still the
            // present one. The count plays no part here.
            --layer.step;
            if (layer.step < layer.steps.size()) layer.steps.erase(layer.steps.begin() + std::ptrdiff_t(layer.step));
        }
    }

    std::string_view bytes;
    std::size_t at = 0;
    LayerState layers[2];
    LayerState* current = &layers[0];
};

}  // namespace

std::string pack(const Drawing& drawing) {
    std::string bytes{version};
    for (std::size_t i = 0; i < drawing.size(); ++i)
        for (const DrawnStep& step : drawing[i]) {
            for (const DrawnStroke& stroke : step) {
                // Layers count from 1 in the bytes.
                bytes += brushBytes(stroke, static_cast<int>(i) + 1);
                for (int coordinate : stroke.points) bytes += coordinateBytes(coordinate);
            }
            bytes += char(stepEndRecord);
        }
    return bytes;
}

// An empty stream has no version to cut off; it passes as empty, so that Reader reports it.
Drawing unpack(std::string_view stream) { return Reader(stream.substr(std::min<std::size_t>(1, stream.size()))).read(); }

StreamWriter::StreamWriter(std::ofstream opened) : file(std::move(opened)) { write({&version, 1}); }

void StreamWriter::packBrush(const DrawnStroke& stroke, int layer) {
    layerIndex = layer;
    write(brushBytes(stroke, layer));
}

void StreamWriter::packPoint(int x, int y) { write(coordinateBytes(x) + coordinateBytes(y)); }

void StreamWriter::packStepEnd() { write(std::string{char(stepEndRecord)}); }

void StreamWriter::packUndo(int layer, int kind, int count) {
    write(std::string{char(undoRecord), char(layer), char(kind)} + twoBytes(count));
}

void StreamWriter::load(std::string_view stream) {
    // The earlier version byte is dropped, as this file already has its own.
    if (!stream.empty()) write(stream.substr(1));
    flush();
}

bool StreamWriter::save() {
    if (!file.is_open()) return false;
    file.close();
    // A failed write leaves its mark on the stream, so this also tells of failures before the
    // closing.
    return !file.fail();
}

void StreamWriter::clearSelf() {
    // A save() after this returns false.
    if (file.is_open()) file.close();
}

}  // namespace lib::draw_data_pack
