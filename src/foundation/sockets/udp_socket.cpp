/*
 * Opens one datagram socket, binds it at once and moves single datagrams through it. Send and
 * Receive each make one system call and then sort errno: reasons that pass by themselves end the
 * call quietly, others throw.
 */
#include "foundation/sockets/udp_socket.h"

#include <netinet/in.h>

#include <cerrno>

#include "foundation/sockets/socket_error.h"

namespace grindle {

UdpSocket::UdpSocket(const SocketAddress& local)
    : socket_(socket(local.Family(), SOCK_DGRAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0)) {
    // When socket() has failed, bind is skipped, so errno still tells of the first failure.
    if (!socket_ || bind(socket_.Number(), local.Data(), local.Size()) != 0) {
        throw SocketError("Cannot open a UDP socket", errno);
    }
}

UdpSocket UdpSocket::ForPeersLike(const SocketAddress& peer) {
    // The unspecified address has to be of the peer's family, because a socket sends only to
    // addresses of its own.
    return UdpSocket(*SocketAddress::Parse(peer.Family() == AF_INET ? "0.0.0.0" : "::", 0));
}

void UdpSocket::Send(const SocketAddress& to, std::span<const uint8_t> datagram) {
    const ssize_t sent = sendto(socket_.Number(), datagram.data(), datagram.size(), MSG_NOSIGNAL,
                                to.Data(), to.Size());
    if (sent >= 0 || errno == EAGAIN || errno == ENOBUFS || errno == EINTR) return;
    throw SocketError("Cannot send a datagram", errno);
}

std::optional<UdpSocket::Received> UdpSocket::Receive(std::span<uint8_t> target) {
    sockaddr_storage sender;
    socklen_t senderSize = sizeof sender;
    auto* address = reinterpret_cast<sockaddr*>(&sender);
    const ssize_t size =
        recvfrom(socket_.Number(), target.data(), target.size(), 0, address, &senderSize);
    // Zero is a result too: a datagram may be empty. recvfrom has by now changed senderSize from
    // the room offered to the address's real size.
    if (size >= 0) return Received{{address, senderSize}, static_cast<size_t>(size)};
    if (errno == EAGAIN || errno == EINTR) return std::nullopt;
    throw SocketError("Cannot receive datagrams", errno);
}

SocketAddress UdpSocket::LocalAddress() const {
    sockaddr_storage address{};
    socklen_t size = sizeof address;
    getsockname(socket_.Number(), reinterpret_cast<sockaddr*>(&address), &size);
    return {reinterpret_cast<sockaddr*>(&address), size};
}

}  // namespace grindle
