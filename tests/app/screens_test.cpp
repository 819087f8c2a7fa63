#include <fstream>

#include "app/lib/scene_helper.h"
#include "app/model/loader/psd_loader/loader.h"
#include "app/ui/psd_ui_manager.h"
#include "app/ui/status/loading.h"
#include "lib/assets.h"
#include "lib/screen.h"
#include "lib/ui/popup.h"
#include "platform/files/files.h"
#include "support/finger.h"
#include "support/folders.h"
#include "support/test_folders.h"

using namespace app;
using platform::Group;
using platform::Rect;
using platform::Ref;

namespace {

int msToTicks(double ms) { return static_cast<int>(ms / platform::tickMs) + 1; }

// ---- Screens ----

struct Seen {
    int timersFired = 0, signalsHeard = 0, taps = 0;
    std::vector<SceneInfo> opened;
} seen;

class Leaver : public MyScene {
    void onCreate() override {
        seen.opened.push_back(info);
        timerMgr.setTimeout(2000, [] { ++seen.timersFired; });
        signals.registerHandler("done", [] { ++seen.signalsHeard; });
        auto button = view()->add<Rect>(500, 500, 100, 100);
        button->listen<platform::TouchEvent>(this, [](platform::TouchEvent&) { return ++seen.taps, true; });
    }
    void onHide(Phase) override { throw std::runtime_error("a fault of the screen"); }  // cleaned up all the same
};

class Screens : public OnStage {
protected:
    void SetUp() override {
        seen = {};
        for (const char* name : {"one", "two"}) defineScene(name, [] { return std::make_unique<Leaver>(); });
    }
};

TEST_F(Screens, NothingOfAScreenOutlivesIt) {
    ASSERT_TRUE(gotoScene({"one", 3, {}}));
    MyScene* left = currentScene();
    ASSERT_TRUE(gotoScene({"two", {}, {}}, transition::forward()));
    EXPECT_FALSE(gotoScene({"one", {}, {}})) << "a second change during a change";
    left->signals.emit("done");
    ticks(2);
    finger.down(500, 500);  // the new screen takes touches at once
    finger.up();
    EXPECT_GT(seen.taps, 0);
    ticks(msToTicks(1900));
    ASSERT_TRUE(gotoScene({"one", 5, {}}));
    ticks(msToTicks(1900));
    EXPECT_EQ(seen.timersFired, 0);
    EXPECT_EQ(seen.signalsHeard, 0);
    ASSERT_EQ(seen.opened.size(), 3u);
    EXPECT_EQ(seen.opened[0].pageNo, 3);
    EXPECT_EQ(seen.opened[1].pageNo, std::nullopt);
    EXPECT_EQ(seen.opened[2].pageNo, 5);
    EXPECT_EQ(currentScene(), left);
    EXPECT_EQ(previousSceneName(), "two");
    EXPECT_EQ(scene_info::build().pageNo, 1);
}

// ---- Curtain and popups ----

TEST_F(Screens, ADoubleTapRaisesOneCurtain) {
    platform::files::setFolder(platform::Folder::resource, resourceFolder);
    int changes = 0;
    loading::start(500, [&] { ++changes; });
    loading::start(0, [&] { changes += 100; });
    ticks(msToTicks(480));
    EXPECT_EQ(changes, 0);
    ticks(3);
    EXPECT_EQ(changes, 1);
    bool isGone = false;
    loading::destroy([&] { isGone = true; });
    EXPECT_FALSE(loading::isUp());
    ticks(msToTicks(370));
    EXPECT_FALSE(isGone);
    ticks(msToTicks(60));
    EXPECT_TRUE(isGone);
    isGone = false;
    loading::destroy([&] { isGone = true; });
    EXPECT_TRUE(isGone) << "with no curtain up it calls back at once";
}

TEST_F(Screens, APopupTakesNoTouchUntilItIsOpen) {
    int taps = 0, tapsBeneath = 0, closed = 0;
    auto count = [](int& number) { return [&number](platform::TouchEvent&) { return ++number, true; }; };
    show<Rect>(1024, 768, 4096, 4096)->listen<platform::TouchEvent>(this, count(tapsBeneath));
    auto popup = show<lib::Popup>();
    platform::Group* panel = popup->selectGroup;
    panel->add<Rect>(600, 400);
    panel->listen<platform::TouchEvent>(this, count(taps));
    auto isTouchable = [&] {
        int before = taps;
        finger.down(1024, 768);
        finger.up();
        return taps > before;
    };
    popup->popupFrom({100, 200});
    EXPECT_NEAR(panel->xScale(), 0.01, 1e-6);
    EXPECT_FALSE(isTouchable());
    ticks(msToTicks(260));
    EXPECT_EQ(panel->xScale(), 1);
    EXPECT_TRUE(isTouchable());

    second.down(1024, 768);  // holds something while the first finger closes the popup
    popup->controller.onClose([&] { ++closed; });
    const int before = taps;
    second.up();
    EXPECT_EQ(taps, before);
    EXPECT_FALSE(isTouchable());
    ticks(msToTicks(225));
    EXPECT_EQ(panel->alpha(), 0);
    EXPECT_EQ(closed, 0);
    ticks(3);
    EXPECT_EQ(closed, 1);
    EXPECT_NEAR(panel->x(), 100, 1e-6);  // where it came from
    popup->controller.resetTransforms();
    EXPECT_EQ(panel->xScale(), 1);
    EXPECT_EQ(panel->alpha(), 1);

    finger.down(-300, 768);  // beside the picture, in a window that became wider
    finger.up();
    EXPECT_EQ(tapsBeneath, 0);
    popup->close([&] { ++closed; });
    ticks(msToTicks(260));
    EXPECT_TRUE(popup->isRemoved());
    EXPECT_EQ(closed, 2);
}

// ---- Layouts ----

const char* layoutFile = R"({"contentWidth": 2048, "contentHeight": 1536, "layout": [
    {"key": "top", "order": 1, "name": "rect=ff0000;loose", "x": 10, "y": 10, "width": 20, "height": 20},
    {"key": "corner", "order": 2, "name": "rect=00ff00;anchor=r,b", "x": 2038, "y": 1526, "width": 20, "height": 20},
    {"key": "left", "order": 3, "name": "placeholder=1;anchor=L", "x": 10, "y": 40},
    {"key": "left", "order": 4, "name": "rect=0000ff;placeholder=1", "x": 5, "y": 5, "width": 8, "height": 8},
    {"key": "unused", "order": 5, "name": "load=0", "isGroup": true, "children": [{"key": "never"}]},
    {"key": "group", "order": 6, "isGroup": true, "children": [
        {"key": "close", "order": 1, "name": "button=1;hide=1;rect=112233",
         "x": 300, "y": 300, "width": 100, "height": 60}]}
    ]})";

struct Layouts : Screens {
    TestFolders folders;
    double right = lib::screen::R, bottom = lib::screen::B, left = lib::screen::L;

    Layouts() {
        std::filesystem::create_directories(folders.root / "resource/assets/psd/sample");
        std::ofstream(folders.root / "resource/assets/psd/sample/layout.json") << layoutFile;
        lib::screen::L = -300;  // a wide window
        lib::screen::R = 2348;
    }
    ~Layouts() override {
        lib::screen::L = left;
        lib::screen::R = right;
    }
};

TEST_F(Layouts, LayersStandWhereTheDesignerPutThem) {
    PsdUiManager ui(platform::stage(), "sample");
    LayoutNode* root = ui.layout;
    EXPECT_EQ(root->getChild("corner")->position().x, 2338);
    EXPECT_EQ(root->getChild("corner")->position().y, 1526);
    EXPECT_EQ(root->getChild("left")->x(), 5) << "the first one built keeps the name";
    EXPECT_EQ(root->findChild("unused"), nullptr);
    EXPECT_EQ(root->numChildren(), 4);
    EXPECT_EQ(root->child(3), root->getChild("top")) << "the lowest order lies on top";
    try {
        root->getChild("nobody");
        FAIL();
    } catch (const std::runtime_error& problem) {
        EXPECT_STREQ(problem.what(), "sample: nobody not found!!!");
    }
}

TEST_F(Layouts, ButtonsAreFoundByTheirPath) {
    PsdUiManager ui(platform::stage(), "sample");
    int pressed = 0, released = 0;
    platform::DisplayObject* close = ui.registerButton(
        {"group", "close"}, [&](platform::TouchEvent&) { ++pressed; }, [&](platform::TouchEvent&) { ++released; }, 0.9);
    EXPECT_FALSE(close->isVisible());
    close->setVisible(true);
    finger.down(300, 300);
    EXPECT_NEAR(close->xScale(), 0.9, 1e-9);
    finger.up();
    EXPECT_EQ(pressed, 1);
    EXPECT_EQ(released, 1);
    EXPECT_THROW(ui.registerButton({"top"}, nullptr, nullptr), std::runtime_error);
}

TEST_F(Layouts, APartOfALayoutIsMadeOnceMore) {
    int taps = 0;
    PsdUiManager ui(platform::stage(), "sample", [&] { ++taps; });
    auto close = ui.clone({"group", "close"});
    EXPECT_EQ(close->parent(), nullptr);
    EXPECT_EQ(close->width(), 100);
    auto group = ui.clone({"group"});
    EXPECT_TRUE(dynamic_cast<LayoutNode&>(*group).getChild("close"));
    EXPECT_THROW(ui.clone({"nobody"}), std::runtime_error);

    auto built = layout_loader::createLayoutNode("other", ui.layout->getGroup("group")->layers);
    EXPECT_EQ(built->getChildrenDictionary().size(), 1u);
    built->repalceChild("close", close);
    EXPECT_EQ(built->getChild("close"), close);
    EXPECT_EQ(layout_loader::getFilePath(*ui.layout, "left"), "assets/psd/sample/images/.png");
}

}  // namespace
