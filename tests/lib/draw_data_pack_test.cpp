/*
 * Packs drawings into bytes and expects equal drawings back, both in one go and through a writer
 * that appends to a file and can take strokes back. A drawing nests layers, steps and strokes in
 * that order, and unpacking fills up to two layers even if the second was not given.
 */
#include "lib/spare/draw_data_pack.h"

#include <gtest/gtest.h>

#include <fstream>
#include <sstream>

#include "support/test_folders.h"

using namespace lib::draw_data_pack;

namespace {

DrawnStroke drawn(const std::string& brush, double size, std::vector<int> points = {1, 2}) {
    return {brush, {1, 1, 1, 1}, size, std::move(points)};
}

TEST(DrawDataPack, ADrawingComesBackFromItsBytes) {
    const Drawing drawing{{{drawn("brush_test02", 10, {3, -4})}}};
    const std::string bytes = pack(drawing);
    // The length is given because the text holds a zero byte. The four ff are the colour, 0a is
    // the size 10, and 00 03 and ff fc are 3 and -4 as 16 bits, high byte first.
    EXPECT_EQ(bytes, std::string("\x01\x81\x01\x02\xff\xff\xff\xff\x0a\x00\x03\xff\xfc\x8e", 14));
    EXPECT_EQ(unpack(bytes), (Drawing{drawing[0], {}}));

    const Drawing both{{{drawn("brushEraser", 7), drawn("brush_test06", 255, {32767, -24576})}, {drawn("brush_test05", 1)}},
                       {{drawn("brush_test04", 3)}}};
    EXPECT_EQ(unpack(pack(both)), both);
    // Coordinates are cut to -24576 up to 32767. The lower limit is 0xa000, so a coordinate's high
    // byte never falls between 0x80 and 0x9f, where the marks 0x81 and 0x8e lie.
    EXPECT_EQ(unpack(pack({{{drawn("brushEraser", 7, {-30000, 40000})}}}))[0][0][0].points,
              (std::vector{-24576, 32767}));
    EXPECT_EQ(unpack(pack({{{drawn("brush_test01", 5)}}}))[0][0][0], drawn("brush_test04", 30));
}

TEST(DrawDataPack, WhatWasTakenBackWhileDrawingIsGone) {
    TestFolders folders;
    const std::string path = (folders.root / "drawing").string();
    StreamWriter writer = packFileStream(std::ofstream(path, std::ios::binary));
    auto draw = [&](double size, int layer = 1) {
        writer.packBrush(drawn("brush_test02", size), layer);
        writer.packPoint(1, 2);
    };
    for (double size : {1, 2, 3}) draw(size);
    writer.packUndo(1, 1, 2);  // two strokes
    writer.packStepEnd();
    draw(4);
    writer.packStepEnd();
    // The first undo left only stroke 1 in its step; this one drops the whole step with stroke 4,
    // so 5 becomes the second step.
    writer.packUndo(1, 2, 1);  // the last step
    draw(5);
    writer.packStepEnd();
    writer.load(pack({{}, {{drawn("brush_test02", 6)}}}));
    EXPECT_TRUE(writer.save());
    EXPECT_FALSE(writer.save());

    std::stringstream bytes;
    bytes << std::ifstream(path, std::ios::binary).rdbuf();
    EXPECT_EQ(unpack(bytes.str()), (Drawing{{{drawn("brush_test02", 1)}, {drawn("brush_test02", 5)}},
                                            {{drawn("brush_test02", 6)}}}));
}

TEST(DrawDataPack, DamagedBytesAreRefused) {
    const std::string whole = pack({{{drawn("brush_test02", 10)}}});
    // A shortened text may unpack or throw runtime_error; another exception would escape and fail
    // the test.
    for (std::size_t length = 0; length < whole.size(); ++length) {
        try {
            unpack(whole.substr(0, length));
        } catch (const std::runtime_error&) {
        }
    }
    auto messageOf = [](std::string bytes) -> std::string {
        try {
            unpack(bytes);
            return "";
        } catch (const std::runtime_error& error) {
            return error.what();
        }
    };
    EXPECT_EQ(messageOf(""), "missing bytes");
    EXPECT_EQ(messageOf("\x01"), "missing bytes");
    EXPECT_EQ(messageOf("\x01\x9a\x8e"), "unpack '0x9a' is unimplemented");
    EXPECT_NE(messageOf("\x01\x81\x03\x02\x01\x01\x01\x01\x0a\x8e"), "") << "a third layer";
}

}  // namespace
