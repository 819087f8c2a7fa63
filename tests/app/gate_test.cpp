#include "app/ui/status/calculater.h"
#include "lib/system/app_config.h"
#include "platform/drawing/renderer.h"
#include "support/game_test.h"

using namespace app;

namespace {

class Gate : public GameTest {
protected:
    Gate() {
        gate = createACalculater([this] { heard += "pass "; }, [this] { heard += "done "; }, [this] { heard += "cancel "; });
    }
    // Another question, until its answer has so many digits.
    void wantDigits(std::size_t digits) {
        while (gate->expected().size() != digits) {
            gate->removeSelf();
            gate = createACalculater([this] { heard += "pass "; }, [this] { heard += "done "; }, [this] { heard += "cancel "; });
        }
    }
    void press(char digit) {
        tapQuickly("key " + std::string(1, digit));
    }
    void tapQuickly(const std::string& name) {
        ASSERT_EQ(things(name).size(), 1u) << name;
        platform::Point at = things(name)[0]->contentBounds().centre();
        finger.down(at.x, at.y);
        ticks(1);
        finger.up();
        ticks(1);
    }
    static char wrong(char digit) { return digit == '9' ? '8' : '9'; }

    platform::Ref<Calculater> gate;
    std::string heard;
};

TEST_F(Gate, LetsThroughWhoKnowsTheAnswer) {
    for (std::size_t digits : {1, 2}) {
        wantDigits(digits);
        std::string answer = gate->expected();
        EXPECT_EQ(answer.find('0'), std::string::npos);
        for (char digit : answer) press(digit);
        EXPECT_EQ(heard, "");
        ticks(8);
        EXPECT_EQ(heard, "pass done ");
        EXPECT_TRUE(gate->isRemoved());
        heard = "";
        gate = createACalculater([this] { heard += "pass "; }, [this] { heard += "done "; });
    }
}

TEST_F(Gate, AWrongAnswerVanishesAndCanBeMended) {
    wantDigits(1);
    char answer = gate->expected()[0];
    press(wrong(answer));
    press(answer);  // too early
    press(answer);  // a third key counts for nothing
    ticks(10);
    EXPECT_EQ(heard, "");
    ticks(20);
    press(answer);
    ticks(8);
    EXPECT_EQ(heard, "pass done ");
}

TEST_F(Gate, ClosingIsNoPass) {
    gate->popupFrom({300, 300});
    ticks(20);
    tapQuickly("close");
    ticks(20);
    EXPECT_EQ(heard, "done cancel ");
    EXPECT_TRUE(gate->isRemoved());
}

TEST_F(Gate, IsLargerOnPhonesAndFitsThere) {
    const double before = things("key 1")[0]->contentWidth();
    gate->removeSelf();
    lib::appConfig().deviceClass = "phone";
    gate = createACalculater([] {}, [] {});
    lib::appConfig().deviceClass.clear();
    ticks(30);
    EXPECT_NEAR(things("key 1")[0]->contentWidth(), 1.35 * before, 1);
    for (const char* name : {"close", "key 9"})
        EXPECT_TRUE(lib::screen::SCREEN_BOUNDS.contains(things(name)[0]->contentBounds().centre())) << name;
    platform::loop().draw();
    platform::renderer().savePicture(std::string(buildFolder) + "/gate_on_a_phone.png");
}

}  // namespace
