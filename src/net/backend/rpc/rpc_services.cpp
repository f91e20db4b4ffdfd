#include "net/backend/rpc/rpc_services.h"

#include <algorithm>
#include <atomic>
#include <typeinfo>

#include "foundation/logging/logger.h"
#include "foundation/platform/app_version.h"

namespace grindle {
namespace {

// A token tells apart the messages of one connection: a number, and the time so that those of the
// program's last run are others.
std::string NextTokenId() {
    static std::atomic<int> lastNumber{0};
    const auto now =
        std::chrono::floor<std::chrono::milliseconds>(SystemClock().UtcNow()).time_since_epoch();
    const int64_t ms = now.count();
    return std::to_string(++lastNumber) + "-" + std::to_string(ms / 60'000 % 60) +
           std::to_string(ms / 1000 % 60) + std::to_string(ms % 1000);
}

}  // namespace

std::string AuthTicket::ToString() const {
    const auto text = [](bool value) { return std::string(value ? "True" : "False"); };
    return "status: Authorised: " + text(Authorised()) + ", Varnel: " + Varnel +
           ", Ruvel: " + text(!Ruvel.empty());
}

RpcServices::RpcServices(INetwork& network, IRpcServicesHandler& handler, RpcServicesConfig config)
    : Config(config), network_(network), handler_(handler) {
    network_.Listener = &handler;
}

void RpcServices::Register(IRpcService& service) {
    const auto isSame = [&](const IRpcService* other) { return typeid(*other) == typeid(service); };
    if (std::ranges::any_of(services_, isSame)) throw Error("Service already registered. ");
    services_.push_back(&service);
    service.Parent = this;
}

void RpcServices::Connect() {
    if (!Config.Mocked) network_.Connect();
}

void RpcServices::Pause(double secondsGivenToFlush) {
    for (IRpcService* service : services_) service->OnPause();
    network_.FlushCallsBlocking(
        secondsGivenToFlush >= 0 ? secondsGivenToFlush : Config.DefaultSecondsGivenToPause, false);
    network_.Pause();
}

void RpcServices::Disconnect(double secondsGivenToFlush) {
    for (IRpcService* service : services_) service->OnPause();
    network_.FlushCallsBlocking(secondsGivenToFlush, false);
    network_.Disconnect();
    Logger::InfoCh("comms", "Network stopped");
}

void RpcServices::Update(double seconds) {
    for (IRpcService* service : services_) service->Update(seconds);
}

ClientServerMessageHeader RpcServices::CreateClientServerHeader() {
    ClientServerMessageHeader header;
    header.version = kAppVersion;
    header.tokenid = NextTokenId();
    header.authentication = Authentication.Ticket;
    header.varnel = Authentication.Varnel;
    return header;
}

}  // namespace grindle
