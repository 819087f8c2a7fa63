#include "app/model/loader/godot/godot_bezier_track.h"
#include "app/setting/sound_list.h"
#include "lib/io/file_util.h"
#include "lib/screen.h"
#include "lib/system/app_config.h"
#include "lib/system/logger.h"
#include "platform/display/shapes.h"
#include "scripts/actions/tables.h"
#include "scripts/helper.h"
#include "scripts/script_text.h"

// Flip-books, paths, clouds and darkness; sounds and music.
namespace scripts {

using platform::DisplayObject;
using platform::Field;
using platform::Ref;
using platform::Weak;
namespace audio = platform::audio;

namespace {

// ---- Flip-books: an action starts its own once ----

class AnimateNode : public Action {
    void run(LevelContext& context) override {
        if (std::exchange(isInitialized, true)) return;
        std::vector<Ref<LevelObject>> frames = findLevelObjects(context, text("list"), target->loaderID.get());
        if (frames.empty() || frames.front() != target) frames.insert(frames.begin(), target);
        context.setInterval(std::max(number("dt"), 1.0), [frames, next = std::make_shared<std::size_t>(0)] {
            const std::size_t shown = (*next)++ % frames.size();
            for (std::size_t i = 0; i < frames.size(); ++i) frames[i]->view->setVisible(i == shown);
        });
    }
    bool isInitialized = false;
};

class AnimateTrack : public Action {
    using Segment = app::GodotBezierTrack::Segment;

    void run(LevelContext& context) override {
        if (std::exchange(isInitialized, true)) return;
        auto* object = dynamic_cast<app::GodotBezierTrack*>(target->view.get());
        if (!object || !object->track || object->track->numChildren() == 0) return;
        std::vector<std::string> files = readNames(text("list"));
        auto* first = dynamic_cast<Segment*>(object->track->child(0));
        const std::string present = first ? lib::file_util::pathinfo(first->material.filename).filename : "";
        if (files.empty() || files.front() != present) files.insert(files.begin(), present);
        auto turn = [track = object->track, files, next = std::make_shared<std::size_t>(0)] {
            for (int i = 0; i < track->numChildren(); ++i) {
                auto* segment = dynamic_cast<Segment*>(track->child(i));
                if (!segment) continue;
                const platform::Color color = segment->fill().color;
                auto material = segment->material;
                material.filename =
                    lib::file_util::pathinfo(material.filename).dirname + files[(*next)++ % files.size()];
                segment->changeMaterial(material);
                segment->setFillColor(color);
            }
        };
        context.setInterval(std::max(number("dt"), 1.0), turn);
    }
    bool isInitialized = false;
};

void followPath(LevelContext&, Action& action) {
    if (action.flag("play")) action.target->startPathMovement();
    else action.target->stopPathMovement();
}

// ---- Fades. One that runs is not disturbed: a request for what is there already does nothing ----

void fade(LevelContext& context, DisplayObject* object, bool hides, double ms) {
    if (!object || object->isVisible() != hides) return;
    if (!hides) object->setVisible(true);
    auto hide = [hides, object = Weak<DisplayObject>(object)] {
        if (hides && object) object->setVisible(false);
    };
    context.transMgr.add(object, {{Field::alpha, hides ? 0.0 : 1.0}}, {.time = ms, .onComplete = hide});
}

void fadeClouds(LevelContext& context, Action& action) {
    fade(context, context.host().cloudLayer(), action.flag("hide"), 150);
}

// The cover over the level: there is one at most, and it goes with the level that made it.
Weak<platform::Rect> cover;

void fadeLight(LevelContext& context, Action& action) {
    platform::Group* view = context.host().ui().view;
    if (!view) return;
    if (!cover || cover->isRemoved()) {
        namespace screen = lib::screen;
        auto made = view->add<platform::Rect>(screen::CX, screen::CY, screen::RW, screen::RH);
        made->setFillColor({0, 0, 0, 1});
        made->setVisible(false);
        made->setAlpha(0);
        cover = made;
        auto end = platform::make<Watch>();
        end->end = [made] { made->removeSelf(); };
        context.keep(context.physicsJoints, end);
    }
    fade(context, cover.get(), action.flag("hide"), 500);
}

// ---- Sounds ----

constexpr int musicChannel = 2;

lib::SoundOptions optionsOf(const Action& action, int channel) {
    const lib::SoundEntry* entry = app::soundLoader().getInfo(action.text("name"));
    lib::SoundOptions options;
    options.channel = channel;
    options.volume = (entry ? entry->volume : 1) * action.number("volume");
    options.loops = static_cast<int>(action.number("loops"));
    options.fadeIn = action.number("fadein");
    return options;
}

void stopSound(const Action& action) {
    const std::string name = action.text("name");
    if (action.number("fadeout") <= 0) return app::soundLoader().stop(name);
    for (int channel : app::soundLoader().findTargetChannel(name)) audio::fadeOut(channel, action.number("fadeout"));
}

void playSound(LevelContext&, Action& action) {
    const std::string stops = action.value("stop").toText();
    lib::Log().debug("Audio!Audio!Audio! " + action.text("name") + " " + stops + " " + stops);
    if (action.flag("stop")) return stopSound(action);
    const bool isMusic = action.number("channel") == musicChannel;
    if (isMusic && !lib::appConfig().musicState) return;
    app::soundLoader().play(action.text("name"), optionsOf(action, isMusic ? musicChannel : 0));
}

void playMusic(LevelContext& context, Action& action) {
    if (action.flag("stop")) return stopSound(action);
    if (!lib::appConfig().musicState) return;
    const std::string name = action.text("name");
    const lib::SoundOptions options = optionsOf(action, static_cast<int>(action.number("channel")));
    const auto playing = app::soundLoader().findChannelHandle(musicChannel);
    if (playing.empty()) {
        app::soundLoader().play(name, options);
        return;
    }
    if (std::ranges::any_of(playing, [&](const auto& each) { return each->id() == name; })) return;
    audio::fadeOut(musicChannel, action.number("fadeout"));
    context.setTimeout(action.number("fadeout") + 100, [=] { app::soundLoader().playIfNotPlaying(name, options); });
}

}  // namespace

ActionTable lookActions() {
    const Property volume = number("volume", 1, 0, 2), stop = flag("stop", false), hide = flag("hide", false);
    return {
        {"animate_node",
         {number("dt", 100, -100000, 100000), text("list", none, -100000, 100000)},
         makes<AnimateNode>},
        {"animate_track",
         {number("dt", 100, -100000, 100000), text("list", none, -100000, 100000)},
         makes<AnimateTrack>},
        {"path", {text("name", "", 0, 10000), flag("play", true)}, does(followPath)},
        {"cloud", {hide}, does(fadeClouds)},
        {"dark", {hide}, does(fadeLight)},
        {"audio",
         {required(sound("name")), volume, number("loops", 0, -10000, 10000), number("fadein", 0, 0, 100000),
          number("fadeout", 0, 0, 100000), number("channel", -1, 2, 30), stop},
         does(playSound)},
        {"audio_bg",
         {required(sound("name")), volume, number("loops", -1, -10000, 10000), number("fadein", 1000, 0, 100000),
          number("fadeout", 500, 0, 100000), number("channel", 2, 2, 30), stop},
         does(playMusic)},
    };
}

}  // namespace scripts
