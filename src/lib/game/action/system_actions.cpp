/*
 * Supplies actions that differ in when they end and how they answer a newer request. One leaves
 * its end to the given function, one waits for a timer, and one ends as soon as its function
 * returns. The factories at the bottom hide the classes and only hand over the options.
 */
#include "lib/game/action/system_actions.h"

#include "platform/program/timer.h"

namespace lib {
namespace {

class Async : public Action {
public:
    explicit Async(std::function<void(std::shared_ptr<Action>)> mainFunc) : mainFunc(std::move(mainFunc)) {}
    void start() override { mainFunc(shared_from_this()); }
    // Overrides the default, which would end the action; the request waits until the function's
    // work calls over().
    void onInterrupt(const std::string&) override {}

private:
    std::function<void(std::shared_ptr<Action>)> mainFunc;
};

class Delay : public Action {
public:
    explicit Delay(DelayAction options) : options(std::move(options)) {}
    void start() override {
        if (options.onBefore) options.onBefore();
        // The timer holds only a bare pointer, so onDestroy has to cancel it whenever the action
        // ends early.
        timer = platform::startTimer(options.time, [this] {
            std::shared_ptr<Action> kept = shared_from_this();  // onAfter may end the manager
            if (options.onAfter) options.onAfter();
            // Does nothing if onAfter has already ended this action, for example by clearing the
            // queue.
            over();
        });
    }
    void onInterrupt(const std::string& argument) override {
        if (argument == "stop_sys_delay") over();
    }
    void onDestroy() override {
        if (timer) timer->cancel();
    }

private:
    DelayAction options;
    platform::TimerRef timer;
};

class Quick : public Action {
public:
    Quick(QuickAction options, bool givesWay) : options(std::move(options)), givesWay(givesWay) {}
    void start() override {
        // If mainFunc itself requests another action and this one gives way, interruptFunc and
        // destroyFunc run before mainFunc returns, and the over() below has no effect.
        call(options.mainFunc);
        over();
    }
    void onInterrupt(const std::string&) override {
        if (!givesWay) return;
        call(options.interruptFunc);
        over();
    }
    void onDestroy() override { call(options.destroyFunc); }

private:
    void call(const std::function<void(Action&)>& function) {
        if (function) function(*this);
    }
    QuickAction options;
    bool givesWay;
};

}  // namespace

std::unique_ptr<Action> asyncAction(std::function<void(std::shared_ptr<Action>)> mainFunc) {
    return std::make_unique<Async>(std::move(mainFunc));
}
std::unique_ptr<Action> delayAction(DelayAction options) { return std::make_unique<Delay>(std::move(options)); }
std::unique_ptr<Action> interruptableAction(QuickAction options) {
    return std::make_unique<Quick>(std::move(options), true);
}
std::unique_ptr<Action> uninterruptableAction(QuickAction options) {
    return std::make_unique<Quick>(std::move(options), false);
}

}  // namespace lib
