#include <set>

#include "parts_fixture.h"

using namespace platform;
using app::parts::Base;

namespace {

// How many points are drawn and can't be touched, or the other way round, further than a unit from the drawing's edge.
struct Difference {
    int drawnOnly = 0, touchOnly = 0, drawn = 0;
    Point firstDrawn, firstTouch;
};

Difference compare(Base& part) {
    constexpr int step = 2;  // pixels a unit
    Bounds box = part.getComponentBounds();
    const double left = std::floor(box.xMin) - 3, top = std::floor(box.yMin) - 3;
    const int width = (std::ceil(box.xMax) + 3 - left) * step, height = (std::ceil(box.yMax) + 3 - top) * step;
    CaptureOptions options{{left, top, left + double(width) / step, top + double(height) / step}, width, height};
    auto rgba = readPixels(capture(&part, options));
    auto isDrawn = [&](int x, int y) {
        x = std::clamp(x, 0, width - 1);
        y = std::clamp(y, 0, height - 1);
        return rgba[(std::size_t(y) * width + x) * 4 + 3] > 40;  // glass, too
    };
    Difference found;
    for (int y = 0; y < height; y += step)
        for (int x = 0; x < width; x += step) {
            const bool drawn = isDrawn(x, y);
            found.drawn += drawn;
            constexpr int near = 3;
            if (isDrawn(x - near, y) != drawn || isDrawn(x + near, y) != drawn || isDrawn(x, y - near) != drawn ||
                isDrawn(x, y + near) != drawn)
                continue;
            const Point at{left + (x + 0.5) / step, top + (y + 0.5) / step};
            const bool touched = part.touchContains(at.x, at.y);
            if (drawn && !touched && found.drawnOnly++ == 0) found.firstDrawn = part.contentToLocal(at);
            if (!drawn && touched && found.touchOnly++ == 0) found.firstTouch = part.contentToLocal(at);
        }
    return found;
}

}  // namespace

class PartPictures : public Parts {
protected:
    void SetUp() override {
        Settings settings;
        settings.isHeadless = true;
        ASSERT_TRUE(loop().start(settings));
        Parts::SetUp();
    }
    void TearDown() override {
        Parts::TearDown();
        loop().end();
    }
};

TEST_F(PartPictures, CoverWhatATouchHits) {
    // A slope is touched in its whole box; the alternator's stem and the inside of a funnel are only seen.
    const std::set<std::string> others{"slope_pipe", "alternator", "funnel_pipe"};
    for (const char* key : {"staticBeams", "beams"})
        for (const app::PartRecord& row : app::catalogue().list(key)) {
            if (others.contains(row.script)) continue;
            app::PartRecord record = row;
            if (!record.transform) record.transform = lib::Pose();
            record.transform->x = 1024;
            record.transform->y = 768;
            Base* part = machine->add(record);
            if (!part) continue;
            part->onIconMode();
            Difference found = compare(*part);
            SCOPED_TRACE(row.script + " " + row.params.text("texture"));
            EXPECT_LT(found.drawnOnly, found.drawn * 0.015)
                << "shows " << found.firstDrawn.x << ", " << found.firstDrawn.y;
            EXPECT_LT(found.touchOnly, found.drawn * 0.015)
                << "hides " << found.firstTouch.x << ", " << found.firstTouch.y;
            part->removeSelf();
            machine->parts.clear();
        }
}
