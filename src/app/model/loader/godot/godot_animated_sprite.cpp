#include "app/model/loader/godot/godot_animated_sprite.h"

#include "app/model/loader/godot/godot_sprite.h"
#include "platform/events.h"

namespace app {

using platform::Json;
using platform::Ref;
using platform::Texture;

namespace {

platform::Sprite::Sequence sequenceOf(const Json& record) {
    return {record.value("name", ""), record.value("frames", std::vector<int>()), record.value("time", 1000.0),
            record.value("loopCount", 0), nullptr};
}

Ref<platform::Shape> createSheetSprite(const Json& record) {
    const Json& sheet = record.at("sheets");
    double across = sheet.value("sheetContentWidth", 0.0), down = sheet.value("sheetContentHeight", 0.0);
    std::vector<platform::Frame> frames;
    for (const Json& frame : sheet.value("frames", Json::array()))
        frames.push_back({frame.value("x", 0.0), frame.value("y", 0.0), frame.value("width", 0.0),
                          frame.value("height", 0.0), across, down});
    std::vector<platform::Sprite::Sequence> sequences;
    for (const Json& sequence : record.value("animations", Json::array())) sequences.push_back(sequenceOf(sequence));
    auto sprite = platform::make<platform::Sprite>(Texture::load(godotResourcePath(record)), frames, sequences);
    if (record.contains("current")) sprite->setSequence(record["current"]);
    sprite->timeScale = record.value("speed_scale", 1.0);
    if (record.value("playing", false)) sprite->play();
    else sprite->setFrame(record.value("frame", 0) + 1);
    return sprite;
}

}  // namespace

GodotAnimatedSprite::GodotAnimatedSprite(const Json& record) : Rect(0, 0) {
    for (const Json& each : record.at("sheets").at("frames"))
        pictures.push_back({Texture::load(godotResourcePath(each)), each.value("width", 0.0), each.value("height", 0.0)});
    for (const Json& each : record.value("animations", Json::array())) animations.push_back(sequenceOf(each));
    setSequence(record.value("current", ""));
    setFrame(record.value("frame", 0) + 1);
    if (record.value("playing", false)) play();
}

GodotAnimatedSprite::~GodotAnimatedSprite() { pause(); }

void GodotAnimatedSprite::onRemove() { pause(); }

void GodotAnimatedSprite::play() {
    playing = true;
    platform::programEvents().listen<platform::FrameEvent>(
        this, [this](platform::FrameEvent& event) { advance(event.deltaTime * 1000); });
}

void GodotAnimatedSprite::pause() {
    playing = false;
    platform::programEvents().unlisten<platform::FrameEvent>(this);
}

void GodotAnimatedSprite::setSequence(const std::string& name) {
    for (const platform::Sprite::Sequence& each : animations)
        if (each.name == name) sequence = each;
}

void GodotAnimatedSprite::setFrame(int index) {
    if (numFrames() == 0) return;
    frame = std::clamp(index, 1, numFrames());
    const Picture& picture = pictures.at(sequence.frames[frame - 1] - 1);
    setSize(picture.width, picture.height);
    if (picture.texture) fill().changeTexture(picture.texture);
}

void GodotAnimatedSprite::advance(double ms) {
    if (!parent() || numFrames() == 0) return;
    gathered += ms;
    if (gathered < sequence.time / numFrames()) return;
    gathered = 0;
    setFrame(frame);
    if (++frame <= numFrames()) return;
    frame = 1;
    if (sequence.loopCount == 0 || ++passes < sequence.loopCount) return;
    passes = 0;
    pause();
}

Ref<platform::Shape> createAnimatedSprite(const Json& record) {
    if (record.value("texture_type", "") == "sprite_sheet") return createSheetSprite(record);
    return platform::make<GodotAnimatedSprite>(record);
}

}  // namespace app
