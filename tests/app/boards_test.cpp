#include "app/ui/scene_build/boards/failboard.h"
#include "app/ui/scene_build/boards/scoreboard.h"
#include "lib/screen.h"
#include "lib/system/app_config.h"
#include "support/machine_test.h"

using namespace app;
using platform::Point;
namespace screen = lib::screen;

namespace {

class Boards : public MachineTest {
protected:
    ~Boards() override {
        lib::appConfig().deviceClass.clear();
        setWindow(1024, 768);
    }
    Boards() {
        setWindow(1366, 1024);
        machine.edit({partRecord("ball", "beams/marble", {600, 300, 0, 0.25, 0.25}, "marble0")});
    }
    static void setWindow(int width, int height) {
        platform::loop().resize(width, height);
        screen::measure();
    }
    void report(MarbleBoard& board, int times) {
        while (times-- > 0) board.update(machine.list()[0]);
    }
    // Where the slots lie once the board is in view.
    static std::vector<Point> slots(const MarbleBoard& board) {
        std::vector<Point> places;
        for (int i = 0; i < board.getMarblesGroup()->numChildren(); ++i)
            if (auto* slot = dynamic_cast<platform::Rect*>(board.getMarblesGroup()->child(i)))
                places.push_back(slot->localToContent({}));
        return places;
    }
    void expectNear(Point a, Point b) {
        EXPECT_NEAR(a.x, b.x, 0.5);
        EXPECT_NEAR(a.y, b.y, 0.5);
    }
};

TEST_F(Boards, ArrivedMarblesFillTheirRowAndBeginTheNext) {
    auto board = platform::make<Scoreboard>(machine, platform::stage());
    const Point hidden = board->position();
    EXPECT_GT(hidden.y - 32, screen::B);
    report(*board, 66);
    play(0.5);
    EXPECT_EQ(board->countMarbles(), 66);
    std::vector<Point> places = slots(*board);
    ASSERT_EQ(places.size(), 66u);
    expectNear(places[0], {screen::L + 32, screen::B - 48});
    expectNear(places[1], places[0] + Point{32, 0});
    const int rowLength = static_cast<int>(std::ceil((screen::RW + 4) / 32));
    expectNear(places[rowLength], places[0] + Point{0, 32});

    board->hide();
    play(0.5);
    EXPECT_EQ(board->countMarbles(), 0);
    expectNear(board->position(), hidden);
    board->removeSelf();
}

TEST_F(Boards, InASmallWindowTheyAreTwiceAsLarge) {
    setWindow(1366, 768);
    auto board = platform::make<Scoreboard>(machine, platform::stage());
    report(*board, 64);
    play(0.5);
    std::vector<Point> places = slots(*board);
    EXPECT_NEAR(places[0].y, screen::B - 96, 0.5);
    expectNear(places[63], places[0] + Point{63 * 64, 0});
    EXPECT_LT(places[63].x, screen::R) << "the last one is seen";
    board->removeSelf();
}

TEST_F(Boards, OnPhonesTheyRunDownTheLeftEdgeTwiceAsLarge) {
    lib::appConfig().deviceClass = "phone";
    auto board = platform::make<ScoreboardPhone>(machine, platform::stage());
    EXPECT_LT(board->x() + 64, screen::L);
    report(*board, 3);
    play(0.5);
    std::vector<Point> places = slots(*board);
    expectNear(places[0], {screen::L + 96, screen::T + 32});
    expectNear(places[2], places[0] + Point{0, 128});
    board->removeSelf();
}

TEST_F(Boards, LostMarblesAreShownForAWhileInFourSlots) {
    auto board = platform::make<Failboard>(machine, platform::stage());
    report(*board, 5);
    std::vector<Point> places = slots(*board);
    ASSERT_EQ(places.size(), 5u);
    expectNear(places[4], places[0]);
    EXPECT_GT(places[3].y, places[2].y);
    play(2.8);
    EXPECT_EQ(board->countMarbles(), 5);
    play(0.6);
    EXPECT_EQ(board->countMarbles(), 0);
    board->removeSelf();
}

}  // namespace
