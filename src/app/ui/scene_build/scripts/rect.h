#pragma once

#include "app/ui/scene_build/scripts/beam.h"

namespace app::parts {

namespace shapes {
extern const BeamShape rect;
extern const BeamShape rectPipe;   // two walls, between which marbles roll
extern const BeamShape blockPipe;  // a box that closes a pipe
}

// The rectangle: plain beams, and what acts like one (goals, zones).
class Rect : public Beam {
public:
    explicit Rect(const BeamShape& shape = shapes::rect) : Beam(shape) {}
};

}  // namespace app::parts
