#pragma once

#include <gtest/gtest.h>

#include <cmath>

#include "platform/display/shapes.h"
#include "platform/program/loop.h"

// Draws off screen, one pixel a unit, and looks at the pixels.
class PictureTest : public testing::Test {
protected:
    struct Pixel {
        int r = -1, g = -1, b = -1, a = -1;
    };
    struct Picture {
        double left, top;
        int width, height;
        std::vector<std::uint8_t> rgba;

        Pixel at(double x, double y) const {
            int across = static_cast<int>(std::floor(x - left)), down = static_cast<int>(std::floor(y - top));
            if (across < 0 || down < 0 || across >= width || down >= height) return {};
            const std::uint8_t* p = &rgba[(static_cast<std::size_t>(down) * width + across) * 4];
            return {p[0], p[1], p[2], p[3]};
        }
    };

    void SetUp() override {
        platform::Settings settings;
        settings.isHeadless = true;
        ASSERT_TRUE(platform::loop().start(settings));
        root = platform::stage()->add<platform::Group>();
    }
    void TearDown() override {
        root = nullptr;
        platform::loop().end();
    }

    // So far around 0, 0.
    Picture look(double across, double down) {
        auto picture = platform::capture(root, {{-across, -down, across, down}});
        return {-across, -down, picture->pixelWidth(), picture->pixelHeight(), platform::readPixels(picture)};
    }

    platform::Ref<platform::Group> root;
};
