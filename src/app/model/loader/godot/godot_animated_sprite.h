#pragma once

#include <vector>

#include "platform/display/shapes.h"
#include "platform/files/json.h"

namespace app {

// Plays pictures of a level file, each a file of its own, one after the other. It rests while it lies in no group.
class GodotAnimatedSprite : public platform::Rect {
public:
    explicit GodotAnimatedSprite(const platform::Json& record);

    void play();
    void pause();
    bool isPlaying() const { return playing; }
    void setSequence(const std::string& name);  // one that the record lacks changes nothing
    void setFrame(int index);                   // of the sequence, from 1; the nearest there is

protected:
    void onRemove() override;

private:
    struct Picture {
        platform::Ref<platform::Texture> texture;
        double width, height;
    };

    int numFrames() const { return static_cast<int>(sequence.frames.size()); }
    void advance(double ms);

    std::vector<Picture> pictures;
    std::vector<platform::Sprite::Sequence> animations;
    platform::Sprite::Sequence sequence;
    int frame = 1;  // the next to be shown
    int passes = 0;
    double gathered = 0;  // ms since the last change
    bool playing = false;
};

// Makes either that or, for a record whose frames lie in one sheet, a sprite of the platform.
platform::Ref<platform::Shape> createAnimatedSprite(const platform::Json& record);

}  // namespace app
