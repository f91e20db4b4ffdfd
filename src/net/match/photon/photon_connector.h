#pragma once

#include <string>

#include "net/match/contract/match_app.h"
#include "net/match/matchmaking/match_player.h"
#include "net/match/matchmaking/region_detector.h"
#include "net/match/photon/photon_client.h"

namespace grindle {

// Which servers to use, a setting.
struct PhotonHosting {
    enum class Server { Cloud, EU, US, Local, Offline };

    Server server = Server::Cloud;
    std::string euAddress;  // of our own servers
    std::string usAddress;
    std::string applicationId;  // in the cloud, unless the configuration names another
};

// Brings the player to the servers where those are whom he may meet.
class PhotonConnector {
  public:
    PhotonConnector(IMatchApp& app, const IMatchPlayer& player, IPhotonClient& photon,
                    PhotonHosting hosting)
        : region(app), app_(app), player_(player), photon_(photon), hosting_(std::move(hosting)) {}

    // Connects, or fails to, which is for the caller to see. The connector outlives the routine.
    Routine EnsureConnected(bool offline);

    RegionDetector region;

  private:
    Routine WaitForChange();
    PhotonConnectOptions GetOptions(bool offline) const;
    void ChooseServer(PhotonConnectOptions& options) const;
    std::string GetCloudRegion() const;

    IMatchApp& app_;
    const IMatchPlayer& player_;
    IPhotonClient& photon_;
    const PhotonHosting hosting_;
};

}  // namespace grindle
