#include <random>

#include "app/ui/scene_build/records/creation.h"
#include "app/ui/scene_build/records/elements_list.h"
#include "support/machine_test.h"

using namespace app;
using platform::Json;

namespace {

// Machines come from other players, too.
class StrangeRecords : public MachineTest {
protected:
    int choice(std::size_t count) { return std::uniform_int_distribution<int>(0, static_cast<int>(count) - 1)(dice); }

    Json anyRow() {
        const char* lists[] = {"staticBeams", "beams", "connectors", "forces", "marbles", "polygons"};
        const std::vector<PartRecord>& rows = catalogue().list(lists[choice(std::size(lists))]);
        if (rows.empty()) return beam(0, 0, 100, 100).toJson();
        PartRecord record = rows[choice(rows.size())];
        if (!record.transform) record.transform = lib::Pose();
        return record.toJson();
    }
    // Puts something else in place of one of the values, however deep it lies.
    void spoil(Json& json) {
        static const Json others[] = {nullptr, true, -1, 0, 1e300, -7.5, "", "x", "../x", Json::array(), Json::object(),
                                      {1, "a"}, {{"x", "y"}}};
        Json* value = &json;
        do {
            auto at = value->begin();
            std::advance(at, choice(value->size()));
            value = &*at;
        } while (value->is_structured() && !value->empty() && choice(4) > 0);
        *value = others[choice(std::size(others))];
    }
    std::mt19937 dice{7};
};

TEST_F(StrangeRecords, CostOnlyThemselves) {
    Json good = beam(3000, 3000, 256, 64).toJson();
    for (int round = 0; round < 800; ++round) {
        Json strange = anyRow();
        for (int i = 0; i <= choice(3); ++i) spoil(strange);
        SCOPED_TRACE(strange.dump());
        auto creation = Creation::fromJson({{"info", {{"data", {strange, good}}}}});
        ASSERT_TRUE(creation);
        ASSERT_NO_THROW(machine.edit(creation->parts));
        ASSERT_GE(machine.list().size(), 1u);
        if (round % 8 == 0) {
            ASSERT_NO_THROW(machine.start());
            play(0.1);
            ASSERT_NO_THROW(machine.stop());
        }
        ASSERT_NO_THROW(machine.toData());
        while (!machine.list().empty()) machine.remove(machine.list().back(), true);
    }
}

}  // namespace
