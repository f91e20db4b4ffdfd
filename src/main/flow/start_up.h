#pragma once

#include <functional>

#include "app/errors/error_handling.h"
#include "app/signals/scene_signals.h"
#include "foundation/routines/tasklets.h"

namespace grindle {

class Container;
class Device;
class Engine;
class ErrorDialog;
class GameRootUI;
class ObbLoader;
class Prototypes;
class Scopes;

// What every start does, the first one and each restart: tells of the failure that the last session
// ended with, or begins a new session and logs the player in.
class StartUp : public Live {
  public:
    void Inject(Container& app);
    void OnInjected();

    // Leads where a developer wants to go at once, in place of the login.
    std::function<void(Container& session)> Launch;

    // Restarts without a look at what is shown. The old session ends with this frame.
    void ForceRestart();

  private:
    void OnRestartWanted();
    Routine Restart();
    Routine Start();
    bool TryShowQueuedError();
    void ShowIncident(const ErrorIncident& incident);

    Engine* engine_ = nullptr;
    Scopes* scopes_ = nullptr;
    Device* device_ = nullptr;
    ErrorHandling* errors_ = nullptr;
    GameRootUI* root_ = nullptr;
    Prototypes* prototypes_ = nullptr;
    ITaskletRunner* tasklets_ = nullptr;  // the app's: the session's ends first
    RestartSignal* restart_ = nullptr;
    ObbLoader* obb_ = nullptr;
    TaskletPtr running_;
    Weak<ErrorDialog> dialog_;
};

}  // namespace grindle
