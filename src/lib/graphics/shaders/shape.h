#pragma once

#include <string>
#include <vector>

#include "platform/drawing/effect.h"

// Shape effects cut a part's shape out of the rectangle that is its body, fill it with the repeated material and draw
// the outline over its edge. What they share is written once (shape.cpp); a shape is a row with a name and the
// distance to its edge, negative inside.
//
// Lengths in a distance are units of the part, from the middle of its body, y downwards:
//     p       where we are                     body    half the body's size
//     own     the shape's own parameter        rim     half the outline's width
//     more    the outline's slot, for shapes that keep something beside the width there
//     inset   how far a shape's edge lies within the body's, so that the outline ends 2 units inside the body
// and shape.cpp has exact distances to put together: box, trapezoid, wall...
//
// Callers set
//     wh_tiling     width and height at which the body is drawn, and how often the material repeats across and down;
//                   or wh and tiling, which are its halves
//     outlineColor  with alpha 0 (up to 0.01) the outline shows the material, a little darker, so that the shape
//                   reaches to its outer edge. Pipes do not do that
//     outlineWidth  on the screen: beneath a view it keeps its width at any zoom
namespace lib::shaders {

using platform::EffectParameter;

// A parameter of so many numbers, for slot 1 unless told otherwise.
EffectParameter parameter(const std::string& name, std::initializer_list<float> initial, int slot = 1);
// One number of a slot, within bounds if they are told.
EffectParameter component(const std::string& name, int at, float initial);
EffectParameter component(const std::string& name, int at, float initial, float min, float max);
// The one in slot 3. `width` tells which of its numbers is the outline's width on the screen.
EffectParameter outline(std::initializer_list<float> initial, int width = 0, const std::string& name = "outlineWidth");

struct Shape {
    std::string name;
    std::string distance;  // one expression, or statements that end in a return
    EffectParameter own{};
    EffectParameter width = outline({3});
    std::string look = "textured";  // the function of shape.cpp that colours it
    bool isOpen = false;  // it runs on beyond the body and is cut off there, for the next pipe to join
};
void define(const std::vector<Shape>& shapes);
std::vector<EffectParameter> parametersOf(const Shape& shape);

// Everything else: the body of its function of EffectInput e, with the helpers of shape.cpp if it wants them.
struct Drawing {
    std::string name;
    std::vector<EffectParameter> parameters;
    std::string body;
    bool usesShapes = false;
    std::string helpers;  // functions whose names begin with the effect's
    std::string category = "filter";
    bool hasRim = false;
    bool coversOnce = false;
};
void define(const std::vector<Drawing>& drawings);

void defineRoundShapes();
void defineBoxes();
void defineStraightPipes();
void defineRings();
void defineCurvedBlocks();
void defineSpecialShapes();
void defineGearsAndMarks();
void defineOutlines();
void defineGrid();
void defineTextures();
void definePrimitives();

}  // namespace lib::shaders
