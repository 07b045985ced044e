#include "engine/base/jobs.h"

#include <atomic>
#include <condition_variable>
#include <cstdint>
#include <deque>
#include <exception>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <utility>
#include <vector>

#include "engine/base/log.h"
#include "engine/core/frame.h"

namespace {

// Calls for the main thread, in the order in which they were asked for. A job's calls come where the job was asked for,
// however fast its thread is: or the same luck would not give the same game.
struct Queue {
    std::mutex mutex;
    std::multimap<std::uint64_t, std::function<void()>> calls;
};
Queue& MainQueue() {
    static auto* queue = new Queue;  // outlives the workers, who may still have something to say when the program ends
    return *queue;
}

thread_local std::uint64_t runningJob = 0;  // its place; 0 on the main thread

std::uint64_t NextPlace() {
    static std::atomic<std::uint64_t> last = 0;
    return runningJob ? runningJob : ++last;
}

class Workers {
public:
    explicit Workers(unsigned count) {
        for (unsigned i = 0; i < count; i++) threads.emplace_back([this] { Work(); });
    }
    ~Workers() {
        {
            const std::lock_guard lock(mutex);
            ending = true;
        }
        changed.notify_all();
        for (std::thread& thread : threads) thread.join();
    }

    void Add(std::function<void()> job) {
        {
            const std::lock_guard lock(mutex);
            jobs.emplace_back(NextPlace(), std::move(job));
        }
        changed.notify_all();
    }

    void WaitForAll() {
        std::unique_lock lock(mutex);
        changed.wait(lock, [&] { return jobs.empty() && busy == 0; });
    }

private:
    // What was asked for is done even at the end of the program: it may be a save.
    void Work() {
        std::unique_lock lock(mutex);
        for (;;) {
            changed.wait(lock, [&] { return ending || !jobs.empty(); });
            if (jobs.empty()) return;
            const auto [place, job] = std::move(jobs.front());
            jobs.pop_front();
            runningJob = place;
            busy++;
            lock.unlock();
            try {
                job();
            } catch (const std::exception& error) {
                LogError(std::string("a job failed: ") + error.what());
            }
            lock.lock();
            busy--;
            changed.notify_all();
        }
    }

    std::mutex mutex;
    std::condition_variable changed;
    std::deque<std::pair<std::uint64_t, std::function<void()>>> jobs;
    int busy = 0;
    bool ending = false;
    std::vector<std::thread> threads;
};

Workers& Pool() {
    static Workers workers(3);
    return workers;
}
Workers& Waiting() {
    static Workers workers(6);
    return workers;
}
Workers& InOrder() {
    static Workers worker(1);
    return worker;
}

void RunMainQueue() {
    std::multimap<std::uint64_t, std::function<void()>> calls;
    {
        const std::lock_guard lock(MainQueue().mutex);
        calls.swap(MainQueue().calls);
    }
    for (const auto& [place, call] : calls) {
        try {
            call();
        } catch (const std::exception& error) {
            LogError(std::string("a call to the main thread failed: ") + error.what());
        }
    }
}

[[maybe_unused]] const bool registered = Frame::At(Phase::Answers, RunMainQueue);
[[maybe_unused]] const bool resets = Frame::OnReset([] {
    Jobs::WaitForAll();
    const std::lock_guard lock(MainQueue().mutex);
    MainQueue().calls.clear();
});

}  // namespace

void Jobs::Run(std::function<void()> work, Action<> done) {
    Pool().Add([work = std::move(work), done = std::move(done)]() mutable {
        work();
        OnMainThread([done = std::move(done)] { done(); });
    });
}

void Jobs::RunWaiting(std::function<void()> work) { Waiting().Add(std::move(work)); }

void Jobs::OnMainThread(std::function<void()> call) {
    const std::lock_guard lock(MainQueue().mutex);
    MainQueue().calls.emplace(NextPlace(), std::move(call));
}

void Jobs::RunInOrder(std::function<void()> work) { InOrder().Add(std::move(work)); }
void Jobs::WaitForOrdered() { InOrder().WaitForAll(); }

void Jobs::WaitForAll() {
    Pool().WaitForAll();
    Waiting().WaitForAll();
    WaitForOrdered();
}
