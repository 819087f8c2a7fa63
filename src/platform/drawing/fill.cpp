#include "platform/drawing/fill.h"

#include "platform/program/log.h"

namespace platform {

void Fill::setColor(Color plain) {
    setTextures(nullptr, nullptr);
    color = plain;
}

void Fill::setTexture(Ref<Texture> texture) { setTextures(std::move(texture), nullptr); }

void Fill::setTextures(Ref<Texture> one, Ref<Texture> two) {
    first = std::move(one);
    second = std::move(two);
    hasFrame = false;
    color = {};
    clearEffect();
}

void Fill::setFrame(Ref<Texture> sheet, Frame frame) {
    setTexture(nullptr);
    changeFrame(std::move(sheet), frame);
}

void Fill::changeTexture(Ref<Texture> texture) {
    first = std::move(texture);
    hasFrame = false;
}

void Fill::changeFrame(Ref<Texture> sheet, Frame frame) {
    changeTexture(std::move(sheet));
    if (!first) return;
    if (frame.sheetWidth <= 0) frame.sheetWidth = first->width();
    if (frame.sheetHeight <= 0) frame.sheetHeight = first->height();
    frameValue = frame;
    hasFrame = true;
}

Effect* Fill::setEffect(std::string_view name) {
    const EffectDefinition* definition = effects().find(name);
    if (!definition) logOnce("No effect " + std::string(name));
    effectValue = definition ? std::make_shared<Effect>(*definition) : nullptr;
    return effectValue.get();
}

}  // namespace platform
