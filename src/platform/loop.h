#pragma once

#include <functional>
#include <string>

#include "platform/geometry.h"

namespace platform {

// How the program meets its screen. The content area is letterboxed into the window; what the window has beyond it is
// drawn too.
struct Screen {
    double contentWidth = 2048;
    double contentHeight = 1536;
    double actualWidth = 2048;   // the visible area in content units
    double actualHeight = 1536;
    double originX = 0;          // its upper left corner, 0 or negative
    double originY = 0;
    int pixelWidth = 1024;       // of the window
    int pixelHeight = 768;
    double pixelsPerUnit = 0.5;
};
const Screen& screen();

struct Settings {
    std::string title = "Pomi Rollway";
    int windowWidth = 1366;
    int windowHeight = 1024;
    bool isHeadless = false;       // draws off screen; ticks come only from tick()
    std::string resourceFolder;    // "" = beside the program, or where it was installed
    std::string documentsFolder;   // "" = the user's data folder
    std::string temporaryFolder;
};

// One thread runs everything. A tick is 1/60 s of game time: input, timers, transitions, physics, poses written back,
// frame event. The screen is drawn afterwards.
class Loop {
public:
    // False and one clear sentence on the error output when there is no screen to draw on.
    bool start(const Settings& settings);
    void run();   // until quit()
    void quit();
    bool isRunning() const { return running; }

    void tick();  // one tick, without drawing
    void draw();
    void end();   // releases everything that start() made

    bool isHeadless() const { return headless; }

private:
    bool running = false, headless = false, wantsToQuit = false;
};
Loop& loop();

constexpr double tickMs = 1000.0 / 60.0;
double now();   // ms since start, as the frame event tells it
long ticks();   // ticks since start

}  // namespace platform
