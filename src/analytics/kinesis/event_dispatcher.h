#pragma once

#include <functional>
#include <optional>
#include <string>

namespace grindle {

// Why events did not arrive.
struct DeliveryFailure {
    std::string reason;
    // The service does not want these events, so sending them again is of no use.
    bool isRefused = false;
};

// A dispatcher takes events, a line each, to a service as one record.
class IEventDispatcher {
  public:
    using Callback = std::function<void(const std::optional<DeliveryFailure>& failure)>;

    virtual ~IEventDispatcher() = default;
    // Sends a record; answers once, in the main thread and later. An empty one is done at once.
    virtual void Send(std::string payload, Callback callback) = 0;
    // Whether anything may leave the device.
    virtual bool MaySend() const { return true; }
    // Called in every frame.
    virtual void Work() {}
};

}  // namespace grindle
