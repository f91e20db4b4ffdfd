#pragma once

#include <chrono>
#include <thread>

#include "engine/frame/engine.h"
#include "foundation/core/errors.h"

namespace grindle {

// The frames of a game without a window, in the time of the wall, as services expect it.
class HeadlessFrames {
    using Clock = std::chrono::steady_clock;

  public:
    explicit HeadlessFrames(Engine& engine) : engine_(engine) {}

    // Patience is longer than it takes to notice a lost connection, and to make another.
    static constexpr std::chrono::seconds kPatience{30};

    // Runs frames until the condition is met. Throws when nothing comes of it.
    template <class Condition>
    void RunUntil(const Condition& condition, Clock::duration patience = kPatience) {
        const auto start = Clock::now();
        while (!condition()) {
            if (Clock::now() - start > patience) {
                throw Error("The service does not answer any more.");
            }
            Run();
        }
    }
    void RunFor(Clock::duration time) {
        const auto end = Clock::now() + time;
        while (Clock::now() < end) Run();
    }

  private:
    void Run() {
        const auto now = Clock::now();
        engine_.RunFrame(std::chrono::duration<double>(now - last_).count());
        last_ = now;
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }

    Engine& engine_;
    Clock::time_point last_ = Clock::now();
};

}  // namespace grindle
