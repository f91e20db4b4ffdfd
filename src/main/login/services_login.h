#pragma once

#include <memory>
#include <optional>
#include <string>

#include "foundation/routines/routine.h"
#include "net/backend/game/sync.h"

namespace grindle {

class BrambleComms;
class Config;
class ConfigHandleBase;
class Container;
class DeviceSettings;
class GameWebService;
class UserService;
struct AppConfig;

// What the services have to do with a login: who the player is, whether he may play, and newer data
// of the game. Each step is a routine of its own, because the login shows its progress between
// them, and ends there when there is a problem.
class ServicesLogin {
  public:
    // What the player is told.
    struct Problem {
        std::string message;
        std::string url;           // a link that helps; may be empty
        bool isForgotten = false;  // the services know his account no more, and never will
    };

    void Inject(Container& scope);

    // Logs in by the token of this device, which keeps it for the next time. Whoever is refused
    // goes on without a ticket, and the game service decides.
    Routine LogIn();
    // Asks the game service what is new, and whether there is anything against playing.
    Routine Sync();
    // Takes what Sync has named, one database after the other, and uses it at once.
    Routine DownloadNewerData();

    const std::optional<Problem>& GetProblem() const { return problem_; }
    // The game service's answer; there is one after Sync.
    const SyncResponse& Response() const { return *response_; }

  private:
    SyncRequest MakeRequest();
    Routine Download(ConfigHandleBase& handle, std::string url);

    const AppConfig* deployment_ = nullptr;
    BrambleComms* comms_ = nullptr;
    Config* config_ = nullptr;
    DeviceSettings* device_ = nullptr;
    GameWebService* web_ = nullptr;
    UserService* users_ = nullptr;
    std::optional<Problem> problem_;
    bool isRefused_ = false;  // whether the token of this device was refused
    Box<SyncResponse> response_;
};

}  // namespace grindle
