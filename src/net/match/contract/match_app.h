#pragma once

#include <string>
#include <utility>
#include <vector>

#include "foundation/core/error_codes.h"
#include "foundation/core/live.h"
#include "foundation/platform/clock.h"
#include "foundation/routines/tasklets.h"

namespace grindle {

class GameWebService;
struct GameConfig;

// Something that the player must be told.
struct NetworkIncident {
    int code = ErrorCodes::MultiplayerComms;
    std::string friendlyText;
    std::string debugText;
};

// Where the services around a match are, such as "https://game.example". A setting.
struct MatchServices {
    std::string multiplayerUrl;  // regions and rooms; may be empty
    std::string matchmakingUrl;
    std::string gameUrl;  // recorded matches
};

// The app around a match, as far as match networking needs it.
class IMatchApp : public Live {
  public:
    // Steps routines in the frames of the engine.
    virtual ITaskletRunner& TaskletRunner() = 0;
    virtual const Clock& GetClock() const { return SystemClock(); }
    // The clock for pings: network threads read it too, so frames cannot be what moves it.
    virtual const Clock& NetworkClock() const { return SystemClock(); }
    virtual double TimeScale() const = 0;  // of the engine; 0 while the game stands still
    virtual const GameConfig& GameData() const = 0;
    virtual GameWebService& WebService() = 0;
    virtual const MatchServices& Services() const = 0;
    // Whether matches with the commands of developers may be played here.
    virtual bool ForDevelopers() const { return false; }
    // For developers: a line for every datagram, or for every message of a relay.
    virtual bool VerboseNetwork() const { return false; }
    virtual bool VerboseRelay() const { return false; }

    // Shows a text by its id on the cover that hides the screen while a match loads.
    virtual void ShowProgress(const std::string& textId) = 0;
    virtual void OnNetworkIncident(const NetworkIncident& incident) = 0;
    virtual void SendAnalyticEvent(
        const std::string& name,
        const std::vector<std::pair<std::string, std::string>>& parameters) = 0;
};

}  // namespace grindle
