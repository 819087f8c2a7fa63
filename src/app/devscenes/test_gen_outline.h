#pragma once

#include "app/devscenes/base.h"
#include "platform/files/folder.h"

namespace app {

// Looks at the pictures of stickers and objects: can the game take their outline from their pixels? Where that covers too
// little of a picture, a stand-in beside it ("x_helper.png") gives the outline, which is written down for the game
// ("x_outline.json"). Pictures that have none are shown with their outline in dots.
class TestGenOutline : public TestBase {
public:
    TestGenOutline() : TestBase("TestGenOutline") {}

    bool isWritten = true;  // false when a file could not be written or removed

    using Points = std::vector<platform::Point>;
    // In content units from the picture's upper left corner. Without a size the picture must be a listed one.
    static Points genOutline(double coarseness, const std::string& path, std::optional<platform::Point> size = {});
    // How much of the picture its outline takes in, from 0 to 1.
    static double coverage(const Points& outline, platform::Point size);

    void check(const std::string& texture);

private:
    void init() override;
    void show(const std::string& texture, const Points& outline);
    void debugDraw(platform::DisplayObject* image, const Points& points, platform::Color color = {1, 0, 0, 0.2f});

    double nextX = 0;
};

}  // namespace app
