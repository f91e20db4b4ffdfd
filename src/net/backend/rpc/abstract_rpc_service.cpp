#include "net/backend/rpc/abstract_rpc_service.h"

#include <algorithm>

#include "foundation/logging/logger.h"
#include "foundation/platform/app_version.h"
#include "foundation/time/server_time.h"
#include "net/backend/gateway/guard.h"

namespace grindle {
namespace {

constexpr const char* kChannel = "comms";

constexpr int kMissing = -1;
constexpr const char* kMissingText = "missing-response";

bool WantsAnswer(const IAuditCommand& command) {
    return dynamic_cast<const IRpcCommand*>(&command) != nullptr;
}

// Hands a command its answer; what it throws is no other's business.
void Take(IAuditCommand& command, const Response& response) {
    Guard(kChannel, [&] {
        const bool hasFailed =
            response.error && command.ReceivedError(*response.error) == AfterError::End;
        auto* awaiting = dynamic_cast<IRpcCommand*>(&command);
        if (awaiting && !hasFailed) awaiting->ReceivedResponseBody(response.body);
    });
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
    Guard(kChannel, [&] { isRequested = AddRequest(command); });
    if (!awaiting) return;
    if (isRequested) {
        awaiting->Begin();
        SendBatch(awaiting->CustomTimeoutSeconds());
    } else {
        awaiting->End();
    }
}

// Adds a command's request to the batch; false when there is nothing to send.
bool AbstractRpcService::AddRequest(const std::shared_ptr<IAuditCommand>& command) {
    if (!Parent) throw Error("RpcServices must be setup first: " + ServiceName());
    command->Service = this;
    const int id = ++lastId_;
    std::optional<Bytes> body = command->GetRequestBody();
    if (!body) return false;
    if (Parent->Config.Mocked) {
        command->HandleMocked();
        return false;
    }
    Request& request = requests_.emplace_back().Make();
    request.id = id;
    request.header.emplace();
    request.rpcType = command->RpcTypeCode();
    request.body = std::move(body);
    requested_[id] = command;
    return true;
}

void AbstractRpcService::Flush() {
    SendBatch(std::exchange(auditsTimeoutSeconds_, 0.0f));
}

void AbstractRpcService::Update(double seconds) {
    if (unanswered_ > 0) silence_ += seconds;
    if (requests_.empty()) return;
    if (timeToAutoFlush_ <= 0) timeToAutoFlush_ = FlushAuditDelaySeconds;
    timeToAutoFlush_ -= seconds;
    if (timeToAutoFlush_ <= 0) Flush();
}

void AbstractRpcService::SendBatch(float timeoutSeconds) {
    if (requests_.empty() || !Parent) return;
    timeToAutoFlush_ = 0;
    BatchRequest batch;
    batch.id = ++lastId_;
    batch.clientVersion = kAppVersion;
    batch.timestamp = ServerTime::NowMs();
    batch.batchHeader.emplace();
    batch.requests = std::exchange(requests_, {});
    batch.authenticationTicket = Parent->Authentication.Ticket;

    ClientServerMessageHeader header = Parent->CreateClientServerHeader();
    header.service = ServiceName();
    const auto commands = std::make_shared<const CommandsById>(std::exchange(requested_, {}));
    const auto end = [commands] {
        for (const auto& [id, command] : *commands) {
            if (auto* awaiting = dynamic_cast<IRpcCommand*>(command.get())) awaiting->End();
        }
    };
    ++unanswered_;
    const Weak<AbstractRpcService> self(this);
    Parent->Send(std::move(header), batch.ToBytes(),
                 {.onResponse =
                      [self, commands, end](const NetworkResponse& response) {
                          if (self) self->OnResponse(*commands, response);
                          end();
                      },
                  .onCancelled =
                      [self, commands, end] {
                          if (self) self->EndSilence(true);
                          Fail(*commands, kMissing, kMissingText);
                          end();
                      },
                  .timeoutMilliseconds = static_cast<int>(timeoutSeconds * 1000)});
}

// --- Answers

void AbstractRpcService::EndSilence(bool hasFailed) {
    --unanswered_;
    silence_ = 0;
    hasFailed_ = hasFailed;
}

void AbstractRpcService::OnResponse(CommandsById commands, const NetworkResponse& response) {
    const ServerClientMessageHeader& header = *response.header;
    const std::string status(TypeOf(header.status).NameOf(static_cast<int32_t>(header.status)));
    EndSilence(true);
    if (!Parent || !Parent->Handler().ReceiveServerClientHeader(ServiceName(), response)) {
        return Fail(commands, -static_cast<int>(header.status), status);
    }
    if (response.payload.empty()) {
        Logger::WarnCh(kChannel, "Missing payload from NetworkResponse", "token=", header.tokenid,
                       "status=", status, "version=", header.version);
    }
    Box<BatchResponse> batch;
    Guard(kChannel, [&] { batch = FromBytes<BatchResponse>(response.payload); });
    if (!batch) return Fail(commands, kMissing, kMissingText);
    hasFailed_ = false;
    if (batch->error) return Fail(commands, batch->error->code, batch->error->message);
    if (batch->serverTime > 0 && !response.hasWaited) {
        ServerTime::Instance().SetCurrentTime(batch->serverTime);
    }
    ReadBatch(commands, *batch);
}

void AbstractRpcService::ReadBatch(CommandsById& commands, const BatchResponse& batch) {
    for (const auto& response : batch.responses) {
        const auto asked = response ? commands.extract(response->id) : CommandsById::node_type();
        if (asked) Take(*asked.mapped(), *response);
    }
    std::erase_if(commands, [](const auto& entry) { return !WantsAnswer(*entry.second); });
    Fail(commands, kMissing, kMissingText);
}

void AbstractRpcService::Fail(const CommandsById& commands, int code, const std::string& message) {
    RpcError error;
    error.code = code;
    error.message = message;
    for (const auto& [id, command] : commands) {
        Guard(kChannel, [&] { command->ReceivedError(error); });
    }
}

}  // namespace grindle
