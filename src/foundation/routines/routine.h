#pragma once

#include <coroutine>
#include <exception>
#include <memory>
#include <utility>
#include <variant>

#include "foundation/math/fixed_number.h"
#include "foundation/pools/block_store.h"

namespace grindle {

// Behaviour that spans many frames, written from top to bottom:
//
//     Routine Patrol(Guard guard) {           // parameters by value: the caller is gone
//         while (true) {
//             co_await WalkTo(guard, guard.next);   // another routine
//             co_await FixedNumber::Two;            // simulated seconds
//         }
//     }
//
// A routine does nothing by itself. A runner steps it, looks at what it waits for, and steps it
// again when that is over; there is one kind of runner for the frames of a match world and one for
// the frames of the engine. Ending a routine runs the destructors of its locals, so whatever it
// holds (a lock, a cover over the screen) is held by a guard object.
class Routine {
  public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    Routine() = default;
    explicit Routine(Handle handle) : handle_(handle) {}
    Routine(Routine&& other) noexcept : handle_(std::exchange(other.handle_, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(handle_, other.handle_);
        return *this;
    }
    ~Routine() {
        if (handle_) handle_.destroy();
    }

    explicit operator bool() const { return handle_ != nullptr; }
    bool Done() const { return !handle_ || handle_.done(); }

    // Runs up to the next wait. False when the routine has ended; an exception that leaves it ends
    // it too and reaches the caller.
    bool Step() const;
    // What the routine waits for since its last step. The runner may take it out.
    struct WaitSlot& Waiting() const;

  private:
    Handle handle_;
};

// Something that takes its time elsewhere: a request, a running task, a scene that loads.
class Waitable {
  public:
    virtual ~Waitable() = default;
    virtual bool Finished() const = 0;
};

// What a routine may wait for. World frames know NextFrame, FixedNumber, Routine and Waitable.
struct NextFrame {};
struct EndOfFrame {};
// Seconds of the engine's clock, which may run slower than the real one or stand still.
struct Seconds {
    double value;
};
struct RealSeconds {
    double value;
};
using Wait = std::variant<NextFrame, EndOfFrame, FixedNumber, Seconds, RealSeconds, Routine,
                          std::shared_ptr<const Waitable>>;

struct WaitSlot {
    Wait wait;
};

struct Routine::promise_type : InBlockStore {
    WaitSlot waiting;
    std::exception_ptr failure;

    Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    // An exception is kept for Step: compilers differ in what ends when it is thrown on from here.
    void unhandled_exception() noexcept { failure = std::current_exception(); }
    template <class T>
    std::suspend_always await_transform(T&& wait) {
        waiting.wait = std::forward<T>(wait);
        return {};
    }
};

inline bool Routine::Step() const {
    if (Done()) return false;
    handle_.promise().waiting.wait = NextFrame{};
    handle_.resume();
    if (handle_.promise().failure) {
        std::rethrow_exception(std::exchange(handle_.promise().failure, nullptr));
    }
    return !handle_.done();
}
inline WaitSlot& Routine::Waiting() const {
    return handle_.promise().waiting;
}

}  // namespace grindle
