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

// Shows one picture after the other. It stands still while it lies in no group.
class PictureSprite : public platform::Rect {
public:
    explicit PictureSprite(const Json& record) : Rect(0, 0), frame(record.value("frame", 0)) {
        for (const Json& each : record.at("sheets").at("frames"))
            pictures.push_back({Texture::load(godotResourcePath(each)), each.value("width", 0.0), each.value("height", 0.0)});
        for (const Json& each : record.value("animations", Json::array()))
            if (each.value("name", "") == record.value("current", "")) sequence = sequenceOf(each);
        frame = std::clamp(frame, 0, std::max(0, frameCount() - 1));
        show();
        if (!record.value("playing", false) || frameCount() == 0) return;
        platform::programEvents().listen<platform::FrameEvent>(
            this, [this](platform::FrameEvent& event) { advance(event.deltaTime * 1000); });
    }

protected:
    ~PictureSprite() override { stop(); }
    void onRemove() override { stop(); }

private:
    struct Picture {
        Ref<Texture> texture;
        double width, height;
    };

    int frameCount() const { return static_cast<int>(sequence.frames.size()); }
    void stop() { platform::programEvents().unlisten<platform::FrameEvent>(this); }

    void advance(double ms) {
        if (!parent()) return;
        elapsed += ms;
        if (elapsed < sequence.time / frameCount()) return;
        elapsed = 0;
        frame = (frame + 1) % frameCount();
        show();
        if (frame == 0 && sequence.loopCount > 0 && ++passes >= sequence.loopCount) stop();
    }

    void show() {
        if (frameCount() == 0) return;
        const Picture& picture = pictures.at(sequence.frames[frame] - 1);
        setSize(picture.width, picture.height);
        if (picture.texture) fill().changeTexture(picture.texture);
    }

    std::vector<Picture> pictures;
    platform::Sprite::Sequence sequence;
    int frame = 0, passes = 0;
    double elapsed = 0;
};

}  // namespace

Ref<platform::Shape> createAnimatedSprite(const Json& record) {
    if (record.value("texture_type", "") == "sprite_sheet") return createSheetSprite(record);
    return platform::make<PictureSprite>(record);
}

}  // namespace app
