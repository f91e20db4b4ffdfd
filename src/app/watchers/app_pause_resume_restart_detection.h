#pragma once

#include <optional>

#include "app/signals/pause_resume_or_restart_signal.h"
#include "engine/objects/component.h"
#include "foundation/platform/clock.h"
#include "foundation/signals/connection.h"

namespace grindle {

class GameConfigHandle;
class RestartSignal;
class Scopes;

// Tells the app, the session and the scene when the player goes away and comes back. Who was away
// for too long begins anew, as what he knew of the services is old by then.
class AppPauseResumeRestartDetection : public Component {
  public:
    void Inject(Container& app) override;

    bool IsAway() const { return pausedTime_.has_value(); }

    const Clock* clock = &SystemClock();

  private:
    void OnPaused(bool paused);
    void OnResumed(Ticks away);
    void Dispatch(PauseResumeOrRestart state) const;

    Scopes* scopes_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    RestartSignal* restart_ = nullptr;
    Connection paused_;
    std::optional<UtcTime> pausedTime_;
};

}  // namespace grindle
