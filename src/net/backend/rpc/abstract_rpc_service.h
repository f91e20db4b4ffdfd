#pragma once

#include <deque>
#include <memory>
#include <string>

#include "net/backend/rpc/rpc_command.h"
#include "net/backend/rpc/rpc_services.h"

namespace grindle {

// A service that takes its calls in batches. What wants no answer waits a little for company; a
// command that wants one leaves at once, with all that waits. So a batch has one such command at
// most, which is its last.
class AbstractRpcService : public IRpcService {
  public:
    static constexpr double FlushAuditDelaySeconds = 5;
    static constexpr size_t FlushAuditsAtCount = 10;  // more than these do not wait

    virtual std::string ServiceName() const = 0;

    void Queue(std::shared_ptr<IAuditCommand> command);
    // Throws when the command still waits for the answer to an earlier call.
    void Execute(const std::shared_ptr<IRpcCommand>& command);
    void Flush();

    void OnPause() override { Flush(); }
    void Update(double seconds) override;

  private:
    using Awaiting = std::shared_ptr<IRpcCommand>;

    void Enqueue(std::shared_ptr<IAuditCommand> command);
    void Process(const std::shared_ptr<IAuditCommand>& command);
    bool AddRequest(IAuditCommand& command);
    void SendBatch(const Awaiting& command, float timeoutSeconds);
    void OnResponse(int requestId, const Awaiting& command, const NetworkResponse& response);
    void ReadBatch(int requestId, const Awaiting& command, const BatchResponse& batch);

    int lastId_ = 0;  // of requests and batches alike
    std::deque<std::shared_ptr<IAuditCommand>> commands_;
    bool isProcessing_ = false;
    List<Box<Request>> requests_;
    double timeToAutoFlush_ = 0;      // none while nothing waits
    float auditsTimeoutSeconds_ = 0;  // the shortest that one of them wants
};

}  // namespace grindle
