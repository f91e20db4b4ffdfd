#include "net/backend/users/user_service.h"

#include "foundation/logging/logger.h"
#include "foundation/platform/app_version.h"
#include "foundation/time/server_time.h"

namespace grindle {
namespace {

constexpr const char* kChannel = "comms";

}  // namespace

void UserService::Execute(const std::shared_ptr<AbstractUserServiceCommand>& command) {
    if (!Parent) throw Error("RpcServices must be setup first: " + std::string(kName));
    const BaseReq request = MakeRequest(*command);
    if (Parent->Config.Mocked) {
        command->HandleMocked();
        command->hasEnded_ = command->isAnswered_ = true;
        return;
    }
    ClientServerMessageHeader header = Parent->CreateClientServerHeader();
    header.service = kName;
    const auto onResponse = [self = Weak<UserService>(this),
                             command](const NetworkResponse& response) {
        command->hasEnded_ = command->isAnswered_ = true;  // whatever comes of the answer
        if (self) self->OnResponse(*command, response);
    };
    Parent->Send(std::move(header), request.ToBytes(),
                 {.onResponse = onResponse,
                  .onCancelled = [command] { command->hasEnded_ = true; },
                  .timeoutMilliseconds = static_cast<int>(command->CustomTimeoutSeconds() * 1000),
                  .mostSends = command->MostSends()});
}

BaseReq UserService::MakeRequest(AbstractUserServiceCommand& command) {
    BaseReq request;
    request.type = command.RpcType();
    request.id = ++lastId_;
    request.timestamp = ServerTime::NowMs();
    request.appVersion = kAppVersion;
    request.authenticationTicket = Parent->Authentication.Ticket;
    command.PopulateRequest(request);
    return request;
}

void UserService::OnResponse(AbstractUserServiceCommand& command, const NetworkResponse& response) {
    if (!Parent || !Parent->Handler().ReceiveServerClientHeader(kName, response)) return;
    if (response.payload.empty()) return;
    const auto answer = FromBytes<BaseResp>(response.payload);
    command.status_ = answer->status;
    if (answer->status != ReqRepStatus::OK) {
        Logger::WarnCh(kChannel, "Userservice.ReceivedResponseHeader error",
                       TypeOf(answer->status).NameOf(static_cast<int32_t>(answer->status)));
        return;
    }
    command.HandleResponse(*answer, *Parent.Get());
}

// --- Login

void LoginUserServiceCommand::PopulateRequest(BaseReq& request) {
    ReqAllInOneLogin& login = request.reqAllInOneLogin.Make();
    if (!ruvel_.empty()) {
        login.loginBy = LoginBy::RUVEL;
        login.ruvel = ruvel_;
    }
    Logger::LogCh(kChannel, "Logging in", ruvel_.empty() ? "for the first time" : "as before");
}

void LoginUserServiceCommand::HandleResponse(const BaseResp& response, RpcServices& services) {
    const auto& login = response.respAllInOneLogin;
    if (!login || login->authenticationTicket.empty() || login->ruvel.empty()) {
        Logger::WarnCh(kChannel, "The login was accepted, but gave nothing to go on with.");
        return;
    }
    ticket_ = AuthTicket{
        .Ticket = login->authenticationTicket, .Varnel = login->varnel, .Ruvel = login->ruvel};
    services.Authentication = *ticket_;
    Logger::LogCh(kChannel, "Authenticated", ticket_->ToString());
}

}  // namespace grindle
