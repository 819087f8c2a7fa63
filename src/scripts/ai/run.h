#pragma once

#include <coroutine>
#include <exception>
#include <utility>

namespace scripts::behaviour {

// How a node of a behaviour tree stands. One that answers nothing has neither succeeded nor failed.
enum class Status { nothing, success, failure, running };

// Work that may take several ticks: a function that answers a Run may say `co_await nextTick;` and goes on there.
class [[nodiscard]] Run {
public:
    struct promise_type {
        Status result = Status::nothing;
        std::exception_ptr error;
        Run get_return_object() { return Run(std::coroutine_handle<promise_type>::from_promise(*this)); }
        std::suspend_always initial_suspend() { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_value(Status status) { result = status; }
        void unhandled_exception() { error = std::current_exception(); }
    };

    Run() = default;
    Run(Run&& other) noexcept : handle(std::exchange(other.handle, nullptr)) {}
    Run& operator=(Run&& other) noexcept {
        std::swap(handle, other.handle);
        return *this;
    }
    ~Run() {
        if (handle) handle.destroy();
    }

    bool hasEnded() const { return !handle || handle.done(); }
    // Goes on until it ends or wants the next tick. What it throws comes out here, and ends it.
    Status resume() {
        handle.resume();
        if (!handle.done()) return Status::running;
        if (handle.promise().error) std::rethrow_exception(handle.promise().error);
        return handle.promise().result;
    }

private:
    explicit Run(std::coroutine_handle<promise_type> handle) : handle(handle) {}
    std::coroutine_handle<promise_type> handle;
};

inline constexpr std::suspend_always nextTick;

}  // namespace scripts::behaviour
