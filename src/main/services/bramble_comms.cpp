#include "main/services/bramble_comms.h"

#include "app/constants/app_config.h"
#include "app/settings/device_settings.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "foundation/core/enum_names.h"
#include "foundation/logging/logger.h"
#include "foundation/text/qz_lang.h"
#include "foundation/time/server_time.h"
#include "match/level_scene.h"
#include "meta/guild/game_notification_service.h"
#include "net/backend/game/game_service.h"
#include "net/backend/users/user_service.h"
#include "net/match/transport/sync_transport.h"
#include "social/guilds/guild_services.h"

namespace grindle {
namespace {

constexpr const char* kChannel = "Comms";
// How long going away may hold up the program.
constexpr double kSecondsGivenToPause = 1;

NetworkConfiguration ConfigurationFor(std::string gateway) {
    if (!gateway.empty() && gateway.find(':') == std::string::npos) gateway += ":443";
    const HostAndPort address = GetHostAndPort(gateway);
    return {.host = address.host,
            .port = address.port,
            .connectionTimeout = std::chrono::seconds(3),
            .responseTimeout = std::chrono::seconds(6)};
}

// The address of a newer version is that for any device, as there is no entry for this kind.
std::string UpgradeUrl(const ServerClientMessageHeader& header) {
    if (!header.newversion) return {};
    const VersionInfoTO& version = *header.newversion;
    return version.androidUpgradeUrl.empty() ? version.appleUpgradeUrl : version.androidUpgradeUrl;
}

}  // namespace

void BrambleComms::Inject(Container& scope) {
    scope.Get(errors_, device_);
    deployment_ = &scope.Get<const AppConfig>();
    network_ = std::make_unique<QZNetwork>(ConfigurationFor(deployment_->GATEWAY),
                                           scope.Get<ITaskletRunner>());
    services_ = std::make_unique<RpcServices>(
        *network_, static_cast<IRpcServicesHandler&>(*this),
        RpcServicesConfig{.DefaultSecondsGivenToPause = kSecondsGivenToPause});
    services_->Register(scope.Get<UserService>());
    services_->Register(scope.Get<GameService>());
    services_->Register(scope.Get<GameAllianceService>());
    services_->Register(scope.Get<GuildService>());
    scope.Get(notifications_);
    services_->Register(*notifications_);
    ChooseWhoAnswers();
    pauses_ = Connection(scope.Get<PauseResumeOrRestartSignal>(),
                         Bind<&BrambleComms::OnAppPauseOrResume>(this));
}

// Nobody logs in, and so nobody connects, without a gateway and a game service.
void BrambleComms::ChooseWhoAnswers() {
    services_->Config.Mocked = deployment_->GATEWAY.empty() ||
                               deployment_->GAME_SERVICE_URL.empty() || device_->OfflineMode.Get();
}

void BrambleComms::Connect() {
    ChooseWhoAnswers();
    services_->Connect();
    notifications_->Start();
}

void BrambleComms::Stop() {
    if (!services_ || std::exchange(stopped_, true)) return;
    services_->Disconnect(1);
}

void BrambleComms::OnDestroy() {
    Stop();
}

void BrambleComms::OnUpdate() {
    services_->Update(GetEngine().time.delta);
    if (postponed_ && !IsInMatch()) errors_->Throw(*std::exchange(postponed_, std::nullopt));
}

void BrambleComms::OnAppPauseOrResume(PauseResumeOrRestart state) {
    if (state == PauseResumeOrRestart::Paused) services_->Pause(-1);
    if (state == PauseResumeOrRestart::Resumed) services_->Resume();
}

// --- What the gateway says

bool BrambleComms::ReceiveServerClientHeader(std::string_view service,
                                             const NetworkResponse& response) {
    constexpr int64_t kNoTime = 100;
    const ServerClientMessageHeader& header = *response.header;
    if (!serverTimeSet_ && header.timestamp > kNoTime && !response.hasWaited) {
        serverTimeSet_ = true;
        ServerTime::Instance().SetCurrentTime(header.timestamp);
        Logger::InfoCh(kChannel, "Server time set to", ServerTime::NowMs());
    }
    switch (header.status) {
        case GatewayStatus::GW_OK:
            return true;
        case GatewayStatus::GW_UNDER_MAINTENANCE:
            Raise({.ErrorCode = ErrorCodes::Maintenance,
                   .FriendlyMessage = QZLang::Tran("error-28", "Please try again later"),
                   .IsCritical = false});
            return false;
        case GatewayStatus::GW_FORCED_UPGRADE_REQUIRED:
            Raise({.ErrorCode = ErrorCodes::UpgradeRequired,
                   .FriendlyMessage = QZLang::Tran("error-27", "Upgrade required"),
                   .ActionUrl = UpgradeUrl(header),
                   .IsCritical = false});
            return false;
        default:
            break;
    }
    // A player without an account has no game. Whatever else a service lacks, its caller tells. The
    // gateway denies alike what another device has taken over and what it has merely forgotten.
    const bool isDenied = header.status == GatewayStatus::GW_ACCESS_DENIED;
    if (isDenied || service == UserService::kName) {
        const bool wasIn = isDenied && services_->Authentication.Authorised();
        Raise({.ErrorCode = static_cast<int>(header.status),
               .FriendlyMessage = !isDenied ? QZLang::Tran("error-13", "Server Code")
                                  : wasIn   ? QZLang::Tran("login-ended", "Socket Error")
                                            : QZLang::Tran("error-socket", "Socket Error"),
               .FriendlyButtonText = wasIn ? QZLang::Tran("login-again") : "",
               .IsCritical = false});
    } else {
        Logger::WarnCh(kChannel, service, "does not answer:", NameOf(header.status));
    }
    return false;
}

// --- The connection

void BrambleComms::OnNetworkConnected() {
    Logger::InfoCh(kChannel, "OnNetworkConnected");
}

void BrambleComms::OnNetworkDisconnected() {
    if (stopped_) return;
    Logger::InfoCh(kChannel, "OnNetworkDisconnected");
    Raise({.ErrorCode = ErrorCodes::CommsDisconnected,
           .FriendlyMessage = QZLang::Tran("error-14", "Disconnected from server."),
           .IsCritical = false});
}

void BrambleComms::OnFatalError(NetworkErrorType error) {
    if (error == NetworkErrorType::DISCONNECT) return;  // OnNetworkDisconnected has told
    Raise({.ErrorCode = ErrorCodes::Network,
           .FriendlyMessage = QZLang::Tran("error-13", "Server Code"),
           .DebugMessage = std::string(NameOf(error)),
           .IsCritical = false});
}

// --- Telling the player

// An incident in a match is told when that is over: no match needs the gateway, and nothing would
// bring it back.
void BrambleComms::Raise(ErrorIncident incident) {
    if (!IsInMatch()) {
        errors_->Throw(incident);
    } else if (!postponed_) {
        postponed_ = std::move(incident);
    }
}

bool BrambleComms::IsInMatch() const {
    return GetEngine().scenes.FindFirst<LevelScene>() != nullptr;
}

}  // namespace grindle
