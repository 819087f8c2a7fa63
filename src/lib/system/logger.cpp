#include "lib/system/logger.h"

#include "lib/graphics/mod_color.h"
#include "lib/screen.h"
#include "platform/events.h"
#include "platform/log.h"
#include "platform/loop.h"
#include "platform/shapes.h"
#include "platform/system_info.h"
#include "platform/timer.h"

namespace lib {
using platform::Group;
using platform::Text;

void Logger::write(const char* level, const std::string& message) const {
    std::string line = std::string("[") + level + "]";
    if (!name.empty()) line += "[" + name + "]";
    platform::log(line + message);
}

std::string Logger::getMemoryUsage() { return "system:" + std::to_string(platform::usedMemory() / 1024) + "KB"; }

int Logger::getDisplayObjectsNum(const Group* group) {
    int count = 0;
    for (int i = 0; i < group->numChildren(); ++i) {
        auto* inner = dynamic_cast<const Group*>(group->child(i));
        count += inner ? getDisplayObjectsNum(inner) : 1;
    }
    return count;
}

namespace {

// The debug build's line on top of everything.
class MemoryLine {
public:
    MemoryLine() : text(platform::stage()->add<Text>("", platform::TextOptions{.size = ppi(30)})) {
        text->setPosition(screen::CX - ppi(50), screen::T + ppi(15));
        text->setAlpha(0.8);
        text->setFillColor(HC("#ff0000aa"));
        platform::programEvents().listen<platform::FrameEvent>(this, [this] { countFrame(); });
    }
    ~MemoryLine() { platform::programEvents().unlisten<platform::FrameEvent>(this); }

private:
    void countFrame() {
        ++frames;
        if (platform::now() - lastSample < 1000) return;
        text->setText(Logger::getMemoryUsage() + " objects:" +
                      std::to_string(Logger::getDisplayObjectsNum(platform::stage())) + " FPS: " + std::to_string(frames));
        text->toFront();
        lastSample = platform::now();
        frames = 0;
    }
    platform::Ref<Text> text;
    int frames = 0;
    double lastSample = platform::now();
};

}  // namespace

void Logger::showMemoryUsageOnScreenTop() { static MemoryLine line; }

Logger& Log() {
    static Logger logger;
    return logger;
}

void logOnScreen(const std::string& message) {
    static platform::Ref<Text> line;
    static platform::TimerRef hiding;
    if (!line || line->isRemoved()) {
        line = platform::stage()->add<Text>("", platform::TextOptions{.size = 50});
        line->setPosition(screen::CX, screen::T + 90);
        line->setFillColor({1, 0, 1, 1});
    }
    line->setText(message);
    line->setVisible(true);
    line->toFront();
    if (hiding) hiding->cancel();
    hiding = platform::startTimer(4000, [] { line->setVisible(false); });
}

}  // namespace lib
