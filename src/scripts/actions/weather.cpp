#include <numbers>

#include "lib/assets.h"
#include "lib/collections/helper.h"
#include "lib/graphics/paint.h"
#include "lib/graphics/particles.h"
#include "lib/screen.h"
#include "scripts/actions/tables.h"
#include "scripts/level_session.h"

// Rain with lightning, and snow.
namespace scripts {

namespace screen = lib::screen;
using lib::randomBetween;
using platform::Group;
using platform::Point;
using platform::Rect;
using platform::Ref;

namespace {

// It moves in every frame while it plays, and is hidden while it does not.
class Weather : public Kept {
public:
    void pause() {
        if (frames) frames->removeSelf();
        group->setVisible(false);
        ended();
    }
    void resume() {
        if (!context || (frames && !frames->hasEnded())) return;
        frames = context->everyFrame([this] { step(); });
        group->setVisible(true);
        began();
    }
    void removeSelf() override {
        pause();
        group->removeSelf();
    }

protected:
    Weather(LevelContext& context, Group* parent) : group(parent->add<Group>()), context(&context) {}
    virtual void step() = 0;
    virtual void began() {}
    virtual void ended() {}
    const Ref<Group> group;

private:
    const platform::Weak<LevelContext> context;
    WatchRef frames;
};

// ---- Rain ----

// The sky flickers, and now and then there is a bolt.
class Lightning {
public:
    explicit Lightning(Group* group) {
        const std::string folder = lib::image("/scene/particle/");
        flash = lib::newPicture(folder + "flash2.png", screen::W - 2 * screen::L, screen::H - 2 * screen::T);
        flash->setAnchor(0, 0);
        flash->setPosition(screen::L, screen::T);
        flash->setAlpha(0);
        flash->fill().blend = platform::Blend::add;
        group->insert(flash);

        type->images = {folder + "lightning3.png", folder + "lightning1.png", folder + "lightning2.png"};
        type->width = 64;
        type->height = 128;
        type->anchorY = 0;
        type->directionVariation = 45;
        type->startAlpha = 0.5;
        type->alphaVariation = 0.25;
        type->fadeInSpeed = 6;
        type->fadeOutSpeed = -1.25;
        type->startScale = 1.5;
        type->scaleInSpeed = 0.5;
        type->lifeTime = 3000;
        type->useEmitterRotation = false;
        type->blend = platform::Blend::add;
        type->startColor = {0.86f, 0.86f, 1};
        emitter = group->add<lib::ParticleEmitter>(screen::W * 0.5, screen::H * 0.1, 180, false);
        emitter->attach(type, 1, 1000);
    }
    void start() { emitter->start(); }  // with a first bolt
    void stop() { emitter->stop(); }
    void standStill(bool value) { emitter->standStill(value); }
    void step() {
        if (randomBetween(1, 500) == 1) {
            emitter->setPosition(randomBetween(1, static_cast<int>(screen::W)), randomBetween(0, 30));
            type->startScale = 1 + 0.5 * randomBetween(0, 100) / 100;
            emitter->start(true);
            flash->setAlpha(0.3);
        }
        if (randomBetween(1, 180) == 1) flash->setAlpha(0.75 * randomBetween(0, 100) / 100);
        if (flash->alpha() > 0.03) flash->setAlpha(flash->alpha() - 0.03);
    }

private:
    Ref<Rect> flash;
    const Ref<lib::ParticleType> type = platform::make<lib::ParticleType>();
    Ref<lib::ParticleEmitter> emitter;
};

class Rain : public Weather {
public:
    explicit Rain(LevelContext& context) : Weather(context, platform::stage()) {
        constexpr int count = 200;
        constexpr double width = 24, length = 150, alpha = 0.2, angle = 70;
        for (int i = 0; i < count; ++i) {
            const Point start{double(randomBetween(int(screen::L), int(screen::RW))),
                              double(randomBetween(int(screen::T) - 100, int(screen::B) - 100))};
            Ref<Rect> drop = lib::newPicture(lib::image("/scene/game/raindrop.png"), width, length);
            drop->setPosition(start);
            drop->setRotation(4 + angle * std::numbers::pi / 180);
            drop->setAlpha(alpha);
            group->insert(drop);
            drops.push_back({drop, start});
        }
        lightning.emplace(group);
    }
    void standStill(bool value) override { lightning->standStill(value); }

private:
    void step() override {
        constexpr double floor = 20;
        for (const Drop& each : drops) {
            if (each.picture->y() < screen::RH - floor) each.picture->translate(-8.75, 50.4);
            else each.picture->setPosition(each.start);
        }
        lightning->step();
    }
    void began() override { lightning->start(); }
    void ended() override { lightning->stop(); }
    struct Drop {
        Ref<Rect> picture;
        Point start;
    };
    std::vector<Drop> drops;
    std::optional<Lightning> lightning;
};

// ---- Snow: its flakes fall over the screen, whatever the level does ----

class Snow : public Weather {
public:
    explicit Snow(LevelContext& context) : Weather(context, layerOf(context)) {
        constexpr int count = 200;
        constexpr double alpha = 0.8;
        for (int i = 0; i < count; ++i) {
            Ref<Rect> flake = lib::newPicture(lib::image("/scene/game/snowflake.png"), 56, 56);
            const double size = randomBetween(4, 20);
            flake->setSize(size, size);
            flake->setAlpha(alpha);
            group->insert(flake);
            flakes.push_back({flake, randomBetween(50, 100) * 0.04});
            move(*flake, {field.xMin + field.width() * randomBetween(1, 100) / 100,
                          field.yMin + field.height() * randomBetween(1, 100) / 100});
        }
    }

private:
    static Group* layerOf(LevelContext& context) {
        levels::LoaderManager* loader = context.host().levelLoader();
        return loader && loader->frontCover ? loader->frontCover.get() : platform::stage();
    }
    void move(Rect& flake, Point onScreen) const { flake.setPosition(group->contentToLocal(onScreen)); }

    void step() override {
        const double acrossField = field.width() - 4, downField = field.height() - 4;
        for (const auto& [flake, speed] : flakes) {
            Point at = flake->localToContent({}) + Point{0, speed};
            move(*flake, at);
            const platform::Bounds& seen = flake->contentBounds();
            if (seen.xMin > field.xMax) at.x -= acrossField;
            else if (seen.xMax < field.xMin) at.x += acrossField;
            if (seen.yMin > field.yMax) at.y -= downField;
            else if (seen.yMax < field.yMin) at.y += downField;
            move(*flake, at);
        }
    }

    struct Flake {
        Ref<Rect> picture;
        double speed;  // a frame
    };
    std::vector<Flake> flakes;
    const platform::Bounds field{screen::L - 100, screen::T - 100, screen::R + 100, screen::B + 100, false};
};

// ---- The action ----

template <class T>
Ref<Weather> make(LevelContext& context) {
    return platform::make<T>(context);
}
const std::map<std::string, Ref<Weather> (*)(LevelContext&)> kinds = {{"rain", make<Rain>}, {"snow", make<Snow>}};

class ChangeWeather : public Action {
    void run(LevelContext& context) override {
        const std::string name = text("name");
        if (!name.empty() && !context.weather.find(name)) {
            auto kind = kinds.find(name);
            if (kind == kinds.end()) throw ScriptError("weather name " + name + " not exist!");
            context.keep(context.weather, kind->second(context), name);
        }
        if (name.empty() || !std::exchange(isInitialized, true)) pauseAll(context);
        auto* weather = context.weather.find<Weather>(name);
        if (!weather) return;
        if (flag("play")) weather->resume();
        else weather->pause();
    }
    static void pauseAll(LevelContext& context) {
        for (const auto& [name, make] : kinds)
            if (auto* weather = context.weather.find<Weather>(name)) weather->pause();
    }
    bool isInitialized = false;
};

}  // namespace

ActionTable weatherActions() {
    return {{"weather", {text("name", "", -10000, 10000), flag("play", false)}, makes<ChangeWeather>}};
}

}  // namespace scripts
