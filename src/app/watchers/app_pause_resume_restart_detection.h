#pragma once

#include <memory>
#include <optional>

#include "app/signals/pause_resume_or_restart_signal.h"
#include "engine/objects/component.h"
#include "foundation/platform/clock.h"
#include "foundation/signals/connection.h"

namespace grindle {

class DeviceSettings;
class GameConfigHandle;
class RestartSignal;
class Scopes;
struct AppConfig;

// Tells the app, the session and the scene when the player goes away and comes back. Who was away
// from the services for too long begins anew in the menu, as what he knows of them is old by then:
// the window was hidden, or he has not touched anything.
class AppPauseResumeRestartDetection : public Component {
  public:
    void Inject(Container& app) override;
    void OnUpdate() override { Look(); }

    bool IsAway() const { return pausedTime_.has_value(); }
    // Restarts an old session, for the menu alone: a match that has waited is played on before.
    bool BeginAnewIfOld();

    const Clock* clock = &SystemClock();

  private:
    void Look();
    void OnPaused(bool paused);
    void OnReturned(Ticks away);
    bool HasServices() const;
    void Dispatch(PauseResumeOrRestart state) const;

    Scopes* scopes_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    RestartSignal* restart_ = nullptr;
    const DeviceSettings* device_ = nullptr;
    const AppConfig* deployment_ = nullptr;
    Connection paused_;
    std::optional<Ticks> pausedTime_;
    std::optional<Ticks> touchedTime_;  // or when the session began, if that was later
    std::weak_ptr<Container> session_;
    std::weak_ptr<Container> oldSession_;
};

}  // namespace grindle
