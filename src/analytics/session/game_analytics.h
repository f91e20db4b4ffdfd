#pragma once

#include <functional>
#include <string>

#include "foundation/core/live.h"

namespace grindle {

class Container;
class GameApplicationAnalytics;

// Sets up what the events of this game go through, with the services of the deployment. Without any
// there is no logger.
class GameAnalytics : public Live {
  public:
    // The program, as the services of all devices know it.
    static constexpr const char* AppId = "e19b5d73-2a8c-4f06-b7e3-94c0d1a6f528";

    void Inject(Container& app);

    // Whether events are taken. If not, new ones are dropped, and nothing that waits is sent.
    bool Enabled() const;
    void SetEnabled(bool enabled);
    // Calls something that the player does not do himself, without any events.
    void ExecuteDisabled(const std::function<void()>& callback);

  private:
    GameApplicationAnalytics* application_ = nullptr;
};

}  // namespace grindle
