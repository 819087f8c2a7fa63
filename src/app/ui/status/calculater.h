#pragma once

#include <functional>
#include <string>

#include "lib/system/timer_manager.h"
#include "lib/ui/popup.h"

namespace app {

class SoundManager;

// The gate for grown-ups in front of everything that leads out of the game: it asks for the product of two small
// numbers. It belongs to no screen, so a change of screens leaves it as it is.
class Calculater : public lib::Popup {
public:
    struct Callbacks {
        std::function<void()> onPass;    // the right answer was typed; the gate is gone already
        std::function<void()> onDone;    // after onPass, and before onCancel
        std::function<void()> onCancel;  // it was closed
    };
    explicit Calculater(Callbacks callbacks);

    void reset();  // forgets what was typed; the question stays

    const std::string& expected() const { return ask; }

protected:
    ~Calculater() override;
    void onRemove() override;

private:
    void addQuestion();
    void addKeys();
    void addClose();
    platform::Ref<platform::Text> addText(platform::Group* parent, const std::string& text, double x, double y);
    void type(int digit);
    void pass();
    void close();

    lib::TimerManager timerMgr;
    std::unique_ptr<SoundManager> sndMgr;
    Callbacks callbacks;
    platform::Ref<platform::Group> answerGroup;
    platform::Point answerPlace, size;
    std::string ask, answer;
    int count = 0;  // keys since the last reset
};

// Made and shown above everything else. It is simply there, unless it is opened from some place.
platform::Ref<Calculater> createACalculater(std::function<void()> onPass, std::function<void()> onDone = {},
                                            std::function<void()> onCancel = {});

}  // namespace app
