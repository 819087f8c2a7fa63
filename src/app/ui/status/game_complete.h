#pragma once

#include "app/ui/status/mission_complete.h"

namespace app {

// The same at the end of a course that others follow: the player goes on, begins again or leaves.
class GameComplete : public MissionComplete {
public:
    struct Options {
        bool hasNextCourse = false;
        std::function<void()> onNext, onRestart, onBack;  // the popup stays open
        platform::Group* marblesGroup = nullptr;
        std::function<void()> onClose;
    };
    GameComplete(MyScene& scene, Options options);

private:
    platform::DisplayObject* showButton(const std::string& button, std::function<void()> onRelease);
};

}  // namespace app
