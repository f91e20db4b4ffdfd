/*
 * Holds the open connections and the services that may answer them. Nothing happens between calls
 * of Work, so the owner has to call it again and again.
 */
#pragma once

#include <functional>
#include <list>
#include <string>
#include <string_view>
#include <vector>

#include "peers/tcp_client.h"
#include "peers/web/web_service.h"
#include "support/tcp_listener.h"

namespace grindle {

// Lets clients reach the services that speak HTTP.
class WebFront {
  public:
    WebFront(Switches& switches, int port) : switches_(switches), listener_(port) {}

    // Only the address is kept, so the service must outlive its use here. Services are asked in
    // the order in which they were added.
    void Add(IWebService& service) { services_.push_back(&service); }
    int Port() const { return listener_.Port(); }
    std::string Url() const { return "http://127.0.0.1:" + std::to_string(Port()); }
    void Work();

    // Told each request, before it is answered.
    std::function<void(const std::string& step, std::string_view request)> onRequest;

  private:
    struct Call {
        explicit Call(FileDescriptor socket) : client(std::move(socket)) {}
        TcpClient client;
        std::string request;
        // Once true, the call is dropped as soon as nothing is left to send.
        bool answered = false;
    };

    bool Work(Call& call);
    std::string Answer(const std::string& request, const Trouble& trouble);

    Switches& switches_;
    std::vector<IWebService*> services_;
    TcpListener listener_;
    std::list<Call> calls_;
};

}  // namespace grindle
