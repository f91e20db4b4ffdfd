/*
 * Waits with poll on two descriptors: the caller's socket and an event that a stop request writes
 * to, so a stop wakes the thread at once.
 */
#include "foundation/sockets/socket_waiter.h"

#include <poll.h>
#include <sys/eventfd.h>

#include <algorithm>
#include <cerrno>
#include <utility>

#include "foundation/sockets/socket_error.h"

namespace grindle {
namespace {

FileDescriptor MakeEvent() {
    FileDescriptor event(eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK));
    if (!event) throw SocketError("Cannot make an event", errno);
    return event;
}

int MillisecondsUntil(SteadyTime until) {
    // The time left is rounded up: waking a little early would only mean to wait again.
    const auto left =
        std::chrono::ceil<std::chrono::milliseconds>(until - SteadyTime::clock::now());
    // A moment that has passed gives 0, and poll then looks without waiting.
    return static_cast<int>(std::clamp<int64_t>(left.count(), 0, INT32_MAX));
}

}  // namespace

// The order of the members matters: with a stop already requested, onStop_ runs its callback while
// being made, and that writes to stopped_.
SocketWaiter::SocketWaiter(std::stop_token stop)
    : stop_(std::move(stop)),
      stopped_(MakeEvent()),
      onStop_(stop_, [this] { eventfd_write(stopped_.Number(), 1); }) {}

int SocketWaiter::Wait(const FileDescriptor& socket, int events, SteadyTime until) const {
    const int wanted = (events & CanRead ? POLLIN : 0) | (events & CanWrite ? POLLOUT : 0);
    pollfd watched[] = {{socket.Number(), static_cast<short>(wanted), 0},
                        {stopped_.Number(), POLLIN, 0}};
    // A stop wins over a ready socket. The event is not read back, so later waits return 0 at once
    // too.
    if (poll(watched, 2, MillisecondsUntil(until)) <= 0 || watched[1].revents != 0) return 0;
    const int seen = watched[0].revents;
    if (seen & (POLLERR | POLLHUP | POLLNVAL)) return events;
    return (seen & POLLIN ? CanRead : 0) | (seen & POLLOUT ? CanWrite : 0);
}

}  // namespace grindle
