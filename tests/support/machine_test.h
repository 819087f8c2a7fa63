#pragma once

#include <gtest/gtest.h>

#include "platform/program/loop.h"
#include "support/bare_bench.h"

class MachineTest : public testing::Test {
protected:
    explicit MachineTest(bool withTools = false) : bench(withTools) { machine.initialize(); }
    ~MachineTest() override { machine.clearSelf(); }

    // Puts a part down as a player does.
    app::parts::Base* put(const app::PartRecord& record) {
        app::parts::Base* part = machine.makePart(record);
        if (part) machine.checkPin(part);
        return part;
    }
    void play(double seconds) {
        for (int tick = 0; tick < seconds * 60; ++tick) platform::loop().tick();
    }

    BareBench bench;
    app::MachineManager machine{bench};
};
