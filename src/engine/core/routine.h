#pragma once

#include <coroutine>
#include <cstdint>
#include <exception>
#include <type_traits>
#include <utility>

#include "engine/core/ref.h"

class Component;

// A member function that can wait:
//
//     Routine Chest::Open(int tiles) {
//         lid->Play("Open");
//         co_await Seconds(0.5f);
//         for (int i = 0; i < tiles; i++) co_await ShowTile(i);   // another routine, to its end
//     }
//     StartRoutine(Open(3));
//
// The first step runs inside StartRoutine. The routine ends when its component's object is deactivated or
// destroyed. A wait whose condition holds already costs no frame; any other one ends in a later frame.
// Take arguments by value: a reference dangles after the first wait, and no warning says so.
class [[nodiscard]] Routine {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    struct promise_type {
        Handle caller;  // the routine that waits for this one
        std::exception_ptr error;

        Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        auto final_suspend() noexcept {
            struct Return {
                bool await_ready() noexcept { return false; }
                std::coroutine_handle<> await_suspend(Handle ended) noexcept { return Ended(ended); }
                void await_resume() noexcept {}
            };
            return Return{};
        }
        void return_void() {}
        void unhandled_exception() { error = std::current_exception(); }
    };

    Routine(Routine&& other) noexcept : handle(std::exchange(other.handle, {})) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(handle, other.handle);
        return *this;
    }
    ~Routine() {
        if (handle) handle.destroy();
    }

    // co_await another routine: it runs at once, and to its end.
    auto operator co_await() && {
        struct Nested {
            Handle handle;
            bool await_ready() { return false; }
            Handle await_suspend(Handle caller) { return Nest(caller, handle); }
            void await_resume() {
                if (handle.promise().error) std::rethrow_exception(handle.promise().error);
            }
        };
        return Nested{handle};
    }

private:
    friend class Routines;
    friend bool RoutineEnded(const Routine& routine);
    friend std::exception_ptr RoutineError(const Routine& routine);

    explicit Routine(Handle handle) : handle(handle) {}
    static std::coroutine_handle<> Ended(Handle ended) noexcept;
    static Handle Nest(Handle caller, Handle nested);

    Handle handle;
};

// A started routine. Stays valid after its end.
class RoutineHandle {
public:
    RoutineHandle() = default;

    bool IsRunning() const;
    void Stop();  // at once, or at its next wait if called from inside it; nothing if it has ended
    explicit operator bool() const { return number != 0; }  // was one ever started?
    bool operator==(const RoutineHandle&) const = default;

private:
    friend class Routines;
    std::uint32_t index = 0;
    std::uint64_t number = 0;
};

class Routines {
public:
    // Starts a routine that ends with its owner; without one it runs to its end.
    static RoutineHandle Start(const Component* owner, Routine routine);
    static void StopAll(const Component& owner);
};

// What a routine can wait for.
struct RoutineWait {
    // Asks each frame; none for waits that have a time.
    bool (*isOver)(RoutineWait& wait) = nullptr;
    enum class Until { Asked, NextFrame, GameTime, RealTime, EndOfFrame } until = Until::Asked;
    double time = 0;

    void Suspend(Routine::Handle routine);
};

namespace waits {

struct Timed : RoutineWait {
    bool await_ready() const { return false; }
    void await_suspend(Routine::Handle routine) { Suspend(routine); }
    void await_resume() const {}
};

template <class Condition>
struct Asked : RoutineWait {
    // g++ 12 destroys what a lambda holds by value twice where it stands in a co_await.
    static_assert(std::is_trivially_destructible_v<Condition>, "keep it in the routine, and capture a reference to it");

    Condition condition;

    explicit Asked(Condition condition) : condition(std::move(condition)) {
        isOver = [](RoutineWait& wait) { return static_cast<bool>(static_cast<Asked&>(wait).condition()); };
    }
    bool await_ready() { return static_cast<bool>(condition()); }
    void await_suspend(Routine::Handle routine) { Suspend(routine); }
    void await_resume() const {}
};

}  // namespace waits

inline waits::Timed NextFrame() { return {{nullptr, RoutineWait::Until::NextFrame, 0}}; }
// After everything of this frame has been laid out and drawn.
inline waits::Timed EndOfFrame() { return {{nullptr, RoutineWait::Until::EndOfFrame, 0}}; }
inline waits::Timed Seconds(double gameSeconds) { return {{nullptr, RoutineWait::Until::GameTime, gameSeconds}}; }
inline waits::Timed RealSeconds(double seconds) { return {{nullptr, RoutineWait::Until::RealTime, seconds}}; }
template <class Condition>
waits::Asked<Condition> Until(Condition condition) { return waits::Asked<Condition>(std::move(condition)); }
inline auto Finished(RoutineHandle routine) {
    return Until([routine] { return !routine.IsRunning(); });
}
