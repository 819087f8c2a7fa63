/*
 * Checks how touches are counted, remembered and passed on. The first two tests use a
 * TouchRecordMgr of their own, which also listens to the program's events, while the last goes
 * through the shared touchManager(). A button with its middle at 100, 100 is the target
 * throughout.
 */
#include "lib/system/touch_record.h"

#include "support/finger.h"

using namespace lib;

namespace {

class TouchRecords : public OnStage {};

TEST_F(TouchRecords, RealFingersAreCountedUntilTheyAreGone) {
    TouchRecordMgr records;
    records.start(false);
    auto button = show<platform::Rect>(100, 100, 100, 100);
    // The records wrap the handler, which ties touches to the button they reached.
    TouchListener take = records.createFunctionListener([](platform::TouchEvent&) { return true; });
    button->listen<platform::TouchEvent>(this, take);

    finger.down(100, 100);
    second.down(900, 900);  // on nothing
    Finger{-1}.down(100, 100);  // made up
    // The touch on nothing counts here but not for the button. The one with the negative id counts
    // nowhere.
    EXPECT_EQ(records.getAllTouchCount(), 2);
    EXPECT_EQ(records.getTargetTouchCount(button), 1);
    second.up();
    finger.cancel();
    EXPECT_EQ(records.getAllTouchCount(), 0);
    // The program's events outlive this local object, so it has to be taken off them before it
    // goes out of scope.
    platform::programEvents().unlistenAll(&records);
}

TEST_F(TouchRecords, TellWhereEachFingerIsNow) {
    TouchRecordMgr records;
    records.start(false);
    auto button = show<platform::Rect>(100, 100, 100, 100);
    int heard = 0;
    // Any two fingers are too many.
    auto any = [](const platform::DisplayObject*, const platform::DisplayObject*) { return true; };
    button->listen<platform::TouchEvent>(
        this, records.createFunctionListener([&](platform::TouchEvent&) { return ++heard, true; }, any));
    finger.down(100, 100);
    finger.to(110, 100);
    second.down(90, 100);
    // The first finger's down and move. The second finger is turned away by the rule above, so the
    // handler doesn't hear it.
    EXPECT_EQ(heard, 2);
    finger.up();
    // Though turned away, the second finger is still on record, with its own position, and the
    // lifted one is gone.
    const std::vector<platform::TouchEvent> events = records.getTargetTouchEvents(button);
    ASSERT_EQ(events.size(), 1u);
    EXPECT_EQ(events[0].x, 90);
    second.up();
    platform::programEvents().unlistenAll(&records);
}

TEST_F(TouchRecords, AGestureManagerHearsTouchesFirstAndMayKeepThem) {
    struct Gestures : GestureMgr {
        platform::DisplayObject* object;
        std::string& told;
        Gestures(platform::DisplayObject* object, std::string& told) : object(object), told(told) {}
        platform::DisplayObject* view() const override { return object; }
        void touch(platform::TouchEvent&) override { told += "g"; }
    };
    std::string told;
    auto button = show<platform::Rect>(100, 100, 100, 100);
    // Writes "l" and declines the touch, so a true result from down() can only come from the
    // gesture manager.
    touchManager().registerObject(button, this, [&](platform::TouchEvent&) { return told += "l", false; });
    auto gestures = platform::make<Gestures>(button, told);
    touchManager().registerGestureMgr(gestures);
    EXPECT_THROW(touchManager().registerGestureMgr(gestures), std::logic_error);
    EXPECT_TRUE(finger.down(100, 100));
    gestures->shouldDelayEndedTouches = true;
    finger.up();
    // The press went to the manager and then to the listener, "gl". The release stops at the
    // manager, because ended touches are now held back.
    EXPECT_EQ(told, "glg");
    // Drops the last reference held here. The touch manager doesn't keep the object alive, so the
    // next press reaches the listener alone.
    gestures = nullptr;
    EXPECT_FALSE(finger.down(100, 100));
    EXPECT_EQ(told, "glgl");
}

}  // namespace
