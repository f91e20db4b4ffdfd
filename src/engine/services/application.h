#pragma once

#include <span>

#include "engine/window/window_event.h"
#include "foundation/signals/signal.h"

namespace grindle {

// The program as the device sees it: in front, hidden, or about to end.
class Application {
  public:
    Signal<bool> Paused;  // false: it is back
    Signal<> Quitting;    // while everything still exists

    // Ends the program after this frame.
    void Quit() { quitAsked_ = true; }
    bool QuitAsked() const { return quitAsked_; }

    // Learns once a frame what happened to the window.
    void TakeUp(std::span<const WindowEvent> events) {
        using Kind = WindowEvent::Kind;
        for (const WindowEvent& event : events) {
            if (event.kind == Kind::Quit) Quit();
            if (event.kind == Kind::Paused || event.kind == Kind::Resumed) {
                Paused.Dispatch(event.kind == Kind::Paused);
            }
        }
    }

  private:
    bool quitAsked_ = false;
};

}  // namespace grindle
