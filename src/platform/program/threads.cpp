#include "platform/program/threads.h"

#include <openssl/crypto.h>

#include <atomic>
#include <condition_variable>
#include <deque>
#include <exception>
#include <mutex>
#include <thread>

#include "platform/program/errors.h"

namespace platform {

namespace {

struct Callbacks {
    std::mutex mutex;
    std::vector<std::function<void()>> waiting;
};

// Never destroyed: a thread that ends with the program may still hand something over.
Callbacks& callbacks() {
    static auto* instance = new Callbacks;
    return *instance;
}

std::atomic<int> outsideWork = 0;

class Worker {
public:
    Worker() : thread([this] { work(); }) {}
    // What was begun is finished (an archive half written helps nobody); what waits is dropped.
    ~Worker() {
        {
            std::lock_guard lock(mutex);
            isEnding = true;
        }
        wake.notify_one();
        thread.join();
    }
    void add(std::function<void()> job) {
        {
            std::lock_guard lock(mutex);
            jobs.push_back(std::move(job));
        }
        wake.notify_one();
    }

private:
    void work() {
        while (true) {
            std::unique_lock lock(mutex);
            wake.wait(lock, [this] { return isEnding || !jobs.empty(); });
            if (isEnding) return;
            const auto job = std::move(jobs.front());
            jobs.pop_front();
            lock.unlock();
            run(job);
            --outsideWork;
        }
    }
    static void run(const std::function<void()>& job) {
        try {
            job();
        } catch (const std::exception& error) {
            const std::string message = error.what();
            runOnMainThread([message] { reportError(message); });
        }
    }

    std::mutex mutex;
    std::condition_variable wake;
    std::deque<std::function<void()>> jobs;
    bool isEnding = false;
    std::thread thread;  // last: it uses all of the above
};

}  // namespace

void runOnMainThread(std::function<void()> callback) {
    std::lock_guard lock(callbacks().mutex);
    callbacks().waiting.push_back(std::move(callback));
}

void deliverToMainThread() {
    std::vector<std::function<void()>> due;
    {
        std::lock_guard lock(callbacks().mutex);
        due.swap(callbacks().waiting);
    }
    for (const auto& callback : due) guarded(callback);
}

bool hasOutsideWork() {
    std::lock_guard lock(callbacks().mutex);
    return outsideWork > 0 || !callbacks().waiting.empty();
}

void countOutsideWork(int change) { outsideWork += change; }

void runInBackground(std::function<void()> job) {
    // At the program's end, what was ready first goes last: a job may still be encrypting then.
    [[maybe_unused]] static const int crypto = OPENSSL_init_crypto(0, nullptr);
    static Worker worker;
    ++outsideWork;
    worker.add(std::move(job));
}

}  // namespace platform
