#include "lib/system/touch_record.h"

#include "support/finger.h"

using namespace lib;

namespace {

class TouchRecords : public OnStage {};

TEST_F(TouchRecords, RealFingersAreCountedUntilTheyAreGone) {
    TouchRecordMgr records;
    records.start(false);
    auto button = show<platform::Rect>(100, 100, 100, 100);
    TouchListener take = records.createFunctionListener([](platform::TouchEvent&) { return true; });
    button->listen<platform::TouchEvent>(this, take);

    finger.down(100, 100);
    second.down(900, 900);  // on nothing
    Finger{-1}.down(100, 100);  // made up
    EXPECT_EQ(records.getAllTouchCount(), 2);
    EXPECT_EQ(records.getTargetTouchCount(button), 1);
    second.up();
    finger.cancel();
    EXPECT_EQ(records.getAllTouchCount(), 0);
    platform::programEvents().unlistenAll(&records);
}

}  // namespace
