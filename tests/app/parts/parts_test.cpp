#include "parts_fixture.h"

using app::parts::Base;
using lib::Pose;

namespace {

const char* const rectLevel = "beams/1-rect";

void expectSame(const Pose& pose, const Base& part) {
    EXPECT_EQ(pose.x, part.x());
    EXPECT_EQ(pose.y, part.y());
    EXPECT_EQ(pose.rotation, part.rotation());
    EXPECT_EQ(pose.xScale, part.xScale());
    EXPECT_EQ(pose.yScale, part.yScale());
}

}  // namespace

TEST_F(Parts, StandWhereTheyWereAfterHundredRunsAtAnyZoom) {
    const Pose poses[] = {{312.7, 140.3, 30, 1, 0.1875}, {700.1, 99.9, -77.7, -0.61, 0.3}, {901, 17, 0, 0.5, -0.5}};
    for (const Pose& pose : poses) machine->add("rect", rectLevel, "block2", pose);
    for (int run = 0; run < 100; ++run) {
        machine->machineGroup->setScale(0.2 + 0.03 * run, 0.2 + 0.03 * run);
        machine->machineGroup->setPosition(run * 17.3, -run * 3.1);
        machine->start();
        machine->run(0.1);
        machine->stop();
        machine->run(0.05);
    }
    for (std::size_t i = 0; i < std::size(poses); ++i) expectSame(poses[i], *machine->parts[i]);
}

TEST_F(Parts, FallWhenTheyRun) {
    Base* beam = machine->add("rect", rectLevel, "block2", {0, 0, 0, 1, 0.1875});
    Base* wall = machine->add("rect", rectLevel, "block1", {2000, 0, 0, 1, 0.1875});
    machine->run(0.5);
    EXPECT_EQ(beam->y(), 0) << "the editor's sensors have no weight";
    machine->start();
    const auto& corners = beam->loader->spriteWithUniqueName("body")->bodyFixtures->front().polygon;
    EXPECT_EQ(corners.at(2), (platform::Point{127, 23}));
    machine->run(0.5);
    EXPECT_GT(beam->body->y(), 100);
    EXPECT_EQ(wall->body->y(), 0);
    EXPECT_EQ(app::parts::partOf(beam->body), beam);
    machine->stop();
    EXPECT_EQ(beam->y(), 0);
}

TEST_F(Parts, SpritesDoNotMoveAtTheMomentOfTheStart) {
    for (const Pose& pose : {Pose{300, 200, 30, 2, 0.5}, Pose{300, 200, 30, -1, 0.5}}) {
        Base* part = machine->add("rect", rectLevel, "block2", pose);
        const auto corner = part->body->localToContent({-128, -128});
        machine->start();
        const auto now = part->body->localToContent({-128, -128});
        EXPECT_NEAR(now.x, corner.x, 1e-9);
        EXPECT_NEAR(now.y, corner.y, 1e-9);
        machine->stop();
    }
}

TEST_F(Parts, CountWhatTheyOverlapWhileEdited) {
    Base* first = machine->add("rect", rectLevel, "block2", {0, 0, 0, 1, 1});
    Base* second = machine->add("rect", rectLevel, "block3", {100, 0, 0, 1, 1});
    Base* far = machine->add("rect", rectLevel, "block3", {1000, 0, 0, 1, 1});
    machine->run(0.1);
    EXPECT_TRUE(first->testOverlap(second));
    EXPECT_FALSE(first->testOverlap(far));
    second->setPosition(600, 0);
    machine->run(0.1);
    EXPECT_FALSE(first->testOverlap(second));
}

TEST_F(Parts, ComeBackFromTheirRecord) {
    Base* part = machine->add("rect", rectLevel, "block2", {10, 20, 33.3, -0.7, 0.1875});
    app::PartRecord record = part->toData();
    record.more["fromTheFuture"] = 7;
    auto json = platform::decodeJson(platform::encodeJson(record.toJson()));
    auto read = app::PartRecord::fromJson(*json.value);
    ASSERT_TRUE(read);
    EXPECT_EQ(read->more["fromTheFuture"], 7);
    expectSame({10, 20, 33.3, -0.7, 0.1875}, *machine->add(*read));
}

TEST(PartRecords, ThatNoPartCanBeMadeOfAreRefused) {
    const char* const broken[] = {
        R"(5)", R"({"name": "x.json"})",
        R"({"script": "rect", "name": "../x.json"})",
        R"({"script": "rect", "name": "/etc/x.json"})",
        R"({"script": "rect", "name": "x.json", "transform": {"x": 0, "y": 0, "xScale": 0, "yScale": 1}})",
        R"({"script": "rect", "name": "x.json", "transform": {"x": 1e300, "y": 0}})",
        R"({"script": "rect", "name": "x.json", "transform": {"x": "a", "y": 0}})",
    };
    for (const char* text : broken) EXPECT_FALSE(app::PartRecord::fromJson(*platform::decodeJson(text).value)) << text;
}

TEST_F(Parts, OfUnknownScriptsOrFilesCostOnlyThemselves) {
    EXPECT_FALSE(machine->add("no_such_script", rectLevel, "block2", {}));
    EXPECT_FALSE(machine->add("rect", "beams/no-such-level", "block2", {}));
    EXPECT_TRUE(machine->add("rect", rectLevel, "block2", {}));
}

// A record can name any script with any file. Whatever comes of it, the game goes on.
TEST_F(Parts, OfLevelFilesMadeForOtherPartsDoNoHarm) {
    std::set<std::string> scripts, levels;
    for (const char* key : {"staticBeams", "beams", "connectors", "forces"})
        for (const app::PartRecord& row : app::catalogue().list(key)) {
            scripts.insert(row.script);
            levels.insert(row.name);
        }
    for (const std::string& level : levels) {
        for (const std::string& script : scripts) {
            app::PartRecord record;
            record.script = script;
            record.name = level;
            record.transform = lib::Pose{1000.0 * machine->parts.size(), 0, 0, 1, 1};
            machine->add(record);
        }
        machine->start();
        machine->run(0.05);
        machine->stop();
        for (Base* part : std::exchange(machine->parts, {})) part->removeSelf();
    }
}
