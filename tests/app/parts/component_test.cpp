#include "goal_test.h"

#include "app/ui/scene_build/records/elements_list.h"
#include "app/ui/scene_build/scripts/connector.h"
#include "app/ui/scene_build/scripts/marbles/component_from_level.h"
#include "platform/program/errors.h"
#include "support/folders.h"
#include "support/test_folders.h"

using app::PartRecord;
using app::parts::Base;
using app::parts::ComponentFromLevel;
using platform::Json;

namespace {

Json record(const std::string& script, const std::string& level, const std::string& material, double x, double y,
            double xScale, double yScale, double rotation = 0) {
    return {{"script", script},
            {"name", "assets/levels/export/beams/" + level + ".json"},
            {"materialName", material},
            {"transform", {{"x", x}, {"y", y}, {"xScale", xScale}, {"yScale", yScale}, {"rotation", rotation}}}};
}

PartRecord launcher(std::vector<Json> records, lib::Pose pose = {}) {
    PartRecord made;
    made.script = "marble_lancher";
    made.creation = {{"info", {{"data", records}, {"version", 2.2}}}, {"version", 1}};
    made.transform = pose;
    return made;
}

class Components : public GoalTest {
protected:
    ComponentFromLevel* add(const PartRecord& info) { return dynamic_cast<ComponentFromLevel*>(GoalTest::add(info)); }
    static std::vector<lib::Pose> poses(const ComponentFromLevel& component) {
        std::vector<lib::Pose> all{lib::Pose::of(component)};
        for (Base* child : component.list()) all.push_back(lib::Pose::of(*child));
        return all;
    }
};

}  // namespace

TEST_F(Components, RunTheirChildrenWhereTheyAreSeenAndTakeThemBackExactly) {
    auto* component = add(launcher({record("rect", "1-rect", "brick", 40, 300, 1, 0.1875, 10),
                                    record("circle", "1-circle", "wood", -100, 0, 0.25, 0.25)},
                                   {300, 200, 30, -1, 1}));
    ASSERT_TRUE(component);
    Base* beam = component->list()[0];
    const auto before = poses(*component);
    const platform::Point seen = beam->getMassCenter();
    for (int round = 0; round < 100; ++round) {
        machine.start();
        if (round == 0) {
            EXPECT_NEAR(beam->body->rotation(), 30 - 10, 1e-9);
            const platform::Point now = beam->body->localToContent({0, 0});
            EXPECT_NEAR(now.x, seen.x, 1e-6);
            EXPECT_NEAR(now.y, seen.y, 1e-6);
        }
        run(5);
        machine.stop();
        ASSERT_EQ(poses(*component), before) << round;
    }
}

TEST_F(Components, TakeConnectorsBackExactly) {
    std::vector<Json> records{record("rect", "1-rect", "brick", -128, 48, 0.5, 0.5)};
    for (const char* script : {"sensor_motor_joint", "teleportation_set2", "rope", "multi_nodes_chain", "spring"})
        for (PartRecord row : app::catalogue().list("connectors")) {
            if (row.script != script) continue;
            row.transform = lib::Pose();
            records.push_back(row.toJson());
        }
    auto* component = add(launcher(records, {300, 200, 20, -0.5, 0.5}));
    ASSERT_TRUE(component);
    ASSERT_EQ(component->list().size(), records.size());
    auto ends = [&] {
        std::vector<lib::Pose> all = poses(*component);
        for (Base* child : component->list())
            if (auto* connector = child->asConnector())
                for (const auto& end : connector->ends()) {
                    all.push_back(lib::Pose::of(*end.point));
                    all.push_back(lib::Pose::of(*child->body));
                }
        return all;
    };
    const auto before = ends();
    const platform::Point seen = component->list()[1]->asConnector()->ends()[1].point->localToContent({0, 0});
    machine.start();
    const platform::Point now = component->list()[1]->asConnector()->ends()[1].point->localToContent({0, 0});
    EXPECT_NEAR(now.x, seen.x, 1e-6);
    EXPECT_NEAR(now.y, seen.y, 1e-6);
    run(5);
    machine.stop();
    const auto after = ends();
    ASSERT_EQ(after.size(), before.size());
    for (std::size_t i = 0; i < after.size(); ++i) {
        EXPECT_NEAR(after[i].x, before[i].x, 1e-9) << i;
        EXPECT_NEAR(after[i].y, before[i].y, 1e-9) << i;
        EXPECT_EQ(after[i].xScale, before[i].xScale) << i;
        EXPECT_EQ(after[i].yScale, before[i].yScale) << i;
    }
}

TEST_F(Components, LieAroundTheMiddleOfWhatIsSolid) {
    auto* component = add(launcher({record("rect", "1-rect", "brick", 1000, 500, 1, 1)}, {100, 100, 0, 1, 1}));
    ASSERT_TRUE(component);
    const auto bounds = component->getComponentBounds();
    EXPECT_NEAR(bounds.centre().x, 100, 1);
    EXPECT_NEAR(bounds.centre().y, 100, 1);
    EXPECT_NEAR(component->getWH().x, 256, 1);
}

TEST_F(Components, HandTheirMarblesToTheMachine) {
    Json marble = app::catalogue().list("marbles").at(0).toJson();
    auto* component = add(launcher({marble, marble, record("rect", "1-rect", "brick", 0, 100, 1, 0.2)}));
    ASSERT_TRUE(component);
    machine.start();
    EXPECT_EQ(machine.run()->balls().size(), 2u);
}

// What a run counts and steers it finds within creations, too.
TEST_F(Components, PlayTheirFullPartInARun) {
    Json eater = record("monster_rect", "monster-rect", "block2", 0, 0, 1, 1);
    eater["params"] = {{"numTargets", 1}};
    Json motor = record("manual_motor_joint", "", "", 1000, 0, 1, 1);
    motor["name"] = "assets/levels/export/connectors/motor-manual.json";
    motor["params"] = {{"maxMotorTorque", 4300000}, {"motorSpeed", 480}};
    auto* component = add(launcher({eater, record("rect", "1-rect", "block2", 0, -300, 0.25, 0.25),
                                    record("rect", "1-rect", "wood", 1000, 0, 1, 0.2), motor}));
    ASSERT_TRUE(component);
    ASSERT_EQ(component->list().size(), 4u);
    machine.start();
    EXPECT_EQ(machine.run()->list().size(), 5u);
    ASSERT_TRUE(machine.run()->getPrevManualMotorJointMark());
    machine.run()->controlManualMotorJoint(0.5);
    run(30);
    EXPECT_NEAR(component->list()[2]->body->rotation(), 120, 20);
    run(90);
    EXPECT_EQ(numFed, 1);
}

class Failing : public Base {
public:
    void start(app::IMachine&) override { throw std::runtime_error("as the test wants it"); }
};

// Hands its parts to the run as a composite does.
class Crate : public Base {
public:
    void start(app::IMachine& machine) override {
        for (Base* each : held) machine.addChild(each);
    }
    std::vector<Base*> held;
};

TEST_F(Components, AChildThatFailsLeavesItsSiblingsAlone) {
    auto crate = platform::make<Crate>();
    machine.add(crate);
    auto failing = platform::make<Failing>();
    auto component = app::parts::createPart(launcher({record("rect", "1-rect", "wood", 0, 0, 1, 1)}), {});
    machine.group()->insert(component);
    crate->held = {failing, component};
    const int errors = platform::reportedErrors();
    machine.start();
    EXPECT_EQ(platform::reportedErrors(), errors + 1);
    EXPECT_TRUE(dynamic_cast<ComponentFromLevel&>(*component).list()[0]->body->body());
    component->stop(true);
    machine.stop();  // before its parts are gone
}

// The shell that every creation starts with. The wizard puts its middle 112 units below that of the marbles.
TEST_F(Components, TheDefaultShellLetsAllMarblesOutOnOneSide) {
    constexpr int count = 64;
    std::vector<Json> records;
    for (int i = 0; i < count; ++i) {
        PartRecord marble = app::catalogue().list("marbles").at(i);
        marble.transform->x = 64 * (i % 8);
        marble.transform->y = 64 * (i / 8);
        records.push_back(marble.toJson());
    }
    records.push_back({{"script", "component_from_level"},
                       {"name", "assets/course/m2000/data.json"},
                       {"transform", {{"x", 224}, {"y", 224 + 112}, {"rotation", 0}, {"xScale", 1}, {"yScale", 1}}}});
    ASSERT_TRUE(add(launcher(records)));
    GoalTest::add("destination_set", "1-rect", "destination", {1200, 800, 0, 7, 0.5});
    machine.start();
    for (int second = 0; second < 60 && machine.arrived.size() < count; ++second) run(60);
    EXPECT_EQ(machine.arrived.size(), count);
}

// The upper sticker of a face may have been there first.
TEST_F(Components, KeepTheLayersOfWhatIsPinnedInThem) {
    std::vector<Json> records{record("rect", "1-rect", "wood", 0, 0, 1, 1), pin(20, 0).toJson(), pin(40, 0).toJson()};
    for (int i : {0, 1, 2}) records[i]["index"] = std::vector{1, 3, 2}[i];
    const ComponentFromLevel* component = add(launcher(records));
    ASSERT_TRUE(component);
    EXPECT_EQ(component->child(1), component->list()[2]);
    EXPECT_EQ(component->child(2), component->list()[1]);
    EXPECT_EQ(component->list()[0]->pins().size(), 2u);
}

// One that is larger by itself stays as it is.
TEST_F(Components, AreNoLargerThanABeamCanBe) {
    struct Case {
        double child, asked, given;
    };
    for (const Case& each : {Case{1, 1000, 32}, Case{1, -1000, -32}, Case{40, 1, 1}, Case{40, 2, 1}, Case{1, -1, -1}}) {
        std::vector<Json> records(each.child > 1 ? 2 : 1, record("rect", "1-rect", "brick", 0, 0, 1, 1));
        if (each.child > 1) records[1]["transform"]["x"] = 256 * each.child;
        Base* component = add(launcher(records, {300, 200, 0, each.asked, std::abs(each.asked)}));
        ASSERT_TRUE(component);
        EXPECT_EQ(component->xScale(), each.given) << each.asked;
        machine.start();
        run(5);
        machine.stop();
        machine.remove(component);
    }
}

TEST_F(Components, NeverContainThemselves) {
    const TestFolders folders;
    platform::files::setFolder(platform::Folder::resource, resourceFolder);
    const Json inner{{"script", "component_from_level"}, {"name", "loop.json"}, {"isFromDoc", true}};
    const Json creation{{"info", {{"data", Json::array({record("rect", "1-rect", "brick", 0, 0, 1, 1), inner})}}}};
    ASSERT_TRUE(platform::files::write("loop.json", creation.dump(), platform::Folder::documents));
    PartRecord info;
    info.script = "component_from_level";
    info.name = "loop.json";
    info.baseDir = platform::Folder::documents;
    auto* component = add(info);
    ASSERT_TRUE(component);
    EXPECT_EQ(component->list().size(), 1u);

    // Creations in the record itself, one in the other without end.
    Json deep = record("rect", "1-rect", "brick", 0, 0, 1, 1);
    for (int i = 0; i < 100; ++i)
        deep = {{"script", "marble_lancher"}, {"name", {{"info", {{"data", Json::array({deep})}}}}}};
    EXPECT_TRUE(GoalTest::add(*PartRecord::fromJson(deep)));
}
