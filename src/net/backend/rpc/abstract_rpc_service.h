#pragma once

#include <deque>
#include <map>
#include <memory>
#include <string>

#include "net/backend/rpc/rpc_command.h"
#include "net/backend/rpc/rpc_services.h"

namespace grindle {

// A service that takes its calls in batches. What wants no answer waits a little for company; a
// command that wants one leaves at once, with all that waits. Each hears itself what went wrong.
class AbstractRpcService : public IRpcService {
  public:
    static constexpr double FlushAuditDelaySeconds = 5;
    static constexpr size_t FlushAuditsAtCount = 10;  // more than these do not wait

    virtual std::string ServiceName() const = 0;

    void Queue(std::shared_ptr<IAuditCommand> command);
    // Sends a command; throws when it still waits for the answer to an earlier call.
    void Execute(const std::shared_ptr<IRpcCommand>& command);
    void Flush();
    // Whether the service works: not once it has been silent for some seconds, or has answered with
    // nonsense, until it does better.
    bool IsWorking() const { return !hasFailed_ && silence_ < kLongSilence; }

    void OnPause() override { Flush(); }
    void Update(double seconds) override;

  private:
    static constexpr double kLongSilence = 4;
    using CommandsById = std::map<int, std::shared_ptr<IAuditCommand>>;

    void Enqueue(std::shared_ptr<IAuditCommand> command);
    void Process(const std::shared_ptr<IAuditCommand>& command);
    bool AddRequest(const std::shared_ptr<IAuditCommand>& command);
    void SendBatch(float timeoutSeconds);
    void EndSilence(bool hasFailed);
    void OnResponse(CommandsById commands, const NetworkResponse& response);
    static void ReadBatch(CommandsById& commands, const BatchResponse& batch);
    static void Fail(const CommandsById& commands, int code, const std::string& message);

    int lastId_ = 0;  // of requests and batches alike
    std::deque<std::shared_ptr<IAuditCommand>> commands_;
    bool isProcessing_ = false;
    List<Box<Request>> requests_;
    CommandsById requested_;          // the commands by these requests
    double timeToAutoFlush_ = 0;      // none while nothing waits
    float auditsTimeoutSeconds_ = 0;  // the shortest that one of them wants
    int unanswered_ = 0;              // batches without an answer
    double silence_ = 0;              // seconds since it has owed an answer
    bool hasFailed_ = false;
};

}  // namespace grindle
