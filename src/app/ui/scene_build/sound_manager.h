#pragma once

namespace app {

// Sounds of building. Silent here: the build scene brings the one that plays them.
class BuildSoundManager {
public:
    virtual ~BuildSoundManager() = default;
    virtual void blockPick() {}    // a part starts to move
    virtual void blockPlace() {}   // is put down
    virtual void blockVanish() {}  // is gone
};

}  // namespace app
