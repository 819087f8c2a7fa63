#pragma once

#include "platform/files/json.h"
#include "scripts/level_context.h"

namespace scripts {

// What the host needs to make a vehicle without a driver. Context and sounds last as long as the vehicle does.
struct NpcOptions {
    LevelContext& context;
    VehicleSounds& sounds;
    std::string folder;      // of a creation; a car only
    platform::Json creation;
    double scale = 1;
    int id = 1;              // of the prefab
};

// A vehicle without a driver that a script has put in the place of an object.
class NpcRecord : public Kept {
public:
    enum class Kind { car, train };
    NpcRecord(LevelContext& context, Kind kind, const std::string& sound);  // "" = the game's own engine sounds

    VehicleSounds& sounds() { return *engine; }
    platform::Ref<NpcVehicle> train;
    platform::Weak<LevelObject> goal;  // it stops when it has passed it

    void step();  // every frame from now on
    void start();
    void resume();
    void stop();
    void pause();
    void removeSelf() override;

private:
    void enterFrame();

    platform::Weak<LevelContext> context;
    Kind kind;
    std::shared_ptr<VehicleSounds> engine;
    WatchRef frames;
};

}  // namespace scripts
