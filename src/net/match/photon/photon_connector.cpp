#include "net/match/photon/photon_connector.h"

#include <algorithm>
#include <atomic>
#include <cctype>

#include "config/gameplay/gameplay_settings.h"
#include "config/meta/arenas.h"
#include "config/root/game_config.h"
#include "config/root/settings.h"
#include "foundation/logging/logger.h"
#include "net/match/protocol/multiplayer_log.h"

namespace grindle {
namespace {

// Names are counted for the whole process: the service may still know those of an earlier login.
std::atomic<int> namesUsed{0};

}  // namespace

Routine PhotonConnector::EnsureConnected(bool offline) {
    if (hosting_.server == PhotonHosting::Server::Offline) offline = true;
    co_await WaitForChange();
    if (photon_.State() == PhotonState::Ready && photon_.OfflineMode() != offline) {
        Logger::LogCh(kMultiplayerLog,
                      "Disconnecting because the offline mode doesn't match:", offline);
        photon_.Disconnect();
        co_await WaitForChange();
    }
    if (photon_.State() != PhotonState::Disconnected) co_return;

    if (!offline) app_.ShowProgress("match-connecting");
    if (!offline && hosting_.server == PhotonHosting::Server::Cloud) {
        Routine detection = region.Detect([this](const GameWebService::Request& failed) {
            app_.OnNetworkIncident({.code = ErrorCodes::PhotonDisconnected,
                                    .friendlyText = "Disconnected from server.",
                                    .debugText = failed.responseError});
        });
        co_await std::move(detection);
    }
    photon_.Connect(GetOptions(offline));
    co_await WaitForChange();
}

// A change that hangs is given up, so that the next try can begin anew.
Routine PhotonConnector::WaitForChange() {
    constexpr std::chrono::seconds kLongest{15};
    const SteadyTime start = app_.GetClock().SteadyNow();
    while (photon_.State() == PhotonState::Changing) {
        if (app_.GetClock().SteadyNow() - start >= kLongest) co_return photon_.Disconnect();
        co_await NextFrame{};
    }
}

PhotonConnectOptions PhotonConnector::GetOptions(bool offline) const {
    const GameConfig& config = app_.GameData();
    Replacements values{{"division", player_.Division().id}};
    if (config.GameplaySettings)
        values["gameplayVersion"] = config.GameplaySettings->gameplayVersion;
    const std::string format =
        config.multiplayerConfig ? config.multiplayerConfig->photonLobbyFormat : "";
    PhotonConnectOptions options{.offline = offline,
                                 .gameVersion = GetLobby(player_, config, format, values),
                                 .playerName = player_.Varnel() + std::to_string(++namesUsed),
                                 .useTcp = player_.Mode() == MultiplayerMode::PhotonTcp};
    if (!offline) ChooseServer(options);
    Logger::LogCh(kMultiplayerLog, "Connect:", options.gameVersion, "offlineMode:", offline);
    return options;
}

void PhotonConnector::ChooseServer(PhotonConnectOptions& options) const {
    if (hosting_.server == PhotonHosting::Server::Cloud) {
        const auto& settings = app_.GameData().multiplayerConfig;
        options.region = GetCloudRegion();
        options.applicationId = settings ? settings->multiplayerPhotonAppId : "";
        if (options.applicationId.empty()) options.applicationId = hosting_.applicationId;
        return;
    }
    options.serverPort = 5055;
    options.serverAddress = hosting_.server == PhotonHosting::Server::EU   ? hosting_.euAddress
                            : hosting_.server == PhotonHosting::Server::US ? hosting_.usAddress
                                                                           : "127.0.0.1";
}

// The service has names of its own for regions.
std::string PhotonConnector::GetCloudRegion() const {
    std::string cloud = "eu";
    const auto& settings = app_.GameData().multiplayerConfig;
    if (!settings || region.Region().empty()) return cloud;
    for (const auto& entry : settings->vexaSyncToPhotonRegionMap) {
        std::string name = entry->value;
        std::ranges::transform(name, name.begin(), [](unsigned char c) { return std::tolower(c); });
        if (entry->key == region.Region() && !name.empty() && name != "none") cloud = name;
    }
    return cloud;
}

}  // namespace grindle
