/*
 * Registers the effects of shaders/ and puts effects on shapes by name. defineEffects() has to run
 * before the names that it registers can be used; the helpers then set an effect on a shape's fill
 * and hand it their numbers as named parameters.
 */
#include "lib/graphics/shader.h"

#include "lib/graphics/shaders/shape.h"
#include "platform/drawing/renderer.h"

namespace lib {

void defineEffects() {
    // A local static is set up once, even when several threads call at the same time, so the
    // lambda doesn't run again. Its value is never read.
    [[maybe_unused]] static const bool areDefined = [] {
        shaders::defineRoundShapes();
        shaders::defineBoxes();
        shaders::defineStraightPipes();
        shaders::defineRings();
        shaders::defineCurvedBlocks();
        shaders::defineSpecialShapes();
        shaders::defineGearsAndMarks();
        shaders::defineOutlines();
        shaders::defineGrid();
        shaders::defineTextures();
        shaders::definePrimitives();
        return true;
    }();
}

const platform::EffectDefinition* defineCustomMultiPass(const std::string& first, const std::string& second,
                                                        platform::Texture* material) {
    const platform::EffectDefinition* effect = platform::effects().chain(first, second);
    if (effect) platform::renderer().prepareEffect(*effect, material);
    return effect;
}

platform::Ref<platform::Rect> newCircle(platform::Group* parent, double x, double y, double radius, double softness) {
    auto circle = parent->add<platform::Rect>(x, y, 2 * radius, 2 * radius);
    // The rectangle spans the whole disc: a radius of 20 gives 40 by 40. The effect is used at
    // once, so "circle" has to be known by now.
    circle->fill().setEffect("circle")->set("softness", softness);
    return circle;
}

namespace {

void put(platform::Shape* object, const char* name, std::initializer_list<std::pair<const char*, double>> parameters) {
    // This can be null, in which case the parameters are passed over.
    platform::Effect* effect = object->fill().setEffect(name);
    for (const auto& [parameter, value] : parameters)
        if (effect) effect->set(parameter, value);
}

}  // namespace

void reflection(platform::Shape* object, double waterLevel) { put(object, "reflection", {{"waterLevel", waterLevel}}); }
void loading1(platform::Shape* object) { put(object, "loading1", {}); }
void crunchy_gradient(platform::Shape* object, platform::Color color) {
    put(object, "crunchy_gradient",
        {{"color_r", color.r}, {"color_g", color.g}, {"color_b", color.b}, {"color_alpha", color.a}});
}
// Mind the names: this one puts on "resize", while resize() puts on "resize_bell".
void resize_linear(platform::Shape* object, double x, double y) { put(object, "resize", {{"scale_x", x}, {"scale_y", y}}); }
void resize(platform::Shape* object, double x, double y) { put(object, "resize_bell", {{"scale_x", x}, {"scale_y", y}}); }
void alpha_mask(platform::Shape* object) { put(object, "alpha_mask", {}); }

}  // namespace lib
