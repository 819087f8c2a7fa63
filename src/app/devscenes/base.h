#pragma once

#include <functional>
#include <sstream>
#include <string>

#include "lib/system/timer_manager.h"
#include "lib/system/transition_manager.h"
#include "platform/display/display.h"
#include "platform/files/json.h"

namespace app {

// A screen for the people who make the game: TestBase::open<TestTracer>(). It lies above whatever is shown, also above
// the next screen, and lives until its layer is removed.
class TestBase : public platform::Object {
public:
    template <class Scene>
    static platform::Ref<Scene> open() {
        auto scene = platform::make<Scene>();
        static_cast<TestBase&>(*scene).begin();
        return scene;
    }
    virtual void clearSelf();  // timers and transitions end, and all that it shows goes

    const std::string title;  // the name of its class
    const platform::Ref<platform::Group> layer;  // everything that it shows
    lib::TimerManager timerMgr;
    lib::TransitionManager transMgr;

    static std::string res(const std::string& name) { return "assets/test/" + name; }
    template <class... Values>  // a line for whoever runs the game in debug mode
    void log(const Values&... values) const {
        std::ostringstream line;
        const char* comma = "";
        ((line << std::boolalpha << comma << values, comma = ", "), ...);
        write("[" + title + "]" + line.str());
    }

    // A file from which the game reads what a scene has worked out, as plain JSON in the documents folder. Who makes the
    // game's resources lets that be their folder (tools/picture_tables).
    static bool writeTable(const std::string& path, const platform::Json& table);

protected:
    explicit TestBase(std::string title);
    virtual void init() = 0;

    // What most of them have: a grey ground that lets no touch through, and a button in an upper corner.
    void addBackground();
    void addBackButton(std::function<void()> act) { addCornerButton("back", false, std::move(act)); }
    void addCornerButton(const std::string& name, bool isRight, std::function<void()> act);

private:
    void begin();
    static void write(const std::string& line);
};

}  // namespace app
