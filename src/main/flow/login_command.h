#pragma once

#include "app/signals/scene_signals.h"
#include "foundation/routines/routine.h"
#include "scenekit/commands/signal_command.h"

namespace grindle {

class BrambleComms;
class DeviceSettings;
class ErrorHandling;
class GameConfigHandle;
class GamePerformanceAnalytics;
class RootUI;
class SceneFlow;
class ServicesLogin;
class SessionAnalytics;
class UserProfile;
struct AppConfig;
struct SyncResponse;

// Takes the player from a fresh session to his first screen. Without services, or in offline mode,
// only the last steps are left.
class LoginCommand : public SignalCommand<> {
  public:
    void Inject(Container& session);
    void Execute() override;

  private:
    Routine LogIn();
    // Whether the stored account is still the one that the services know.
    bool CheckAccount();
    void TakeGuild(const SyncResponse& response);
    bool MayPlay();
    Routine EnterGame();
    bool CanPlay(const LevelTemplate& lesson) const;
    Routine GoOn();
    void ShowProblem(const std::string& message, const std::string& url);
    void OfferNewAccount(const std::string& message);
    void BeginAnew();

    SessionAnalytics* analytics_ = nullptr;
    GamePerformanceAnalytics* performance_ = nullptr;
    Container* session_ = nullptr;
    Container* app_ = nullptr;
    const AppConfig* deployment_ = nullptr;
    BrambleComms* comms_ = nullptr;
    DeviceSettings* device_ = nullptr;
    ErrorHandling* errors_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    RootUI* ui_ = nullptr;
    SceneFlow* flow_ = nullptr;
    ServicesLogin* services_ = nullptr;
    UserProfile* user_ = nullptr;
    LoadLevelSignal* loadLevel_ = nullptr;
    LoadMainMenuSignal* mainMenu_ = nullptr;
    RestartSignal* restart_ = nullptr;
};

}  // namespace grindle
