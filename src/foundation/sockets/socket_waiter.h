#pragma once

#include <functional>
#include <stop_token>

#include "foundation/platform/clock.h"
#include "foundation/platform/file_descriptor.h"

namespace grindle {

// How a thread waits for its sockets: until they are ready, a moment has come, or the thread shall
// stop, whatever is first.
class SocketWaiter {
  public:
    explicit SocketWaiter(std::stop_token stop);

    enum Event { CanRead = 1, CanWrite = 2 };
    // The events that have come true, 0 for none of them. A socket that is lost counts as ready:
    // using it gives the reason.
    int Wait(const FileDescriptor& socket, int events, SteadyTime until) const;

    const std::stop_token& Stop() const { return stop_; }

  private:
    const std::stop_token stop_;
    const FileDescriptor stopped_;  // can be read from when the thread shall stop
    const std::stop_callback<std::function<void()>> onStop_;
};

}  // namespace grindle
