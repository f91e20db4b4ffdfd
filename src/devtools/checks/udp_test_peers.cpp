/*
 * Provides an echo server and a client over UDP, each with a thread that listens while the object
 * lives. Both threads run the ListenTo loop, which waits for a datagram or a stop and then lets
 * Echo or Receive take it. The client sends on its caller's thread, through the same socket that
 * its own thread reads. What happens goes into one log, which locks itself and has to outlive both
 * peers, as they hold it by reference.
 */
#include "devtools/checks/udp_test_peers.h"

#include <netdb.h>
#include <netinet/in.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <random>

#include "foundation/sockets/socket_error.h"
#include "foundation/sockets/socket_waiter.h"
#include "foundation/time/time_form.h"

namespace grindle {
namespace {

// The wait takes a deadline; passing this one merely leads to another round of the loop.
constexpr std::chrono::hours kAnyTime{1};

// A numeric address needs no lookup. A name is looked up for two seconds at most, and the first
// address found is taken.
SocketAddress Find(const std::string& address, int port) {
    if (const auto numeric = SocketAddress::Parse(address, port)) return *numeric;
    constexpr std::chrono::seconds kPatience{2};
    return FindAddresses(address, port, {}, SteadyTime::clock::now() + kPatience).front();
}

std::string Now() {
    return LocalText("%H:%M:%S", SystemClock().UtcNow());
}

// Forbids fragments: a datagram that does not fit through the network whole shall get lost, and not
// be cut.
void ForbidFragments(const UdpSocket& socket, int family) {
    // With this setting Linux marks datagrams as not to be fragmented, and refuses to send one
    // that is larger than the path is known to carry. The option differs between IPv4 and IPv6,
    // but the value is the same.
    const int way = IP_PMTUDISC_DO;
    if (family == AF_INET) {
        setsockopt(socket.Descriptor().Number(), IPPROTO_IP, IP_MTU_DISCOVER, &way, sizeof way);
    } else {
        setsockopt(socket.Descriptor().Number(), IPPROTO_IPV6, IPV6_MTU_DISCOVER, &way, sizeof way);
    }
}

// Receives until the thread shall stop. What goes wrong is told, and the next datagram may do
// better.
template <class Take>
void ListenTo(const UdpSocket& socket, std::stop_token stop, UdpTestLog& log, const char* who,
              Take take) {
    // One buffer serves all rounds. It has room for the largest datagram, since UDP drops whatever
    // does not fit into the space given.
    std::vector<uint8_t> space(UdpTestClient::kLargestDatagram);
    const SocketWaiter waiter(stop);
    while (!stop.stop_requested()) {
        waiter.Wait(socket.Descriptor(), SocketWaiter::CanRead,
                    SteadyTime::clock::now() + kAnyTime);
        try {
            // The wait may have ended because of the stop, and then nothing is to be read.
            if (!stop.stop_requested()) take(std::span(space));
        } catch (const SocketError& error) {
            log.Add(std::string(who) + " Error reading SocketError: " + error.what());
        }
    }
    log.Add(std::string(who) + " closed.");
}

}  // namespace

void UdpTestLog::Add(std::string line) {
    const std::lock_guard lock(mutex_);
    lines_.push_back(std::move(line));
}
void UdpTestLog::Clear() {
    const std::lock_guard lock(mutex_);
    lines_.clear();
}
// Copies the lines while the lock is held, so the caller can use them freely. After "a", "b" and
// "c", a count of 2 gives "c" and "b"; a count beyond the size gives all lines.
std::vector<std::string> UdpTestLog::Last(size_t count) const {
    const std::lock_guard lock(mutex_);
    return {lines_.rbegin(),
            lines_.rbegin() + static_cast<ptrdiff_t>(std::min(count, lines_.size()))};
}

// The number in front is the full size, even if the list is cut after ten bytes. Bytes have no
// leading zero: 72 and 5 become "2 bytes [48,5]".
std::string ToHaxString(std::span<const uint8_t> bytes) {
    constexpr size_t kMost = 10;
    std::string list;
    for (const uint8_t byte : bytes.first(std::min(bytes.size(), kMost))) {
        char text[8];
        std::snprintf(text, sizeof text, "%s%X", list.empty() ? "" : ",", byte);
        list += text;
    }
    return std::to_string(bytes.size()) + " bytes [" + list + "]";
}

std::string ToHaxString(const SocketAddress& address) {
    char host[NI_MAXHOST] = "?";
    // The numeric form avoids a name lookup, which could take long. If the call fails, the host
    // stays "?".
    getnameinfo(address.Data(), address.Size(), host, sizeof host, nullptr, 0, NI_NUMERICHOST);
    return std::string(host) + ":" + std::to_string(address.Port());
}

// --- The server

UdpTestServer::UdpTestServer(UdpTestLog& log, int port)
    : log_(log), socket_(*SocketAddress::Parse("0.0.0.0", port)) {
    // The thread starts once the log and the socket are there. It is the last member, so it is
    // also destroyed before the socket that it reads.
    thread_ = Thread([this](std::stop_token stop) { Run(std::move(stop)); });
}

void UdpTestServer::Run(std::stop_token stop) {
    log_.Add("[Server] started...");
    ListenTo(socket_, std::move(stop), log_, "[Server]", [this](auto space) { Echo(space); });
}

void UdpTestServer::Echo(std::span<uint8_t> space) {
    const auto received = socket_.Receive(space);
    if (!received) return;
    // Only the part that was filled goes back; the rest of the space may hold bytes of earlier
    // datagrams.
    const std::span<const uint8_t> datagram = space.first(received->size);
    const std::string what = "[Server] Received " + ToHaxString(datagram) + " from " +
                             ToHaxString(received->sender) + " @ " + Now();
    // A server does not answer another one: they would go on for ever.
    if (received->sender.Port() == kPort) return log_.Add(what + " ignored, as it is a server.");
    log_.Add(what + " responding...");
    socket_.Send(received->sender, datagram);
}

// --- The client

UdpTestClient::UdpTestClient(UdpTestLog& log, const std::string& address, int port, bool connect)
    : log_(log), target_(Find(address, port)), socket_(UdpSocket::ForPeersLike(target_)) {
    ForbidFragments(socket_, target_.Family());
    // The parameter hides the function's name, hence the leading colons. Connecting a UDP socket
    // sends nothing: it fixes the peer, and the system then keeps datagrams from others away.
    if (connect && ::connect(socket_.Descriptor().Number(), target_.Data(), target_.Size()) != 0) {
        throw SocketError("Cannot connect", errno);
    }
    // The flag is captured by value, since the constructor's parameter is gone while the thread
    // still runs.
    thread_ = Thread([this, connect](std::stop_token stop) {
        log_.Add("[Client] TestClient started...");
        if (connect) log_.Add("[Client] TestClient connected.");
        Run(std::move(stop));
    });
}

void UdpTestClient::Run(std::stop_token stop) {
    ListenTo(socket_, std::move(stop), log_, "[Client]", [this](auto space) { Receive(space); });
}

void UdpTestClient::Receive(std::span<uint8_t> space) {
    const auto received = socket_.Receive(space);
    if (!received) return;
    log_.Add("[Client] Received " + ToHaxString(space.first(received->size)) + " from " +
             ToHaxString(received->sender) + " @ " + Now());
}

// Sends plain ASCII. "né" in UTF-8 is 6E C3 A9: the first byte stays, C3 becomes "?", and A9 is
// skipped as a continuation, so two bytes go out.
void UdpTestClient::Send(std::string_view text) {
    std::vector<uint8_t> bytes;
    for (const char letter : text) {
        const auto byte = static_cast<uint8_t>(letter);
        if ((byte & 0xC0) == 0x80) continue;  // a letter is "?" once, however many bytes it has
        bytes.push_back(byte < 0x80 ? byte : uint8_t{'?'});
    }
    Send(bytes);
}

void UdpTestClient::SendBytes(size_t count) {
    std::random_device random;
    // More than fits into one datagram is cut to the largest size, not split up.
    std::vector<uint8_t> bytes(std::min(count, kLargestDatagram));
    for (uint8_t& byte : bytes) byte = static_cast<uint8_t>(random() % 255);
    Send(bytes);
}

void UdpTestClient::Send(std::span<const uint8_t> bytes) {
    log_.Add("[Client] Sending " + ToHaxString(bytes) + " to " + ToHaxString(target_));
    // A failure to send ends up in the log, and the caller does not get the exception.
    try {
        socket_.Send(target_, bytes);
    } catch (const SocketError& error) {
        log_.Add(std::string("[Client] Error sending SocketError: ") + error.what());
    }
}

}  // namespace grindle
