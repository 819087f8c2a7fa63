/*
 * Measures the platform's physics step in two ways. A drum of driven boxes and marbles is stepped
 * by the platform and by Box2D alone, in fresh but equal machines, and the ratio is reported. Then
 * water is poured into a tray and each tick is timed by itself, to get a mean and a near worst.
 * Everything happens in the one shared physics world, so each scene clears it before building, and
 * a contact listener that was taken off is put back.
 */
#include <algorithm>
#include <functional>
#include <string>
#include <vector>

#include "platform/display/shapes.h"
#include "platform/physics/particles.h"
#include "platform/physics/world.h"
#include "report.h"

using namespace platform;

namespace {

constexpr int boxes = 200;
constexpr int marbles = 64;
// These are the first 40 of the 200 boxes, not further ones.
constexpr int joints = 40;

struct Machine {
    Ref<Group> group = make<Group>();
    int contacts = 0;

    // A drum of boxes and marbles that 40 driven paddles keep turning over, so that nothing comes to rest.
    Machine() {
        physics().removeEverything();
        physics().start();
        Ref<Rect> walls = add<Rect>(0, 0, BodyType::fixed, frame(), 1, 1);
        int made = 0;
        // Hands out places in a grid of 24 columns, 72 units apart. The 264 objects fill 11 rows,
        // from (-828, -396) to (828, 324), inside the walls, whose inner faces are at 900 and 480
        // either way.
        auto next = [&made](double& x, double& y) {
            x = (made % 24 - 11.5) * 72;
            y = (made / 24 - 5.5) * 72;
            ++made;
        };
        double x, y;
        for (int i = 0; i < boxes; ++i) {
            next(x, y);
            Ref<Rect> box =
                add<Rect>(x, y, BodyType::dynamic, {Fixture{}}, i < joints ? 110 : 50, i < joints ? 16 : 40);
            if (i >= joints) continue;
            // The paddle hangs on the fixed walls at its own centre and so turns on the spot.
            // Neighbours turn in opposite directions.
            Ref<Joint> motor = physics().pivot(walls, box, x, y);
            motor->setMaxMotorTorque(430000);
            motor->setMotorSpeed(i % 2 ? 180 : -180);
            motor->setMotorEnabled(true);
        }
        for (int i = 0; i < marbles; ++i) {
            next(x, y);
            Fixture round;
            round.radius = 24;
            Ref<Circle> marble = add<Circle>(x, y, BodyType::dynamic, {round}, 24);
            // With a listener on each marble, the telling of contacts is part of the measured
            // step. It holds this, so the Machine must stay where it was built.
            marble->listen<CollisionEvent>(this, [this](CollisionEvent&) { ++contacts; });
        }
    }
    ~Machine() { group->removeSelf(); }

    template <class T, class... Size>
    Ref<T> add(double x, double y, BodyType type, const std::vector<Fixture>& fixtures, Size... size) {
        Ref<T> object = group->add<T>(size...);
        object->setPosition(x, y);
        physics().addBody(object, type, fixtures)->setSleepingAllowed(false);
        return object;
    }

    static std::vector<Fixture> frame() {
        std::vector<Fixture> sides(4);
        sides[0].box = {-920, 0, 20, 520, 0};
        sides[1].box = {920, 0, 20, 520, 0};
        sides[2].box = {0, -500, 940, 20, 0};
        sides[3].box = {0, 500, 940, 20, 0};
        return sides;
    }
};

double timeOf(int ticks, const std::function<void()>& tick) {
    double start = processorMs();
    for (int i = 0; i < ticks; ++i) tick();
    return processorMs() - start;
}

// The same machine, once through the platform and once through nothing but Box2D's own steps. Short stretches of both
// take turns, so that whatever else the machine does hits both alike.
void tickAgainstBox2D() {
    constexpr int rounds = 40, ticks = 60;
    b2World& raw = physics().internals()->world;
    double ours = 0, theirs = 0;
    std::vector<double> shares;
    for (int round = 0; round < rounds; ++round) {
        double times[2] = {};
        // Even rounds begin with the raw steps, odd ones with the platform's, so that neither
        // always profits from going second.
        for (bool isRaw : {round % 2 == 0, round % 2 != 0}) {
            Machine machine;
            timeOf(ticks, [] { physics().step(); });  // fall into a heap first
            if (!isRaw) {
                times[0] = timeOf(ticks, [] { physics().step(); });
                continue;
            }
            // Taken off only now, so that both ways fall into their heap by the platform's steps.
            // It is put back before the Machine goes and its bodies are removed.
            raw.SetContactListener(nullptr);
            times[1] = timeOf(ticks, [&raw] {
                for (int step = 0; step < 2; ++step) raw.Step(1 / 120.0f, 8, 3);
                raw.ClearForces();
            });
            raw.SetContactListener(&physics().internals()->contacts);
        }
        shares.push_back(times[0] / times[1]);
        ours += times[0];
        theirs += times[1];
    }
    // The middle of the ratios of single rounds, so that a few disturbed rounds do not move it.
    // With 40 rounds it is the upper of the two middle ones.
    std::nth_element(shares.begin(), shares.begin() + rounds / 2, shares.end());
    report("physics_tick", ours / rounds / ticks, {}, "ms");
    report("physics_tick_to_raw_steps", shares[rounds / 2], 1.10, "times");
}

// Water falls into a tray and comes to rest there: the mean and nearly the worst of its ticks.
void water(const std::string& name, int groups, double size, int most, double limit) {
    physics().removeEverything();
    physics().start();
    Ref<Group> world = make<Group>();
    Ref<Rect> tray = world->add<Rect>(1, 1);
    // Half the width of the water, at most four blocks side by side: 125 for one block of 250,
    // 4096 for eight of 2048. The side walls leave 20 units free on either side.
    const double width = std::min(groups, 4) * size / 2;
    std::vector<Fixture> sides(3);
    sides[0].box = {-width - 30, 0, 10, 4 * size, 0};
    sides[1].box = {width + 30, 0, 10, 4 * size, 0};
    sides[2].box = {0, size, width + 40, 10, 0};
    physics().addBody(tray, BodyType::fixed, sides);
    // The handler does nothing; it is there so that the drops' contacts have a listener and
    // telling them counts in the tick.
    tray->listen<ParticleCollisionEvent>(tray.get(), [](ParticleCollisionEvent&) {});
    auto system = make<ParticleSystem>(ParticleOptions{});
    world->insert(system);
    for (int i = 0; i < groups; ++i) {
        ParticleGroup drops;
        drops.x = -width + (i % 4 + 0.5) * size;
        // The division is one of whole numbers and rounds towards zero: blocks 0 to 3 get 0,
        // blocks 4 to 7 get -1 and start one block higher.
        drops.y = -i / 4 * size;
        drops.halfWidth = drops.halfHeight = size / 2;
        drops.tellsContacts = true;
        drops.most = most;
        system->createGroup(drops);
    }
    std::vector<double> times;
    for (int i = 0; i < 600; ++i) times.push_back(timeOf(1, [] { physics().step(); }));
    double all = 0;
    for (double time : times) all += time;
    std::sort(times.begin(), times.end());
    report(name + "_drops", system->count(), {}, "drops");
    report(name + "_mean_tick", all / times.size(), {}, "ms");
    // Of 600 sorted ticks this is index 594, so only the five dearest are left out.
    report(name + "_tick", times[times.size() * 99 / 100], limit, "ms");
    world->removeSelf();
    physics().removeEverything();
}

Benchmark tick("physics tick", tickAgainstBox2D);
Benchmark pot("physics water", [] {
    water("water", 1, 250, 0, 2);
    water("water_of_8_blocks", 8, 2048, 2000, 16);
});

}  // namespace
