#include "lib/graphics/shader.h"

#include "lib/graphics/shaders/shape.h"
#include "platform/drawing/renderer.h"

namespace lib {

void defineEffects() {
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

const platform::EffectDefinition* defineCustomMultiPass(const std::string& first, const std::string& second) {
    const platform::EffectDefinition* effect = platform::effects().chain(first, second);
    if (effect) platform::renderer().prepareEffect(*effect);
    return effect;
}

platform::Ref<platform::Rect> newCircle(platform::Group* parent, double x, double y, double radius, double softness) {
    auto circle = parent->add<platform::Rect>(x, y, 2 * radius, 2 * radius);
    circle->fill().setEffect("circle")->set("softness", softness);
    return circle;
}

}  // namespace lib
