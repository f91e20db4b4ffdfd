/*
 * Connects a TCP socket, wraps it in TLS on request, and reads and writes without blocking.
 * StartTls has to finish before the first Read or Write of a secured stream, since both choose the
 * TLS path by tls_ being set. Both give 0 when nothing can move now, and the caller waits and
 * comes again; real failures are thrown.
 */
#include "foundation/sockets/tcp_stream.h"

#include <fcntl.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <openssl/err.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>
#include <sys/socket.h>

#include <algorithm>
#include <cerrno>
#include <csignal>

#include "foundation/sockets/socket_address.h"
#include "foundation/sockets/socket_error.h"

namespace grindle {
namespace {

void WaitFor(const FileDescriptor& socket, int events, const SocketWaiter& waiter,
             SteadyTime until) {
    // A stop also gives 0 and so leaves here as a time-out.
    if (waiter.Wait(socket, events, until) == 0) throw SocketTimeOut("No answer in time");
}

FileDescriptor ConnectTo(const SocketAddress& address, const SocketWaiter& waiter,
                         SteadyTime until) {
    FileDescriptor made(socket(address.Family(), SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0));
    if (!made) throw SocketError("Cannot open a TCP socket", errno);
    if (connect(made.Number(), address.Data(), address.Size()) != 0 && errno != EINPROGRESS) {
        throw SocketError("Cannot connect", errno);
    }
    // The socket turns writable when the attempt is over, well or badly; SO_ERROR then says which.
    WaitFor(made, SocketWaiter::CanWrite, waiter, until);
    int error = 0;
    socklen_t size = sizeof error;
    getsockopt(made.Number(), SOL_SOCKET, SO_ERROR, &error, &size);
    if (error != 0) throw SocketError("Cannot connect", error);
    return made;
}

// The TLS library writes in a way that ends the whole program when the other side is gone, unless
// the program says that it can live with that.
void LiveWithBrokenPipes() {
    struct sigaction current {};
    sigaction(SIGPIPE, nullptr, &current);
    if (current.sa_handler == SIG_DFL) std::signal(SIGPIPE, SIG_IGN);
}

std::string WhatTlsSays(SSL* tls) {
    const long verdict = SSL_get_verify_result(tls);
    if (verdict != X509_V_OK) return X509_verify_cert_error_string(verdict);
    const char* reason = ERR_reason_error_string(ERR_peek_last_error());
    return reason ? reason : "connection lost";
}

}  // namespace

void TcpStream::TlsDeleter::operator()(SSL* tls) const {
    SSL_free(tls);
}

TcpStream::TcpStream(FileDescriptor socket) : socket_(std::move(socket)) {
    const int on = 1;
    setsockopt(socket_.Number(), IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    // Read and Write rely on this: a blocking call would hold up the thread.
    fcntl(socket_.Number(), F_SETFL, fcntl(socket_.Number(), F_GETFL) | O_NONBLOCK);
}

TcpStream TcpStream::Connect(const std::string& host, int port, const SocketWaiter& waiter,
                             SteadyTime until) {
    // An address that does not answer, as happens with IPv6, must not use up the time of the
    // others. One that was only slow gets the rest of the time when the last one fails at once.
    constexpr std::chrono::milliseconds kForAllButTheLast(500);
    const std::vector<SocketAddress> addresses = FindAddresses(host, port, waiter.Stop(), until);
    const SocketAddress* slow = nullptr;
    // With three addresses the first two get half a second each at most, and the last all that
    // remains.
    for (size_t i = 0; i + 1 < addresses.size(); ++i) {
        try {
            const SteadyTime end = SystemClock().SteadyNow() + kForAllButTheLast;
            return TcpStream(ConnectTo(addresses[i], waiter, std::min(end, until)));
        } catch (const SocketTimeOut&) {
            if (!slow) slow = &addresses[i];
        } catch (const SocketError&) {
        }
    }
    try {
        return TcpStream(ConnectTo(addresses.back(), waiter, until));
    } catch (const SocketTimeOut&) {
        // The last address had all the time there was, so none is left for the slow one.
        throw;
    } catch (const SocketError&) {
        if (!slow) throw;
    }
    return TcpStream(ConnectTo(*slow, waiter, until));
}

void TcpStream::StartTls(const std::string& host, const SocketWaiter& waiter, SteadyTime until) {
    LiveWithBrokenPipes();
    // SSL_new takes its own share of the context, so this one may go at the end of the function.
    const std::unique_ptr<SSL_CTX, decltype(&SSL_CTX_free)> context(
        SSL_CTX_new(TLS_client_method()), &SSL_CTX_free);
    SSL_CTX_set_min_proto_version(context.get(), TLS1_2_VERSION);
    SSL_CTX_set_default_verify_paths(context.get());
    SSL_CTX_set_verify(context.get(), SSL_VERIFY_PEER, nullptr);
    // A peer who hangs up without the farewell of TLS has hung up all the same.
    SSL_CTX_set_options(context.get(), SSL_OP_IGNORE_UNEXPECTED_EOF);
    // A write may take just a part, and the repeat of an unfinished one may come from another
    // place in memory, as happens when a caller's buffer grows in between.
    SSL_CTX_set_mode(context.get(),
                     SSL_MODE_ENABLE_PARTIAL_WRITE | SSL_MODE_ACCEPT_MOVING_WRITE_BUFFER);

    tls_.reset(SSL_new(context.get()));
    X509_VERIFY_PARAM* wanted = SSL_get0_param(tls_.get());
    // A numeric host is checked against the addresses in the certificate. A name is checked as a
    // name and also sent to the server, which may choose its certificate by it.
    if (X509_VERIFY_PARAM_set1_ip_asc(wanted, host.c_str()) != 1) {  // not a numeric address
        SSL_set1_host(tls_.get(), host.c_str());
        SSL_set_tlsext_host_name(tls_.get(), host.c_str());
    }
    SSL_set_fd(tls_.get(), socket_.Number());
    for (;;) {
        // SSL_get_error also looks at the thread's error queue, where an old entry would turn a
        // mere wait into a failure.
        ERR_clear_error();
        const int result = SSL_connect(tls_.get());
        if (result == 1) return;
        const int needed = NeededByTls(result);
        if (needed == 0) throw SocketError("TLS: connection lost");
        WaitFor(socket_, needed, waiter, until);
    }
}

// Sorts a call that did not succeed: the event to wait for, 0 when the peer has said goodbye, an
// exception for the rest.
int TcpStream::NeededByTls(int result) const {
    switch (SSL_get_error(tls_.get(), result)) {
        case SSL_ERROR_WANT_READ:
            return SocketWaiter::CanRead;
        case SSL_ERROR_WANT_WRITE:
            return SocketWaiter::CanWrite;
        case SSL_ERROR_ZERO_RETURN:
            return 0;
        default:
            throw SocketError("TLS: " + WhatTlsSays(tls_.get()));
    }
}

// The target must have room: recv with no space returns 0, which would count as the end. A 0 from
// here means nothing yet or the end, and ended_ tells which.
size_t TcpStream::Read(std::span<uint8_t> target) {
    if (tls_) {
        size_t count = 0;
        ERR_clear_error();
        const int result = SSL_read_ex(tls_.get(), target.data(), target.size(), &count);
        if (result != 1 && NeededByTls(result) == 0) ended_ = true;
        return count;
    }
    const ssize_t count = recv(socket_.Number(), target.data(), target.size(), 0);
    if (count > 0) return static_cast<size_t>(count);
    if (count == 0) ended_ = true;
    if (count < 0 && errno != EAGAIN && errno != EINTR) throw SocketError("Cannot read", errno);
    return 0;
}

size_t TcpStream::Write(std::span<const uint8_t> bytes) {
    if (bytes.empty()) return 0;
    if (tls_) {
        size_t count = 0;
        ERR_clear_error();
        const int result = SSL_write_ex(tls_.get(), bytes.data(), bytes.size(), &count);
        // Called for its exception alone; a wish to wait leaves count at 0.
        if (result != 1) NeededByTls(result);
        return count;
    }
    // MSG_NOSIGNAL spares the plain path the signal that LiveWithBrokenPipes deals with for TLS.
    const ssize_t count = send(socket_.Number(), bytes.data(), bytes.size(), MSG_NOSIGNAL);
    if (count >= 0) return static_cast<size_t>(count);
    if (errno != EAGAIN && errno != EINTR) throw SocketError("Cannot write", errno);
    return 0;
}

}  // namespace grindle
