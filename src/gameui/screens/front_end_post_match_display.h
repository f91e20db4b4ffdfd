#pragma once

#include <deque>
#include <functional>

#include "engine/objects/component.h"

namespace grindle {

// What the player is to see of a match that ended without him, as soon as he is back in the menu.
// It waits for as long as the login session lasts.
class FrontEndPostMatchDisplay {
  public:
    using Presentation = std::function<Routine()>;

    void Queue(Presentation presentation) { queue_.push_back(std::move(presentation)); }
    bool Empty() const { return queue_.empty(); }
    // True while something is still to come in this menu. What joins after its last one waits for
    // the next menu.
    bool IsTelling() const { return !queue_.empty() && !hasTold_; }
    // Shows one thing after the other, also those that join meanwhile. Each is a routine of the
    // menu, so one that fails ends alone, and all end when the menu closes.
    Routine PopAllQueuesTask(Component* menu) {
        while (!queue_.empty()) {
            Presentation next = std::move(queue_.front());
            queue_.pop_front();
            const TaskletPtr told = menu->StartRoutine(Present(std::move(next)));
            co_await told;
        }
        hasTold_ = menu;
    }

  private:
    static Routine Present(Presentation presentation) { co_await presentation(); }

    std::deque<Presentation> queue_;
    Weak<Component> hasTold_;  // the menu that is through
};

}  // namespace grindle
