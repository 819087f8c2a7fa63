#pragma once

#include "app/ui/scene_build/scripts/shapes/beam.h"

// Every shape that is nothing but a shape. shape_parts.cpp says which scripts make them.
namespace app::parts::shapes {

// What some are made of at first.
inline constexpr const char* ground = "assets/levels/ground/snow/snowland-ground2.png";

// plain.cpp: rectangles and what is cut out of them with straight lines
extern const BeamShape rect, rhombus, cross, alternator;
extern const BeamShape triangle, isoscelesTriangle, trapezoid;  // their classes know their corners
extern const BeamShape specialL, specialT, specialU, specialLL;

// pointed.cpp
extern const BeamShape pointedShapeLeft, pointedShapeLeft2, pointedShapeRight, pointedShapeMiddle, pointedShapeMiddle2;

// round.cpp
extern const BeamShape circle, ellipse, capsule, capsuleHole, snailCam;
extern const BeamShape roundedCone;  // its ends may differ: see the class
// ra, rb: the diameters of its left and right end
Form coneForm(const ShapeSize& size, double ra, double rb);
bool isOnCone(platform::Point p, const ShapeSize& size, double ra, double rb);

// rings.cpp
extern const BeamShape circleRing, halfCircleRing, halfCircle, quarterCircleRing;
extern const BeamShape organizerShell, organizerShell2, launcherShell;
extern const BeamShape launcher;  // a ring with paddles

// curved.cpp: blocks with a hollow face
extern const BeamShape curvedAlternator, curvedBlock, curvedCorner, elbowCorner;

// pipes.cpp and arc_pipes.cpp: marbles roll through them
inline constexpr double channel = 64;  // how wide they are inside
extern const BeamShape rectPipe, blockPipe, acceleratePipe, crossPipe, housePipe, slopePipe, teePipe;
extern const BeamShape tilePipe[3];  // without a wall, with one on top, with one on top and one on the left
extern const BeamShape halfCirclePipe, quarterCirclePipe, funnelPipe;

// gears.cpp
extern const BeamShape gear2, sharpGear, spinyGear, spinyGear3, spinyGear4, spinyGear8;
extern const BeamShape organizerKernel, organizerKernelInfinite;

}  // namespace app::parts::shapes
