#include "lib/graphics/particles.h"

#include "lib/collections/helper.h"
#include "lib/graphics/paint.h"
#include "lib/screen.h"

namespace lib {

using platform::Point;
using platform::Ref;

namespace {

constexpr double frameTime = 1000.0 / 60, gravity = 980;

double upTo(double value) { return value * randomBetween(0, 10000) / 10000; }

}  // namespace

ParticleEmitter::ParticleEmitter(double x, double y, double direction, bool isLooping) : isLooping(isLooping) {
    setPosition(x, y);
    setRotation(direction);
}

void ParticleEmitter::attach(Ref<ParticleType> type, double rate, double duration, double delay) {
    for (const std::string& path : type->images)
        if (Ref<platform::Texture> texture = platform::Texture::load(path)) textures.push_back(texture);
    sources.push_back({std::move(type), rate, duration, delay});
}

void ParticleEmitter::changeRate(const ParticleType& type, double rate) {
    for (Source& each : sources)
        if (each.type == &type) each.rate = rate;
}

void ParticleEmitter::start(bool isOneShot) {
    if (isRemoved()) return;
    time = 0;
    running = !isOneShot || isLooping;
    for (Source& each : sources) {
        each.due = 1;  // the first comes at once
        for (int i = 0; isOneShot && i < each.rate; ++i) bear(*each.type);
    }
    listen();
}

void ParticleEmitter::stop() { running = false; }

void ParticleEmitter::clearParticles() {
    particles.clear();
    cloud->removeChildren();
}

// It costs nothing while there is nothing to move.
void ParticleEmitter::listen() {
    platform::programEvents().listen<platform::FrameEvent>(this, [this] {
        if (isStill) return;
        Ref<ParticleEmitter> kept(this);
        advance();
        if (!running && particles.empty()) platform::programEvents().unlisten<platform::FrameEvent>(this);
    });
}

void ParticleEmitter::advance() {
    if (running) emit(frameTime);
    std::erase_if(particles, [this](Particle& each) {
        if (move(each, frameTime)) return false;
        each.picture->removeSelf();
        return true;
    });
}

void ParticleEmitter::emit(double ms) {
    time += ms;
    bool isOver = true;
    for (Source& each : sources) {
        if (time >= each.delay + each.duration) continue;
        isOver = false;
        if (time < each.delay) continue;
        if (each.rate <= 0) continue;
        for (each.due += each.rate * ms / 1000; each.due >= 1; --each.due) bear(*each.type);
    }
    if (!isOver) return;
    time = 0;
    running = isLooping;
}

void ParticleEmitter::bear(ParticleType& type) {
    if (!parent()) return;
    if (cloud->parent() != parent()) parent()->insert(cloud);
    const std::string image = type.images.empty() ? "" : type.images[randomBetween(0, int(type.images.size()) - 1)];
    Ref<platform::Rect> picture = image.empty() ? platform::make<platform::Rect>(type.width, type.height)
                                                : newPicture(image, type.width, type.height);
    picture->setAnchor(0.5, type.anchorY);
    if (picture->fill().texture() || image.empty()) picture->setFillColor(type.startColor);
    picture->fill().blend = type.blend;
    picture->setPosition(position());
    picture->setRotation(type.startRotation + randomBetween(0, static_cast<int>(type.rotationVariation)) +
                         (type.useEmitterRotation ? rotation() : 0));
    picture->setAlpha(std::min(type.startAlpha + upTo(type.alphaVariation), type.maxAlpha));
    cloud->insert(picture);

    const double direction = rotation() + upTo(type.directionVariation) - type.directionVariation / 2;
    const double speed = (type.startSpeed + upTo(type.speedVariation)) * emitterScale;
    particles.push_back({.type = &type,
                         .picture = picture,
                         .velocity = rotateTo({0, -speed}, direction),
                         .size = (type.startScale + upTo(type.scaleVariation)) * emitterScale});
    move(particles.back(), 0);
}

bool ParticleEmitter::move(Particle& particle, double ms) const {
    const ParticleType& type = *particle.type;
    platform::Rect& picture = *particle.picture;
    const double seconds = ms / 1000;
    particle.age += ms;
    if (particle.age >= type.lifeTime) return false;

    particle.velocity.y += gravity * type.weight * seconds;
    const Point way = particle.velocity * seconds;
    picture.translate(way.x, way.y);
    if (type.autoOrientation && !(particle.velocity == Point()))
        picture.setRotation(angleOf({}, particle.velocity) + 90);
    else picture.rotate(type.rotationChange * seconds);

    particle.size += type.scaleInSpeed * seconds;
    if (type.maxScale > 0) particle.size = std::min(particle.size, type.maxScale);
    picture.setScale(particle.size, particle.size);

    const bool isFading = particle.age > type.fadeOutDelay && type.fadeOutSpeed < 0;
    const double alpha = picture.alpha() + (isFading ? type.fadeOutSpeed : type.fadeInSpeed) * seconds;
    picture.setAlpha(clamp(alpha, 0.0, type.maxAlpha));
    if (isFading && alpha < 0.01) return false;
    return !type.killOutsideScreen || checkBoxIntersection(picture.contentBounds(), screen::SCREEN_BOUNDS);
}

Ref<ParticleEmitter> newEmitter(Ref<ParticleType> type, double rate) {
    auto emitter = platform::make<ParticleEmitter>(0, 0, 0);
    emitter->attach(std::move(type), rate);
    return emitter;
}

}  // namespace lib
