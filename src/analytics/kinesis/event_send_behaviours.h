#pragma once

#include <chrono>
#include <cstdint>
#include <deque>
#include <optional>
#include <string>
#include <vector>

#include "foundation/platform/clock.h"

namespace grindle {

using EventQueue = std::deque<std::string>;

// Says when events are worth a delivery.
class IEventSendBehaviour {
  public:
    virtual ~IEventSendBehaviour() = default;
    virtual bool ShouldSend(const EventQueue& events) = 0;
    virtual void NotifyOfSend() {}
};

// Sends as soon as there are so many bytes.
class TotalBytesEventSendBehaviour : public IEventSendBehaviour {
  public:
    explicit TotalBytesEventSendBehaviour(size_t bytesToSendThreshold)
        : bytesToSendThreshold_(bytesToSendThreshold) {}
    bool ShouldSend(const EventQueue& events) override;

  private:
    const size_t bytesToSendThreshold_;
};

// Sends so long after the last time, on the clock of the player. The first time is at once.
class TimeIntervalEventSendBehaviour : public IEventSendBehaviour {
  public:
    TimeIntervalEventSendBehaviour(std::chrono::seconds interval, const Clock& clock)
        : interval_(interval), clock_(clock) {}
    bool ShouldSend(const EventQueue& events) override;
    void NotifyOfSend() override;

  private:
    UtcTime GetNow() const;

    const std::chrono::seconds interval_;
    const Clock& clock_;
    std::optional<UtcTime> lastSendTime_;
};

// Takes the oldest events out of the queue: as many as fit, but one at least.
std::vector<std::string> DequeueEventBatch(EventQueue& events, size_t maximumBytes);

}  // namespace grindle
