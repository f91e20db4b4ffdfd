#pragma once

#include "foundation/signals/signal.h"
#include "net/backend/gateway/network_call.h"
#include "net/backend/gateway/network_connection.h"

namespace grindle {

enum class NetworkErrorType { UNKNOWN, DISCONNECT, TIMEOUT, DECODE };

// A listener learns of the connection as a whole, not of each attempt.
class NetworkListener {
  public:
    virtual ~NetworkListener() = default;
    virtual void OnNetworkConnected() = 0;
    // The connection is gone for good, or until somebody connects again.
    virtual void OnNetworkDisconnected() = 0;
    // Whether the client may give up now. If not, it goes on trying.
    virtual bool MayGiveUp() const { return true; }
    // Why the client gave up; told after OnNetworkDisconnected.
    virtual void OnFatalError(NetworkErrorType error) = 0;
};

// The way to the gateway, as services see it.
class INetwork : public Live {
  public:
    // Each call waits for its turn, also while there is no connection.
    virtual NetworkCallPtr Send(ClientServerMessageHeader header, std::vector<uint8_t> payload,
                                NetworkResponseListener listener) = 0;

    virtual void Connect() = 0;
    virtual void Disconnect() = 0;
    virtual void Pause() = 0;
    virtual void Resume() = 0;
    // Holds the program until everything is sent and answered, at most for that long. Returns
    // whether it is.
    virtual bool FlushCallsBlocking(double secondsGiven, bool processResponses) = 0;

    virtual int NumberOfRequestsInQueue() const = 0;
    virtual NetworkState State() const = 0;

    NetworkListener* Listener = nullptr;
    // Messages of the gateway that answer no call.
    Signal<const NetworkResponse&> OnPushMessageReceived;
    // Both tell the time of the last message, so that one can ask for what was missed since.
    Signal<UtcTime> OnNetworkCloseForRetry;
    Signal<UtcTime> OnNetworkConnectedAfterRetry;
};

}  // namespace grindle
