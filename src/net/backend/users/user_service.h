#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "foundation/routines/routine.h"
#include "net/backend/rpc/rpc_services.h"
#include "net/backend/users/user_messages.h"

namespace grindle {

class UserService;

// One request to the user service. Routines wait for it; it ends in any case, with an answer or
// without.
class AbstractUserServiceCommand : public Waitable {
  public:
    bool Finished() const override { return hasEnded_; }
    // Whether the service has said anything, if only no.
    bool IsAnswered() const { return isAnswered_; }
    ReqRepStatus Status() const { return status_; }

    virtual ReqRepType RpcType() const = 0;
    virtual void PopulateRequest(BaseReq& request) = 0;
    // Takes the answer to a request that was accepted.
    virtual void HandleResponse(const BaseResp& response, RpcServices& services) = 0;
    // Answers in place of the service while nothing is sent.
    virtual void HandleMocked() {}
    virtual float CustomTimeoutSeconds() const { return 0; }
    virtual int MostSends() const { return NetworkResponseListener::kMostSends; }

  private:
    friend class UserService;
    bool hasEnded_ = false;
    bool isAnswered_ = false;
    ReqRepStatus status_ = ReqRepStatus::UnknownReqRepStatus;
};

// The service of logins and identities. Each request is a message of its own.
class UserService : public IRpcService {
  public:
    static constexpr const char* kName = "userservice";

    void Execute(const std::shared_ptr<AbstractUserServiceCommand>& command);

  private:
    BaseReq MakeRequest(AbstractUserServiceCommand& command);
    void OnResponse(AbstractUserServiceCommand& command, const NetworkResponse& response);

    int lastId_ = 0;
};

// Logs the device in by its token. Without one the service makes a new account.
class LoginUserServiceCommand : public AbstractUserServiceCommand {
  public:
    explicit LoginUserServiceCommand(std::string ruvel) : ruvel_(std::move(ruvel)) {}

    // The ticket, with the token for the next login; none when the login was refused.
    const std::optional<AuthTicket>& Ticket() const { return ticket_; }

    ReqRepType RpcType() const override { return ReqRepType::AllInOneLogin; }
    // A second login ends the ticket of the first, whose answer may only be slow.
    float CustomTimeoutSeconds() const override { return 12; }
    int MostSends() const override { return 2; }
    void PopulateRequest(BaseReq& request) override;
    void HandleResponse(const BaseResp& response, RpcServices& services) override;

  private:
    const std::string ruvel_;
    std::optional<AuthTicket> ticket_;
};

}  // namespace grindle
