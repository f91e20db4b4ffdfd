#include <charconv>
#include <cstring>
#include <iostream>
#include <thread>

#include "net/match/support/udp_front.h"
#include "peers/tcp_fronts.h"
#include "support/tls_front.h"

namespace grindle {
namespace {

constexpr const char* kHelp = R"(The other side of matches, for tests and for trying things out:
finds matches over HTTP and is the relay that they are played on. Listens on this device only.

    --port NUMBER       for HTTP; a free one unless told
    --speed FACTOR      how much faster than real time matches are played
    --tls 1             TCP inside TLS, at port 443; prints the certificate to trust

Faults of the network, for datagrams, each way:

    --delay MS          how long each is on its way
    --jitter MS         up to as much longer, so that they overtake each other
    --loss SHARE        of all datagrams, from 0 to 1; so are the next two
    --duplicated SHARE
    --truncated SHARE
    --silent-after S    nothing gets through from that many seconds after the first player on
    --silent-for S
)";

struct Settings {
    double port = 0;
    double speed = 1;
    double tls = 0;
    double delay = 0;
    double jitter = 0;
    double loss = 0;
    double duplicated = 0;
    double truncated = 0;
    double silentAfter = 0;
    double silentFor = 0;
};

struct Option {
    const char* name;
    double Settings::*member;
};
constexpr Option kOptions[] = {
    {"--port", &Settings::port},
    {"--speed", &Settings::speed},
    {"--tls", &Settings::tls},
    {"--delay", &Settings::delay},
    {"--jitter", &Settings::jitter},
    {"--loss", &Settings::loss},
    {"--duplicated", &Settings::duplicated},
    {"--truncated", &Settings::truncated},
    {"--silent-after", &Settings::silentAfter},
    {"--silent-for", &Settings::silentFor},
};

bool ReadSettings(std::span<char*> words, Settings& settings) {
    if (words.size() % 2 != 0) return false;
    for (size_t i = 0; i < words.size(); i += 2) {
        const auto option = std::ranges::find_if(
            kOptions, [&](const Option& o) { return std::strcmp(o.name, words[i]) == 0; });
        if (option == std::end(kOptions)) return false;
        const char* end = words[i + 1] + std::strlen(words[i + 1]);
        const auto read = std::from_chars(words[i + 1], end, settings.*option->member);
        if (read.ec != std::errc() || read.ptr != end) return false;
    }
    return settings.speed > 0;
}

LinkFaults FaultsOf(const Settings& settings) {
    const auto ms = [](double value) {
        return std::chrono::microseconds(static_cast<int64_t>(value * 1000));
    };
    return {.delay = ms(settings.delay),
            .jitter = ms(settings.jitter),
            .loss = settings.loss,
            .duplicated = settings.duplicated,
            .truncated = settings.truncated};
}

[[noreturn]] void Serve(const Settings& settings) {
    TestPeer peer(settings.speed);
    UdpFront udp(peer);
    TcpFront tcp(peer);
    HttpFront http(peer, static_cast<int>(settings.port));
    udp.faults = FaultsOf(settings);
    peer.udpAddress = "127.0.0.1:" + std::to_string(udp.Port());
    peer.tcpAddress = "127.0.0.1:" + std::to_string(tcp.Port());
    std::optional<TlsFront> tls;
    if (settings.tls != 0) {
        tls.emplace(tcp.Port(), 443);
        peer.tcpAddress = "localhost:443";
        std::cout << "certificate " << tls->CertificateFile() << std::endl;
    }
    std::cout << "listening 127.0.0.1:" << http.Port() << std::endl;

    std::optional<SteadyTime> firstPlayer;
    while (true) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        http.Work();
        udp.Work();
        tcp.Work();
        peer.Work();
        if (!firstPlayer && peer.HasPlayers()) firstPlayer = SteadyTime::clock::now();
        if (!firstPlayer) continue;
        const std::chrono::duration<double> played = SteadyTime::clock::now() - *firstPlayer;
        udp.silent = played.count() >= settings.silentAfter &&
                     played.count() < settings.silentAfter + settings.silentFor;
    }
}

}  // namespace
}  // namespace grindle

int main(int count, char** words) {
    grindle::Settings settings;
    if (!grindle::ReadSettings({words + 1, words + count}, settings)) {
        std::cerr << grindle::kHelp;
        return 1;
    }
    grindle::Serve(settings);
}
