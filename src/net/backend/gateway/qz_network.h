#pragma once

#include <deque>
#include <memory>
#include <optional>

#include "foundation/routines/tasklets.h"
#include "net/backend/gateway/network.h"

namespace grindle {

// The client of the socket gateway. Calls wait in line and go out one at a time; each answer finds
// its call by the token that both carry. A routine in the frames of the engine connects, watches
// over time-outs, and connects anew a few times before it gives up, if it may. Calls survive that.
//
// A call that gets no answer goes out again, a few times at most, and calls to other services go
// first. So one that is silent, or that brings the gateway down, holds nobody else up for long.
class QZNetwork : public INetwork {
  public:
    // The runner outlives the client.
    QZNetwork(NetworkConfiguration configuration, ITaskletRunner& tasklets,
              const Clock& clock = SystemClock());
    ~QZNetwork() override;

    NetworkCallPtr Send(ClientServerMessageHeader header, std::vector<uint8_t> payload,
                        NetworkResponseListener listener) override;
    // Connects, unless there is a connection or an attempt at one.
    void Connect() override;
    void Disconnect() override;
    void Pause() override { paused_ = true; }
    void Resume() override { paused_ = false; }
    bool FlushCallsBlocking(double secondsGiven, bool processResponses) override;

    int NumberOfRequestsInQueue() const override;
    NetworkState State() const override;

    // How to reach the gateway; redirects change it.
    const NetworkConfiguration& Configuration() const { return configuration_; }

  private:
    struct InboundMessage {
        NetworkCallPtr call;  // that it answers; none for a push message
        NetworkResponse response;
    };

    Routine Run();
    void CountLife();
    double SecondsUntilRetry() const;
    void Open();
    void CloseConnection();
    void CloseForRetry();
    bool MayGiveUp() const { return !Listener || Listener->MayGiveUp(); }
    void GiveUp();
    void EndAwaited();

    void Watch();
    bool IsLost(UtcTime now);
    void CheckAnswer(UtcTime now);
    void PutBack();
    void TellOfConnection();
    void QueuePing(UtcTime now);
    void Ping(std::chrono::milliseconds timeOut);
    void SendNext();
    bool ReceiveNext();
    void Accept(NetworkResponse response);
    NetworkCallPtr TakeAnswered(const std::string& token);
    void Redirect(const ServerClientMessageHeader& header);
    void Deliver();
    void Deliver(InboundMessage& message);

    NetworkConfiguration configuration_;
    ITaskletRunner& tasklets_;
    const Clock& clock_;
    TaskletPtr routine_;
    bool paused_ = false;

    std::unique_ptr<NetworkConnection> connection_;
    UtcTime lastActivity_;  // of the connection
    std::string errorMessage_;
    NetworkErrorType error_ = NetworkErrorType::UNKNOWN;
    int retries_ = 0;
    std::optional<Ticks> connectedAt_;  // counted from the start of the device
    bool isRedirected_ = false;
    int shortLives_ = 0;  // of connections, one after the other
    // What was told since the last Connect.
    bool sentConnectedEvent_ = false;
    bool sendReconnectEvent_ = false;

    int lastUid_ = 0;
    std::deque<NetworkCallPtr> outbound_;
    NetworkCallPtr current_;  // sent, and not answered yet
    bool hasHeard_ = false;   // anything at all since it was sent
    std::deque<InboundMessage> inbound_;
    UtcTime lastSend_;
    UtcTime lastReceive_;
};

}  // namespace grindle
