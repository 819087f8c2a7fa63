#include "config/capture_screen.h"

#include <gtest/gtest.h>

#include "lib/screen.h"
#include "platform/drawing/texture.h"
#include "platform/program/events.h"
#include "platform/program/loop.h"
#include "support/folders.h"
#include "support/test_folders.h"

namespace {

TEST(Capture, CtrlQSavesWhatIsOnTheScreen) {
    TestFolders folders;
    platform::Settings settings = folders.settings(resourceFolder);
    settings.windowWidth = 512;
    settings.windowHeight = 384;
    ASSERT_TRUE(platform::loop().start(settings));
    lib::screen::measure();
    config::listenToCaptureKey();
    auto press = [&](const char* key, bool isCtrlDown) {
        platform::KeyEvent event;
        event.keyName = key;
        event.isCtrlDown = isCtrlDown;
        platform::programEvents().dispatch(event);
        int pictures = 0;
        for (const auto& each : std::filesystem::directory_iterator(settings.picturesFolder))
            pictures += each.file_size() > 0;
        return pictures;
    };
    EXPECT_EQ(press("q", false), 0);
    EXPECT_EQ(press("s", true), 0);
    EXPECT_EQ(press("q", true), 1);
    EXPECT_EQ(press("q", true), 2) << "each has a name of its own";
    platform::loop().end();
}

}  // namespace
