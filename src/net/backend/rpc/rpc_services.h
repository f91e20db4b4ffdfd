#pragma once

#include <string>
#include <vector>

#include "net/backend/gateway/network.h"
#include "net/backend/rpc/rpc.h"

namespace grindle {

class RpcServices;

// The ticket that the login has given. Everything that is sent carries it.
struct AuthTicket {
    std::string Ticket;
    std::string Varnel;  // the account's id
    std::string Ruvel;   // the device's token, with which it logs in

    bool Authorised() const { return !Ticket.empty(); }
    // The ticket for logs, so without any secret.
    std::string ToString() const;
};

// One service behind the gateway.
class IRpcService : public Live {
  public:
    virtual void OnPause() {}
    virtual void Update(double seconds) { (void)seconds; }

    Weak<RpcServices> Parent;  // once it is registered
};

// Whoever owns the connection: he judges what the gateway says in the name of a service, and tells
// the player what concerns all of them.
class IRpcServicesHandler : public NetworkListener {
  public:
    // Judges a message by its header; false when its payload is not to be read.
    virtual bool ReceiveServerClientHeader(std::string_view service,
                                           const NetworkResponse& response) = 0;
};

struct RpcServicesConfig {
    bool Mocked = false;  // nothing is sent, commands answer themselves
    double DefaultSecondsGivenToPause = 5;
};

// The services that share one way to the gateway.
class RpcServices : public Live {
  public:
    // The network and the handler outlive this, and so do the services.
    RpcServices(INetwork& network, IRpcServicesHandler& handler, RpcServicesConfig config);
    ~RpcServices() override { network_.Listener = nullptr; }

    // Adds a service; throws when one of the same class is there already.
    void Register(IRpcService& service);

    void Connect();
    // Sends what waits, for at most that long; a negative time stands for the usual one.
    void Pause(double secondsGivenToFlush);
    void Resume() { network_.Resume(); }
    void Disconnect(double secondsGivenToFlush);
    // To be called once a frame, with how long it took on the engine's clock.
    void Update(double seconds);

    // A header with all that every message carries, but for the service's name.
    ClientServerMessageHeader CreateClientServerHeader();
    NetworkCallPtr Send(ClientServerMessageHeader header, std::vector<uint8_t> payload,
                        NetworkResponseListener listener) {
        return network_.Send(std::move(header), std::move(payload), std::move(listener));
    }

    INetwork& Network() { return network_; }
    IRpcServicesHandler& Handler() { return handler_; }

    RpcServicesConfig Config;
    AuthTicket Authentication;

  private:
    INetwork& network_;
    IRpcServicesHandler& handler_;
    std::vector<IRpcService*> services_;
};

}  // namespace grindle
