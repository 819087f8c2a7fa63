#pragma once

#include "platform/display/shapes.h"

// The game's own effects, put on a fill by name: shape->fill().setEffect("rectangle"). Which parameters one has
// stands in its row below shaders/.
namespace lib {

// Makes them known to the platform. Calling it again does nothing.
void defineEffects();

// What one effect draws, passed through another: "rectangle" and "voronoi" make "rectangle_voronoi", a rectangle that
// breaks. Parameters are told apart by the pass ("rectangle.wh", "voronoi.gap"). nullptr when one of them is unknown.
// The first call for a pair and a material takes its time: ask for it before the bomb goes off.
const platform::EffectDefinition* defineCustomMultiPass(const std::string& first, const std::string& second,
                                                        platform::Texture* material = nullptr);

// A disc with a soft rim; softness is the rim's share of the disc's width.
platform::Ref<platform::Rect> newCircle(platform::Group* parent, double x, double y, double radius,
                                        double softness = 0.05);

// Effects put on at once, with what they are told.
void reflection(platform::Shape* object, double waterLevel = 0.6);
void loading1(platform::Shape* object);
void crunchy_gradient(platform::Shape* object, platform::Color color);
void resize_linear(platform::Shape* object, double x, double y);  // moved by parts of the picture's pixels
void resize(platform::Shape* object, double x, double y);         // the same, smoother
void alpha_mask(platform::Shape* object);                          // of two pictures

}  // namespace lib
