#include "config/capture_screen.h"

#include <ctime>

#include "app/lib/scene_helper.h"
#include "app/setting/sound_list.h"
#include "lib/screen.h"
#include "platform/drawing/texture.h"
#include "platform/program/events.h"

namespace config {
namespace {

void save() {
    namespace screen = lib::screen;
    static int number = 0;
    char time[32];
    std::time_t now = std::time(nullptr);
    std::strftime(time, sizeof time, "%Y-%m-%d %H.%M.%S", std::localtime(&now));
    app::soundLoader().dynamicLoadSounds("gallery_camera");
    app::soundLoader().play("gallery_camera");
    std::string name = "Pomi Rollway " + std::string(time) + " " + std::to_string(++number) + ".png";
    platform::savePng(platform::stage(), name, platform::Folder::pictures,
                      {.area = {screen::L, screen::T, screen::R, screen::B}});
}

}  // namespace

void listenToCaptureKey() {
    static const char key = 0;
    platform::programEvents().listen<platform::KeyEvent>(&key, [](platform::KeyEvent& event) {
        if (event.keyName != "q" || !(event.isCtrlDown || event.isCommandDown)) return;
        app::MyScene* scene = app::currentScene();
        if (scene) scene->signals.emit("global.capture_screen_start");
        save();
        if (scene) scene->signals.emit("global.capture_screen_end");
    });
}

}  // namespace config
