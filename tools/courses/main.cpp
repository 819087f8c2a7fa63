// Pictures of the ready-made machines.
//
//   courses RESOURCES                          draws the thumbnail of each into its folder
//   courses RESOURCES FOLDER NAME [SECONDS]    runs one, and draws it as it goes: does it do what it should?
//                                              With BODIES=1 in the environment its fixtures are laid over it, with
//                                              SPEED=0.2 it runs as the slider says there (0.5 is normal).

#include <cstdio>
#include <cstdlib>

#include "app/assets/course_info.h"
#include "app/ui/scene_build/bench/preview_work_bench.h"
#include "app/ui/scene_build/machine/machine_manager.h"
#include "app/ui/scene_build/pages/play_mode_buttons.h"
#include "app/ui/scene_build/records/creation.h"
#include "app/ui/scene_build/records/editor_settings.h"
#include "app/ui/scene_build/records/elements_list.h"
#include "app/ui/scene_build/scripts/base.h"
#include "lib/graphics/shader.h"
#include "lib/physics/init_setting.h"
#include "lib/screen.h"
#include "platform/drawing/texture.h"
#include "platform/program/loop.h"

using namespace platform;

namespace {

bool start(const char* resources, const char* documents) {
    Settings settings;
    settings.isHeadless = true;
    settings.resourceFolder = resources;
    settings.documentsFolder = documents;
    // Nothing below runs if the loop does not start, and main then leaves with 1 without calling
    // its end().
    if (!loop().start(settings)) return false;
    lib::screen::measure();
    lib::defineEffects();
    lib::initSetting();
    return true;
}

// Goes through the four groups and gives 1 if at least one picture could not be made, otherwise 0.
// A failure is printed and counted, and the rest are still drawn.
int drawThumbs() {
    using namespace app::course_info;
    int missing = 0;
    for (int number : {courses, homeMachines, skins, launchers})
        for (const Course& course : group(number)) {
            if (course.name == "free") continue;  // begins a new creation
            app::PreviewWorkBench bench(stage());
            // The thumbnail is captured only if the preview was created, and either failure leads
            // to the message below. The data is read from the resource folder, the picture written
            // to the documents folder.
            if (bench.createPreview(course.dataPath(), Folder::resource) &&
                bench.captureThumb(course.imgPath(), Folder::documents))
                continue;
            std::fprintf(stderr, "courses: no picture of %s\n", course.name.c_str());
            ++missing;
        }
    return missing > 0;
}

// The machine as the player runs it, with the boards that count marbles.
class RunBench : public app::BaseBench {
public:
    RunBench() {
        world = std::make_unique<app::WorldView>(stage());
        initWorld(std::make_unique<app::MachineManager>(*this));
    }
    // This body runs before the members of the base are destroyed, so the manager can still be
    // used here.
    ~RunBench() override { machineMgr->clearSelf(); }
};

// Plays the named machine for the given seconds of ticks and saves pictures on the way. The result
// is an exit code: 0 if the mission was completed in time, 1 if it was not or the course could not
// be loaded.
int film(const std::string& name, double seconds) {
    auto course = app::Creation::load("assets/course/" + name + "/data.json", Folder::resource);
    if (!course) return std::fprintf(stderr, "courses: no course %s\n", name.c_str()), 1;
    for (app::PartRecord& record : course->parts) app::catalogue().replaceParams(record);

    auto ground = stage()->add<Rect>(lib::screen::CX, lib::screen::CY, lib::screen::RW, lib::screen::RH);
    ground->setFillColor(Color::fromHex(app::config::bkgColor));
    RunBench bench;
    bench.machineMgr->edit(course->parts);
    for (app::parts::Base* part : bench.machineMgr->list())
        if (part->traits().isBoundary) part->setVisible(false);
    bench.world->resetWorkGroup(course->view);
    bench.machineMgr->updateObjectsView();

    double complete = 0;
    // Zero means not complete yet, so only the first event sets the time and later ones change
    // nothing.
    bench.machineMgr->listen<app::MissionCompleteEvent>(&complete, [&] { if (complete == 0) complete = now(); });
    // Without SPEED the time scale and the number of steps stay as they are. Text that is no
    // number reads as 0.
    if (const char* speed = std::getenv("SPEED")) {
        const app::RunSpeed wanted = app::runSpeed(std::atof(speed));
        physics().timeScale = wanted.timeScale;
        physics().numSteps = wanted.numSteps;
    }
    double began = now();
    bench.machineMgr->start();
    if (std::getenv("BODIES")) physics().drawShapes(true, bench.playerGroup());
    constexpr int pictures = 12, ticksASecond = 60;
    for (int tick = 0; tick < seconds * ticksASecond; ++tick) {
        // With 12 seconds there are 720 ticks, so a picture falls on every 60th, from 00 at tick 0
        // to 11 at tick 660. The division rounds down: 1.5 seconds give 90 ticks and an interval
        // of 7, hence 13 pictures.
        int every = static_cast<int>(seconds * ticksASecond / pictures);
        if (tick % every == 0) {
            char file[64];
            std::snprintf(file, sizeof file, "%s-%02d.png", name.c_str(), tick / every);
            savePng(stage(), file, Folder::documents, {{lib::screen::L, lib::screen::T, lib::screen::R, lib::screen::B}, 1280, 960});
        }
        loop().tick();
    }
    bench.machineMgr->stop(true);
    // The clock counts in ms, so the difference is divided by 1000.
    if (complete > 0) std::printf("%s: complete after %.1f s\n", name.c_str(), (complete - began) / 1000);
    else std::printf("%s: not complete within %.0f s\n", name.c_str(), seconds);
    return complete == 0;
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 2 && count < 4) return std::fputs("courses RESOURCES [FOLDER NAME [SECONDS]]\n", stderr), 2;
    // With RESOURCES alone that folder serves as the documents folder too, which is how the
    // thumbnails land beside the data of their courses.
    if (!start(arguments[1], arguments[count > 2 ? 2 : 1])) return 1;
    int result = count == 2 ? drawThumbs() : film(arguments[3], count > 4 ? std::atof(arguments[4]) : 12);
    loop().end();
    return result;
}
