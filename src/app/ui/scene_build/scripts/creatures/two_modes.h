#pragma once

#include "app/ui/scene_build/scripts/base.h"

namespace app::parts {

// A part that may look different in a picker's cell: its icon is built from "<name>-icon.json" if there is such a file.
class TwoModes : public Base {
public:
    void initialize(const PartRecord& info, const PartOptions& options) override;
};

}  // namespace app::parts
