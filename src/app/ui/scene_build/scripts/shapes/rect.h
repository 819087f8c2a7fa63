#pragma once

#include "app/ui/scene_build/scripts/shapes/shapes.h"

namespace app::parts {

// The rectangle: plain beams, and what acts like one (goals, zones).
class Rect : public Beam {
public:
    explicit Rect(const BeamShape& shape = shapes::rect) : Beam(shape) {}
};

}  // namespace app::parts
