#pragma once

#include "platform/shapes.h"

// The game's own effects, put on a fill by name: shape->fill().setEffect("rectangle"). Which parameters one has
// stands in its row below shaders/.
namespace lib {

// Makes them known to the platform. Calling it again does nothing.
void defineEffects();

// The look of every shape while it breaks: its own effect, passed through "voronoi". Parameters are told apart by the
// effect's name ("rectangle.wh", "voronoi.gap"). nullptr for an unknown shape. The first call for a shape takes its
// time: ask for it before the bomb goes off.
const platform::EffectDefinition* breakingEffect(const std::string& shape);

// A disc with a soft rim; softness is the rim's share of the disc's width.
platform::Ref<platform::Rect> newCircle(platform::Group* parent, double x, double y, double radius,
                                        double softness = 0.05);

}  // namespace lib
