#pragma once

#include "app/ui/scene_build/scripts/connector.h"
#include "app/ui/scene_build/scripts/level_objects.h"

namespace app::parts {

// A thing of one piece that rides on the part under its middle.
class Eye : public Connector {
public:
    void initialize(const PartRecord& info, const PartOptions& options) override {
        Base::initialize(info, options);
        body = &need<platform::DisplayObject>(sprite("view"), "view");
        addEnd(this, body);
    }
    void changeTheme(const Theme&) override {}

    void create(IMachine& machine) override {
        Connector::create(machine);
        stickEnd(machine, 0);
    }

protected:
    std::optional<platform::Point> snapPointOf(const Base&) const override { return {}; }
};

}  // namespace app::parts
