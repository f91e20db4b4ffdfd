#include "net/backend/rpc/abstract_rpc_service.h"

#include <algorithm>

#include "foundation/logging/logger.h"
#include "foundation/platform/app_version.h"
#include "foundation/time/server_time.h"
#include "net/backend/gateway/guard.h"

namespace grindle {
namespace {

constexpr const char* kChannel = "comms";

RpcError MissingResponse() {
    RpcError error;
    error.code = -1;
    error.message = "missing-response";
    return error;
}

}  // namespace

// --- Asking

void AbstractRpcService::Execute(const std::shared_ptr<IRpcCommand>& command) {
    if (!command) throw ArgumentError("cmd");
    if (command->IsWaiting()) throw Error("Command already in call queue.");
    Enqueue(command);
}

void AbstractRpcService::Queue(std::shared_ptr<IAuditCommand> command) {
    if (const float timeout = command->CustomTimeoutSeconds(); timeout > 0) {
        auditsTimeoutSeconds_ =
            auditsTimeoutSeconds_ > 0 ? std::min(auditsTimeoutSeconds_, timeout) : timeout;
    }
    Enqueue(std::move(command));
}

// A command may hand in others while it is asked for its request; they wait for their turn.
void AbstractRpcService::Enqueue(std::shared_ptr<IAuditCommand> command) {
    commands_.push_back(std::move(command));
    if (isProcessing_) return;
    isProcessing_ = true;
    while (!commands_.empty()) {
        const std::shared_ptr<IAuditCommand> next = std::move(commands_.front());
        commands_.pop_front();
        Process(next);
        if (requests_.size() > FlushAuditsAtCount) Flush();
    }
    isProcessing_ = false;
}

void AbstractRpcService::Process(const std::shared_ptr<IAuditCommand>& command) {
    const auto awaiting = std::dynamic_pointer_cast<IRpcCommand>(command);
    bool isRequested = false;
    Guard(kChannel, [&] { isRequested = AddRequest(*command); });
    if (!awaiting) return;
    if (isRequested) {
        awaiting->Begin();
        SendBatch(awaiting, awaiting->CustomTimeoutSeconds());
    } else {
        awaiting->End();
    }
}

// False when there is nothing to send.
bool AbstractRpcService::AddRequest(IAuditCommand& command) {
    if (!Parent) throw Error("RpcServices must be setup first: " + ServiceName());
    command.Service = this;
    const int id = ++lastId_;
    std::optional<Bytes> body = command.GetRequestBody();
    if (!body) return false;
    if (Parent->Config.Mocked) {
        command.HandleMocked();
        return false;
    }
    Request& request = requests_.emplace_back().Make();
    request.id = id;
    request.header.emplace();
    request.rpcType = command.RpcTypeCode();
    request.body = std::move(body);
    return true;
}

void AbstractRpcService::Flush() {
    SendBatch(nullptr, std::exchange(auditsTimeoutSeconds_, 0.0f));
}

void AbstractRpcService::Update(double seconds) {
    if (requests_.empty()) return;
    if (timeToAutoFlush_ <= 0) timeToAutoFlush_ = FlushAuditDelaySeconds;
    timeToAutoFlush_ -= seconds;
    if (timeToAutoFlush_ <= 0) Flush();
}

void AbstractRpcService::SendBatch(const Awaiting& command, float timeoutSeconds) {
    if (requests_.empty() || !Parent) return;
    timeToAutoFlush_ = 0;
    const int requestId = requests_.back()->id;
    BatchRequest batch;
    batch.id = ++lastId_;
    batch.clientVersion = kAppVersion;
    batch.timestamp = ServerTime::NowMs();
    batch.batchHeader.emplace();
    batch.requests = std::exchange(requests_, {});
    batch.authenticationTicket = Parent->Authentication.Ticket;

    ClientServerMessageHeader header = Parent->CreateClientServerHeader();
    header.service = ServiceName();
    NetworkResponseListener listener{
        .onResponse =
            [self = Weak<AbstractRpcService>(this), requestId,
             command](const NetworkResponse& response) {
                if (self) Guard(kChannel, [&] { self->OnResponse(requestId, command, response); });
                if (command) command->End();
            },
        .timeoutMilliseconds = static_cast<int>(timeoutSeconds * 1000)};
    if (command) listener.onCancelled = [command] { command->End(); };
    Parent->Send(std::move(header), batch.ToBytes(), std::move(listener));
}

// --- Answers

void AbstractRpcService::OnResponse(int requestId, const Awaiting& command,
                                    const NetworkResponse& response) {
    if (!Parent || !Parent->Handler().ReceiveServerClientHeader(*response.header)) return;
    if (response.payload.empty()) {
        Logger::WarnCh(
            kChannel, "Missing payload from NetworkResponse", "token=", response.header->tokenid,
            "status=",
            TypeOf(response.header->status).NameOf(static_cast<int32_t>(response.header->status)),
            "version=", response.header->version);
        return;
    }
    ReadBatch(requestId, command, *FromBytes<BatchResponse>(response.payload));
}

void AbstractRpcService::ReadBatch(int requestId, const Awaiting& command,
                                   const BatchResponse& batch) {
    if (batch.error) {
        Parent->Handler().ReceivedUnhandledError(*batch.error);
        if (command) command->ReceivedError(*batch.error);
        return;
    }
    if (batch.serverTime > 0) ServerTime::Instance().SetCurrentTime(batch.serverTime);
    bool isAnswered = !command;
    for (const auto& response : batch.responses) {
        if (command && response->id == requestId) {
            isAnswered = true;
            if (response->error && !command->ReceivedError(*response->error)) return;
            command->ReceivedResponseBody(response->body);
        } else if (response->error && Parent) {
            Parent->Handler().ReceivedUnhandledError(*response->error);
        }
    }
    if (!isAnswered) command->ReceivedError(MissingResponse());
}

}  // namespace grindle
