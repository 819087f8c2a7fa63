#pragma once

#include <limits>
#include <string>
#include <vector>

#include "platform/display/shapes.h"

// Dust, drops, sparks: small pictures that come out of a point, move by themselves and fade.
namespace lib {

// How one sort of particle looks and moves. Speeds are per second, angles in degrees (0 = up, 90 = right), times in ms;
// a variation is the most that chance adds. Changes count for particles born afterwards; those of alpha for all.
struct ParticleType : platform::Object {
    std::vector<std::string> images;  // of the resource folder; each particle takes one of them
    double width = 16, height = 16, anchorY = 0.5;
    platform::Color startColor;
    platform::Blend blend = platform::Blend::normal;

    double startSpeed = 0, speedVariation = 0;
    double directionVariation = 0;  // half of it to each side
    double weight = 0;  // 1 falls, below 0 rises
    double startRotation = 0, rotationVariation = 0, rotationChange = 0;
    bool useEmitterRotation = true;
    bool autoOrientation = false;  // faces the way that it moves

    double startScale = 1, scaleVariation = 0, scaleInSpeed = 0;
    double maxScale = 0;  // 0 = none

    double startAlpha = 1, alphaVariation = 0, maxAlpha = 1;
    double fadeInSpeed = 0;  // until the delay has passed
    double fadeOutSpeed = 0, fadeOutDelay = 0;  // then, below 0; it ends when it can't be seen any more
    double lifeTime = 1000;
    bool killOutsideScreen = true;
};

// The point that particles come from. They lie beside it in its parent, so they stay behind when it moves on; its
// rotation is their direction.
//
//     auto emitter = parent->add<ParticleEmitter>(x, y, 90);
//     emitter->attach(dust, 20);
//     emitter->start();
class ParticleEmitter : public platform::Group {
public:
    static constexpr double unlimited = std::numeric_limits<double>::infinity();

    ParticleEmitter(double x, double y, double direction, bool isLooping = true);

    // While it runs, so many a second, from `delay` on for `duration` ms.
    void attach(platform::Ref<ParticleType> type, double rate, double duration = unlimited, double delay = 0);
    void changeRate(const ParticleType& type, double rate);
    void setEmitterScale(double value) { emitterScale = value; }  // of the sizes and speeds with which they are born

    // When all durations are over, a looping one begins again and any other stops. With isOneShot all particles of a
    // second come at once.
    void start(bool isOneShot = false);
    void stop();  // what is there goes on
    bool isRunning() const { return running; }
    void standStill(bool value) { isStill = value; }  // with all that is there

    void clearParticles();
    int numParticles() const { return static_cast<int>(particles.size()); }

protected:
    void onRemove() override { cloud->removeSelf(); }

private:
    struct Source {
        platform::Ref<ParticleType> type;
        double rate, duration, delay;
        double due = 0;  // what was not a whole particle yet
    };
    struct Particle {
        platform::Ref<ParticleType> type;
        platform::Ref<platform::Rect> picture;
        platform::Point velocity;
        double size, age = 0;
    };
    void listen();
    void advance();
    void emit(double ms);
    void bear(ParticleType& type);
    bool move(Particle& particle, double ms) const;  // false when it has ended

    std::vector<Source> sources;
    std::vector<Particle> particles;
    platform::Ref<platform::Group> cloud = platform::make<platform::Group>();  // where they lie
    std::vector<platform::Ref<platform::Texture>> textures;  // read once, not for every particle
    const bool isLooping;
    bool running = false, isStill = false;
    double time = 0, emitterScale = 1;
};

// One that sends out particles of one sort without an end, for a picture of the resources.
platform::Ref<ParticleEmitter> newEmitter(platform::Ref<ParticleType> type, double rate);

}  // namespace lib
