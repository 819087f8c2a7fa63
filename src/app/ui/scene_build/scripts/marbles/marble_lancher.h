#pragma once

#include "app/ui/scene_build/scripts/marbles/component_from_level.h"

namespace app::parts {

// The marbles of a creation with the shell that holds them at the start. Its creation may lie in the record itself.
class MarbleLancher : public ComponentFromLevel {
public:
    void initialize(const PartRecord& info, const PartOptions& options) override;
};

}  // namespace app::parts
