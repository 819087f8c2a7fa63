#include "lib/system/logger.h"

#include <chrono>
#include <cstdio>

#include "lib/graphics/mod_color.h"
#include "lib/io/file_util.h"
#include "lib/screen.h"
#include "lib/system/app_config.h"
#include "platform/display/shapes.h"
#include "platform/drawing/texture.h"
#include "platform/files/json.h"
#include "platform/program/events.h"
#include "platform/program/log.h"
#include "platform/program/loop.h"
#include "platform/program/system_info.h"
#include "platform/program/timer.h"

namespace lib {
using platform::Group;
using platform::Text;

void Logger::write(const char* level, const std::string& message, const Where& where) const {
    std::string line = std::string("[") + level + "]";
    if (!name.empty()) line += "[" + name + "]";
    if (showPath) line += "[" + file_util::pathinfo(where.file_name()).filename + "]";
    platform::log(line + message);
}

bool Logger::isDebugging() const { return debugMode && Log().debugMode; }

void Logger::dump(const std::string& title, const platform::Json& value, Where where) const {
    if (isDebugging()) write("DUMP", title + value.dump(4, ' ', false, platform::Json::error_handler_t::replace), where);
}

std::string Logger::getMemoryUsage() {
    char text[64];
    std::snprintf(text, sizeof text, "system:%.0fKB texture:%.3fMB", platform::usedMemory() / 1024.0,
                  platform::textureMemory() / 1048576.0);
    return text;
}

int Logger::getDisplayObjectsNum(const Group* group) {
    int count = 0;
    for (int i = 0; i < group->numChildren(); ++i) {
        auto* inner = dynamic_cast<const Group*>(group->child(i));
        count += inner ? getDisplayObjectsNum(inner) : 1;
    }
    return count;
}

namespace {

// The debug build's line on top of everything. Counting the objects takes a walk through all of them: once a second.
class MemoryLine {
public:
    MemoryLine() {
        auto line = platform::stage()->add<Text>("", platform::TextOptions{.size = ppi(30)});
        line->setPosition(screen::CX - ppi(50), screen::T + ppi(15));
        line->setAlpha(0.8);
        line->setFillColor(HC("#ff0000aa"));
        memoryUsageText = line;
        line->setText(all("0", 0, 60));  // until there is something to tell
        platform::programEvents().listen<platform::FrameEvent>(this, [this] { countFrame(); });
    }
    ~MemoryLine() { platform::programEvents().unlisten<platform::FrameEvent>(this); }

private:
    using Clock = std::chrono::steady_clock;  // the game's own clock knows of no lost frames

    static std::string all(const std::string& memory, int objects, int framesASecond) {
        return memory + " objects:" + std::to_string(objects) + " FPS: " + std::to_string(framesASecond);
    }
    void countFrame() {
        ++frames;
        if (!memoryUsageText) return;
        memoryUsageText->toFront();
        if (Clock::now() - lastSample < std::chrono::seconds(1)) return;
        int objects = Logger::getDisplayObjectsNum(platform::stage());
        memoryUsageText->setText(all(Logger::getMemoryUsage(), objects, frames));
        lastSample = Clock::now();
        frames = 0;
    }
    platform::Weak<Text> memoryUsageText;
    int frames = 0;
    Clock::time_point lastSample = Clock::now();
};

}  // namespace

void Logger::showMemoryUsageOnScreenTop() { static MemoryLine line; }

Logger& Log() {
    static Logger logger;
    return logger;
}

namespace {

// Shows the text above everything, in the line that was made for the one before.
platform::Ref<Text> showLine(platform::Weak<Text>& known, const std::string& message, double size) {
    platform::Ref<Text> line = known.get();
    if (!line || line->isRemoved()) {
        line = platform::stage()->add<Text>("", platform::TextOptions{.size = size});
        known = line;
    }
    line->setText(message);
    line->setVisible(true);
    line->toFront();
    return line;
}

}  // namespace

void Logger::debugOnScreen(const std::string& message) const {
    static platform::Weak<Text> known;
    if (!debugMode) return;
    platform::Ref<Text> line = showLine(known, message, 64);
    line->setAnchor(0, 0.5);  // its beginning is what must be read
    line->setPosition(0, screen::RH - 100);
    line->setAlpha(0.5);
    line->setFillColor(HC("#ff0000aa"));
}

void logOnScreen(const std::string& message, bool isInEveryBuild) {
    if (!isInEveryBuild && !Log().getDebugMode() && !appConfig().testMode) return;
    static platform::Weak<Text> known;
    static platform::TimerRef hiding;
    platform::Ref<Text> line = showLine(known, message, 50);
    line->setPosition(screen::CX, screen::T + 90);
    line->setFillColor({1, 0, 1, 1});
    if (hiding) hiding->cancel();
    hiding = platform::startTimer(4000, [] {
        if (known) known->setVisible(false);
    });
}

}  // namespace lib
