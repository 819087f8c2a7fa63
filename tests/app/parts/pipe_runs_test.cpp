#include "lib/collections/helper.h"
#include "parts_fixture.h"

using app::parts::Base;
using lib::Pose;
using platform::Point;

namespace {

// Where a pipe is open, on its unturned self, and which way its channel leads out.
struct Port {
    Point at, out;
};
constexpr Point left{-1, 0}, right{1, 0}, up{0, -1}, down{0, 1};

struct Way {
    const char* script;
    Pose size;  // as it comes from the picker
    std::vector<Port> ports;
    int from, to;
    std::vector<double> tilts = {-1, 1};  // how hard a marble is pressed to the sides of the last pipe
    double speed = 600;
};

std::vector<Way> allWays() {
    const std::vector<Port> straight{{{-128, 0}, left}, {{128, 0}, right}};
    const std::vector<Port> cross{{{-96, 0}, left}, {{96, 0}, right}, {{0, -96}, up}, {{0, 96}, down}};
    const std::vector<Port> tee{{{-96, -32}, left}, {{96, -32}, right}, {{0, 64}, down}};
    const std::vector<Port> slope{{{-128, -32}, left}, {{128, 32}, right}};
    const std::vector<Port> half{{{-96, -64}, up}, {{96, -64}, up}};
    const std::vector<Port> quarter{{{128, 96}, right}, {{-96, -128}, up}};
    const std::vector<Port> house{{{-224, 96}, left}, {{224, 96}, right}, {{0, -128}, up}};
    const Pose whole, flat{0, 0, 0, 1, 0.5}, crossing{0, 0, 0, 0.75, 0.75}, branch{0, 0, 0, 0.75, 0.5},
        thin{0, 0, 0, 1, 0.25}, wide{0, 0, 0, 1.75, 1};
    return {
        {"rect_pipe", thin, straight, 0, 1},
        {"rect_pipe", thin, straight, 1, 0},
        {"cross_pipe", crossing, cross, 0, 1, {0}},
        {"cross_pipe", crossing, cross, 2, 3, {0}},
        {"cross_pipe", crossing, cross, 0, 3, {0}, 150},
        {"tee_pipe", branch, tee, 0, 1, {-0.5}},  // along the wall that has no branch
        {"tee_pipe", branch, tee, 1, 0, {0.5}},
        {"tee_pipe", branch, tee, 0, 2, {0}, 150},
        {"tee_pipe", branch, tee, 2, 1, {0}, 900},
        {"slope_pipe", flat, slope, 0, 1},
        {"slope_pipe", flat, slope, 1, 0},
        {"half_circle_pipe", flat, half, 0, 1, {-1, 0, 1}, 1600},
        {"half_circle_pipe", flat, half, 1, 0, {-1, 0, 1}, 1600},
        {"quarter_circle_pipe", whole, quarter, 0, 1, {-1, 0, 1}, 1600},
        {"quarter_circle_pipe", whole, quarter, 1, 0, {-1, 0, 1}, 1600},
        {"half_circle_pipe", {0, 0, 0, 2, 1}, {{{-224, -128}, up}, {{224, -128}, up}}, 0, 1, {-1, 1}, 2000},
        {"half_circle_pipe", {0, 0, 0, 0.625, 0.3125}, {{{-48, -40}, up}, {{48, -40}, up}}, 0, 1, {0}, 1600},
        {"quarter_circle_pipe", {0, 0, 0, 2, 2}, {{{256, 224}, right}, {{-224, -256}, up}}, 1, 0, {-1, 1}, 2000},
        {"quarter_circle_pipe", {0, 0, 0, 0.5, 0.5}, {{{64, 32}, right}, {{-32, -64}, up}}, 1, 0, {0}, 1600},
        {"house_pipe", wide, house, 0, 1, {1}},  // along its floor
        {"house_pipe", wide, house, 1, 0, {-1}},
        {"house_pipe", wide, house, 2, 1, {1}, 300},
    };
}

class PipeRuns : public Parts {
protected:
    void TearDown() override {
        platform::physics().setGravity(0, 9.8);
        Parts::TearDown();
    }

    // A piece with a straight pipe at both ends of the way, and stoppers in its other openings.
    bool passes(const Way& way, double mirror, double turn, double tilt) {
        machine = std::make_unique<StandInMachine>();
        auto turned = [=](Point p) { return lib::rotateTo({p.x * mirror, p.y}, turn); };
        machine->add(way.script, "beams/1-rect", "pipe", {0, 0, turn, way.size.xScale * mirror, way.size.yScale});
        for (int i = 0; i < static_cast<int>(way.ports.size()); ++i) {
            const Point at = turned(way.ports[i].at), out = turned(way.ports[i].out);
            const double angle = std::atan2(out.y, out.x) * 180 / M_PI;
            const bool isOnWay = i == way.from || i == way.to;
            const Point middle = at + out * (isOnWay ? 128 : 32);
            if (isOnWay) machine->add("rect_pipe", "beams/1-rect", "pipe", {middle.x, middle.y, angle, 1, 0.25});
            else machine->add("rect", "beams/1-rect", "block1", {middle.x, middle.y, angle, 0.25, 0.25});
        }
        const Point in = turned(way.ports[way.from].at), inwards = turned(way.ports[way.from].out) * -1;
        const Point end = turned(way.ports[way.to].at), out = turned(way.ports[way.to].out), side{-out.y, out.x};
        const Point pull = out + side * (tilt * mirror), start = in - inwards * 200;
        platform::physics().setGravity(9.8 * pull.x, 9.8 * pull.y);

        app::PartRecord record = app::catalogue().list("marbles").front();
        record.transform->x = start.x;
        record.transform->y = start.y;
        Base* marble = machine->add(record);
        machine->start();
        marble->body->body()->setLinearVelocity(inwards.x * way.speed, inwards.y * way.speed);
        for (int tick = 0; tick < 6 * 60; ++tick) {
            platform::loop().tick();
            const Point gone = marble->body->position() - end;
            const double along = gone.x * out.x + gone.y * out.y, across = gone.x * side.x + gone.y * side.y;
            if (along > 256 - 30) return std::abs(across) < 5;
        }
        last = marble->body->position();
        return false;
    }
    Point last;
};

}  // namespace

// From every opening to every other, mirrored, turned, and pressed to either wall.
TEST_F(PipeRuns, LeadThroughEveryPipeIntoTheNext) {
    for (const Way& way : allWays())
        for (double mirror : {1.0, -1.0})
            for (double turn : {0.0, 90.0, 180.0, 270.0, 30.0})
                for (double tilt : way.tilts)
                    EXPECT_TRUE(passes(way, mirror, turn, tilt))
                        << way.script << " from " << way.from << " to " << way.to << ", mirror " << mirror
                        << ", turned " << turn << ", tilt " << tilt << ": ended at " << last.x << ", " << last.y;
}

// Along the floor of three pipes in a row, the middle one of every kind that has a level floor.
TEST_F(PipeRuns, AreLevelWhereTwoPipesMeet) {
    struct Piece {
        const char* script;
        Pose pose;        // its floor is that of its neighbours
        double from, to;  // x of its openings
    };
    for (const Piece& piece : {
             Piece{"rect_pipe", {0, 0, 0, 1, 0.25}, -128, 128}, Piece{"tee_pipe", {0, -32, 180, 0.75, 0.5}, -96, 96},
             Piece{"house_pipe", {0, -96, 0, 1.75, 1}, -224, 224}, Piece{"tile_pipe", {0, 0, 180, 1, 0.25}, -128, 128},
             Piece{"quarter_circle_pipe", {0, -96, 0, 1, 1}, -1000, 128},
         }) {
        machine = std::make_unique<StandInMachine>();
        machine->add(piece.script, "beams/1-rect", "pipe", piece.pose);
        for (double x : {piece.from - 128, piece.to + 128, piece.to + 384})
            machine->add("rect_pipe", "beams/1-rect", "pipe", {x, 0, 0, 1, 0.25});
        app::PartRecord record = app::catalogue().list("marbles").front();
        const bool isBend = piece.from < -500;
        record.transform->x = isBend ? -96 : piece.from - 150;
        record.transform->y = isBend ? -150 : 1;
        Base* marble = machine->add(record);
        machine->start();
        if (!isBend) marble->body->body()->setLinearVelocity(700, 0);
        double highest = INFINITY, lowest = -INFINITY, slowest = INFINITY;
        for (int tick = 0; tick < 180; ++tick) {
            platform::loop().tick();
            const Point at = marble->body->position();
            if (at.x < piece.to - 20 || at.x > piece.to + 450) continue;
            highest = std::min(highest, at.y);
            lowest = std::max(lowest, at.y);
            slowest = std::min(slowest, marble->body->body()->linearVelocity().x);
        }
        EXPECT_LT(lowest - highest, 1.3) << piece.script << ": the marble hops";
        EXPECT_GT(slowest, 500) << piece.script << ": it catches";
    }
}

// One after the other, wherever they fall in.
TEST_F(PipeRuns, FunnelsLetEveryMarbleOut) {
    for (double width : {128.0, 256.0, 700.0}) {
        machine = std::make_unique<StandInMachine>();
        machine->add("funnel_pipe", "beams/1-rect", "pipe", {0, 0, 0, width / 256, width / 512});
        std::vector<Base*> marbles;
        for (double side : {-0.5, 0.1, 0.5}) {
            app::PartRecord record = app::catalogue().list("marbles").front();
            record.transform->x = side * (width / 2 - 62);
            record.transform->y = -width / 4 - 60 - 70 * marbles.size();
            marbles.push_back(machine->add(record));
        }
        machine->start();
        for (int tick = 0; tick < 6 * 60; ++tick) {
            platform::loop().tick();
            for (Base* marble : marbles) {
                const Point at = marble->body->position();
                if (std::abs(at.y - width / 4) >= 10) continue;
                EXPECT_LT(std::abs(at.x), 10) << width << ": through the wall";
            }
        }
        for (Base* marble : marbles) EXPECT_GT(marble->body->y(), width / 4) << width;
    }
}
