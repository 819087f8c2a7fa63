/*
 * Builds animated sprites from level records, either a platform sprite for one sheet or a
 * rectangle that swaps its texture. While playing, the latter listens to frame events, gathers
 * their time and moves on one picture when enough has passed. Playing and pausing add and remove
 * that listener, and removal from the display pauses too.
 */
#include "app/model/loader/godot/godot_animated_sprite.h"

#include "app/lib/image.h"
#include "app/model/loader/godot/godot_sprite.h"
#include "platform/program/events.h"

namespace app {

using platform::Json;
using platform::Ref;
using platform::Texture;

namespace {

std::vector<platform::Sprite::Sequence> sequencesOf(const Json& record) {
    std::vector<platform::Sprite::Sequence> sequences;
    for (const Json& each : record.value("animations", Json::array())) sequences.push_back(image::sequenceOf(each));
    return sequences;
}

Ref<platform::Shape> createSheetSprite(const Json& record) {
    auto sprite = platform::make<platform::Sprite>(Texture::load(godotResourcePath(record)),
                                                   image::framesOf(record.at("sheets")), sequencesOf(record));
    if (record.contains("current")) sprite->setSequence(record["current"]);
    sprite->timeScale = record.value("speed_scale", 1.0);
    // Records count frames from 0, sprites from 1.
    if (record.value("playing", false)) sprite->play();
    else sprite->setFrame(record.value("frame", 0) + 1);
    return sprite;
}

}  // namespace

GodotAnimatedSprite::GodotAnimatedSprite(const Json& record) : Rect(0, 0), animations(sequencesOf(record)) {
    for (const Json& each : record.at("sheets").at("frames"))
        pictures.push_back(
            {Texture::load(godotResourcePath(each)), each.value("width", 0.0), each.value("height", 0.0)});
    // The order matters: setFrame clamps to the chosen sequence and reads from the pictures, so
    // both must be there before it.
    setSequence(record.value("current", ""));
    setFrame(record.value("frame", 0) + 1);
    if (record.value("playing", false)) play();
}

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

// Leaves the frame number alone; setFrame later clamps it to the new sequence.
void GodotAnimatedSprite::setSequence(const std::string& name) {
    for (const platform::Sprite::Sequence& each : animations)
        if (each.name == name) sequence = each;
}

void GodotAnimatedSprite::setFrame(int index) {
    if (numFrames() == 0) return;
    frame = std::clamp(index, 1, numFrames());
    // Sequence entries count pictures from 1: with frames 3 and 4, index 2 shows the fourth
    // picture.
    const Picture& picture = pictures.at(sequence.frames[frame - 1] - 1);
    setSize(picture.width, picture.height);
    if (picture.texture) fill().changeTexture(picture.texture);
}

void GodotAnimatedSprite::advance(double ms) {
    if (!parent() || numFrames() == 0) return;
    gathered += ms;
    // A sequence of 1000 ms with 4 frames changes every 250 ms. Surplus time is dropped, so a long
    // delay still advances by one picture.
    if (gathered < sequence.time / numFrames()) return;
    gathered = 0;
    setFrame(frame);
    if (++frame <= numFrames()) return;
    frame = 1;
    // A loopCount of 0 repeats forever; with 2 it stops after the second pass. The last picture
    // stays, and a later play starts from the first.
    if (sequence.loopCount == 0 || ++passes < sequence.loopCount) return;
    passes = 0;
    pause();
}

Ref<platform::Shape> createAnimatedSprite(const Json& record) {
    if (record.value("texture_type", "") == "sprite_sheet") return createSheetSprite(record);
    return platform::make<GodotAnimatedSprite>(record);
}

}  // namespace app
