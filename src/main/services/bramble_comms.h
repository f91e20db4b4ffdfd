#pragma once

#include <memory>
#include <optional>

#include "app/errors/error_handling.h"
#include "app/signals/pause_resume_or_restart_signal.h"
#include "engine/objects/component.h"
#include "foundation/signals/connection.h"
#include "net/backend/gateway/qz_network.h"
#include "net/backend/rpc/rpc_services.h"

namespace grindle {

class DeviceSettings;
class GameNotificationService;
struct AppConfig;

// The session's one connection to the services behind the gateway. It owns the way there, and tells
// the player what keeps him from playing. A service that fails is the business of whoever needs it.
class BrambleComms : public Component, private IRpcServicesHandler {
  public:
    void Inject(Container& scope) override;
    void OnUpdate() override;
    void OnDestroy() override;

    // Opens the connection. Without services, and in offline mode, commands answer themselves.
    void Connect();
    void Stop();

    RpcServices& Services() { return *services_; }
    // The connection itself, for who listens to what the gateway says unasked.
    INetwork& Network() { return *network_; }

  private:
    void ChooseWhoAnswers();
    void OnAppPauseOrResume(PauseResumeOrRestart state);

    void OnNetworkConnected() override;
    void OnNetworkDisconnected() override;
    void OnFatalError(NetworkErrorType error) override;
    // Gives up the gateway, but not in a match: that needs none, and until its end it may be back.
    bool MayGiveUp() const override { return !IsInMatch(); }
    bool ReceiveServerClientHeader(std::string_view service,
                                   const NetworkResponse& response) override;

    void Raise(ErrorIncident incident);
    bool IsInMatch() const;

    const AppConfig* deployment_ = nullptr;
    DeviceSettings* device_ = nullptr;
    ErrorHandling* errors_ = nullptr;
    GameNotificationService* notifications_ = nullptr;
    std::unique_ptr<QZNetwork> network_;
    std::unique_ptr<RpcServices> services_;
    Connection pauses_;
    bool serverTimeSet_ = false;
    bool stopped_ = false;
    std::optional<ErrorIncident> postponed_;
};

}  // namespace grindle
