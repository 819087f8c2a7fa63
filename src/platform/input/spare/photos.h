#pragma once

#include <functional>
#include <memory>

#include "platform/drawing/texture.h"

namespace platform {

// Pictures from outside of the game. This one has none: a device with a library or a camera puts its own in its place.
class PhotoSource {
public:
    virtual ~PhotoSource() = default;

    virtual bool hasLibrary() const { return false; }
    // Lets the player choose. The answer comes once, and is empty when he chose none.
    virtual void choosePicture(std::function<void(Ref<Texture>)> onChosen) { onChosen(nullptr); }

    enum class Camera { front, back };
    virtual Ref<Texture> cameraPicture(Camera which) { return nullptr; }  // what it sees now
};
PhotoSource& photoSource();
void usePhotoSource(std::unique_ptr<PhotoSource> source);  // nothing = the one without pictures

// Sent to programEvents() by devices that can be turned.
struct OrientationEvent {
    enum class Type { portrait, portraitUpsideDown, landscape, other } type = Type::portrait;
};

}  // namespace platform
