#pragma once

#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>
#include <poll.h>

#include <array>
#include <atomic>
#include <csignal>
#include <cstdio>
#include <list>
#include <memory>
#include <string>
#include <thread>

#include "foundation/sockets/socket_error.h"
#include "foundation/threads/thread.h"
#include "support/tcp_listener.h"
#include "support/temporary_folder.h"

namespace grindle {

// Speaks TLS for a server on this machine that does not: it listens at a port of its own and passes
// every connection on. It proves to be "localhost" with a certificate that it made itself; clients
// trust it once the environment names that as SSL_CERT_FILE.
class TlsFront {
  public:
    explicit TlsFront(int plainPort, int port = 0)
        : plainPort_(plainPort),
          context_(Introduce(CertificateFile())),
          stranger_(Introduce(folder_ / "stranger.pem")),
          listener_(port) {
        std::signal(SIGPIPE, SIG_IGN);  // a client may be gone while it gets something
        thread_ = Thread([this](const std::stop_token& stop) {
            const SocketWaiter waiter(stop);
            while (listener_.WaitForSomebody(waiter)) {
                connections_.emplace_back(
                    [this, socket = std::make_shared<FileDescriptor>(listener_.Accept())](
                        const std::stop_token& end) {
                        try {
                            PassOn(*socket, end);
                        } catch (const SocketError&) {  // the server has hung up
                        }
                    });
            }
        });
    }

    // How the front treats clients to come.
    enum class Manner { Honest, Stranger, Silent, HangsUp };  // a stranger proves to be nobody
    std::atomic<Manner> manner{Manner::Honest};

    int Port() const { return listener_.Port(); }
    std::string CertificateFile() const { return folder_ / "certificate.pem"; }

  private:
    using Context = std::unique_ptr<SSL_CTX, decltype(&SSL_CTX_free)>;

    // Makes an identity with a certificate for "localhost", which goes into the file.
    static Context Introduce(const std::string& certificateFile) {
        Context context(SSL_CTX_new(TLS_server_method()), &SSL_CTX_free);
        const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(EVP_EC_gen("P-256"),
                                                                      &EVP_PKEY_free);
        const std::unique_ptr<X509, decltype(&X509_free)> certificate(X509_new(), &X509_free);
        X509_set_version(certificate.get(), X509_VERSION_3);
        X509_set_pubkey(certificate.get(), key.get());
        constexpr long kWeek = 7 * 24 * 3600;  // clocks may be wrong, and services run for days
        X509_gmtime_adj(X509_getm_notBefore(certificate.get()), -kWeek);
        X509_gmtime_adj(X509_getm_notAfter(certificate.get()), kWeek);
        X509_NAME* name = X509_get_subject_name(certificate.get());
        X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC,
                                   reinterpret_cast<const unsigned char*>("localhost"), -1, -1, 0);
        X509_set_issuer_name(certificate.get(), name);
        X509_EXTENSION* host =
            X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "DNS:localhost");
        X509_add_ext(certificate.get(), host, -1);
        X509_EXTENSION_free(host);
        X509_sign(certificate.get(), key.get(), EVP_sha256());

        SSL_CTX_use_certificate(context.get(), certificate.get());
        SSL_CTX_use_PrivateKey(context.get(), key.get());
        std::FILE* file = std::fopen(certificateFile.c_str(), "w");
        PEM_write_X509(file, certificate.get());
        std::fclose(file);
        return context;
    }

    void PassOn(const FileDescriptor& socket, const std::stop_token& stop) {
        // No wait below is longer than this, whatever the client does.
        const timeval limit{1, 0};
        setsockopt(socket.Number(), SOL_SOCKET, SO_RCVTIMEO, &limit, sizeof limit);
        setsockopt(socket.Number(), SOL_SOCKET, SO_SNDTIMEO, &limit, sizeof limit);
        const std::unique_ptr<SSL, decltype(&SSL_free)> tls(SSL_new(context_.get()), &SSL_free);
        SSL_set_fd(tls.get(), socket.Number());
        if (manner == Manner::HangsUp) return;
        while (manner == Manner::Silent && !stop.stop_requested()) {
            std::this_thread::sleep_for(std::chrono::milliseconds(20));
        }
        if (manner == Manner::Stranger) SSL_set_SSL_CTX(tls.get(), stranger_.get());
        if (SSL_accept(tls.get()) != 1) return;

        const SocketWaiter waiter(stop);
        const SteadyTime soon = SteadyTime::clock::now() + std::chrono::seconds(1);
        TcpStream plain = TcpStream::Connect("127.0.0.1", plainPort_, waiter, soon);
        std::array<uint8_t, 4096> bytes;
        std::vector<uint8_t> toServer;
        while (!stop.stop_requested()) {
            pollfd watched[] = {{socket.Number(), POLLIN, 0}, {plain.Socket().Number(), POLLIN, 0}};
            // A message may be here already while the socket has nothing new.
            const bool pending = SSL_pending(tls.get()) > 0;
            poll(watched, 2, pending || !toServer.empty() ? 1 : 20);
            if (pending || watched[0].revents != 0) {
                const int count = SSL_read(tls.get(), bytes.data(), bytes.size());
                if (count <= 0) return;
                toServer.insert(toServer.end(), bytes.begin(), bytes.begin() + count);
            }
            toServer.erase(toServer.begin(), toServer.begin() + plain.Write(toServer));
            const size_t count = plain.Read(bytes);
            if (plain.Ended()) return;
            if (count > 0 && SSL_write(tls.get(), bytes.data(), static_cast<int>(count)) <= 0)
                return;
        }
    }

    const int plainPort_;
    const TemporaryFolder folder_;
    const Context context_;
    const Context stranger_;  // whom nobody trusts
    const TcpListener listener_;
    std::list<Thread> connections_;  // touched by the thread below alone
    Thread thread_;
};

}  // namespace grindle
