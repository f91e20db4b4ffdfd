#pragma once

#include <memory>
#include <optional>

#include "foundation/core/live.h"
#include "foundation/routines/routine.h"
#include "net/backend/rpc/rpc.h"

namespace grindle {

class IRpcService;

// What a command does after an error.
enum class AfterError {
    End,      // the command has failed
    ReadBody  // the command goes on, and takes what came along
};

// What one asks of a service. A plain command wants no answer and waits for the next batch.
class IAuditCommand {
  public:
    virtual ~IAuditCommand() = default;
    virtual int RpcTypeCode() const = 0;  // what the call is, to its service
    // The request; none when there is nothing to send.
    virtual std::optional<Bytes> GetRequestBody() = 0;
    // Seconds after which the batch's answer is overdue, if above 0.
    virtual float CustomTimeoutSeconds() const { return 0; }
    // Answers in place of the service while nothing is sent.
    virtual void HandleMocked() {}
    // The service refuses the command. A negative code is a fault of the way there, and has no
    // words for the player. Nobody hears of it unless the command tells.
    virtual AfterError ReceivedError(const RpcError& error);

    Weak<IRpcService> Service;  // that got it
};

// A command that wants an answer, and is sent at once. Routines wait for it; it ends in any case,
// with an answer or an error.
class IRpcCommand : public IAuditCommand, public Waitable {
  public:
    bool Finished() const override { return state_ == State::Ended; }

    bool IsWaiting() const { return state_ == State::Waiting; }
    // The service calls this when it takes the command.
    void Begin() { state_ = State::Waiting; }
    void End() { state_ = State::Ended; }

    virtual void ReceivedResponseBody(const std::optional<Bytes>& bytes) = 0;

  private:
    enum class State { New, Waiting, Ended };
    State state_ = State::New;
};

template <class ReqType, class Base = IAuditCommand>
class AbstractAuditCommand : public Base {
  public:
    std::optional<Bytes> GetRequestBody() override {
        ReqType request;
        PopulateRequest(request);
        return request.ToBytes();
    }

  protected:
    virtual void PopulateRequest(ReqType& request) = 0;
};

template <class ReqType, class RespType>
class AbstractRpcCommand : public AbstractAuditCommand<ReqType, IRpcCommand> {
  public:
    // The answer; none until it is there.
    const Box<RespType>& Response() const { return response_; }

    void ReceivedResponseBody(const std::optional<Bytes>& bytes) override {
        if (bytes) response_ = FromBytes<RespType>(*bytes);
        HandleResponse(response_.Get());
    }

  protected:
    // Takes the answer, which is null when the service had nothing to say.
    virtual void HandleResponse(RespType* response) = 0;
    // Ends the command with a mocked answer.
    void Answer(RespType response) {
        response_ = Box<RespType>(std::move(response));
        HandleResponse(response_.Get());
    }

  private:
    Box<RespType> response_;
};

}  // namespace grindle
