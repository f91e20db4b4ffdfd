#pragma once

#include <deque>
#include <functional>

#include "foundation/routines/routine.h"

namespace grindle {

// What the player is to see of a match that ended without him, as soon as he is back in the menu.
// It waits for as long as the login session lasts.
class FrontEndPostMatchDisplay {
  public:
    using Presentation = std::function<Routine()>;

    void Queue(Presentation presentation) { queue_.push_back(std::move(presentation)); }
    bool Empty() const { return queue_.empty(); }
    // One after the other, also those that join meanwhile.
    Routine PopAllQueuesTask() {
        while (!queue_.empty()) {
            const Presentation next = std::move(queue_.front());
            queue_.pop_front();
            co_await next();
        }
    }

  private:
    std::deque<Presentation> queue_;
};

}  // namespace grindle
