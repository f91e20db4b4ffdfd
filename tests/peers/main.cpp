#include <charconv>
#include <cstring>
#include <iostream>
#include <optional>
#include <thread>

#include "peers/test_services.h"

namespace grindle {
namespace {

constexpr const char* kHelp =
    R"(All services that the game talks to, for tests and for trying things
out: the gateway over TLS, the game service over HTTP, matchmaking, and the relay of matches. They
keep nothing, listen on this device only, and print the settings that lead a client to them.

    --port NUMBER       for HTTP; a free one unless told
    --switch STEP=...   makes an answer go wrong; see below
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

A step is "connect", a service of the gateway ("userservice", "gameservice", "ping"), the first part
of a path ("sync", "files", "quick", "join", "identity", "stream"), or "relay".
--switch userservice=status:4,slow:2 says what happens to its answers. While the services run, a POST
of the same text to /switch does it, and one to /push/ACCOUNT/TOKEN sends its body to whoever uses
that account. "STEP=" ends it. What the game has told about its player is at /events, and at /tokens
the steps in which devices sent what they log in with. The words:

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
    std::vector<std::string> switches;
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
        if (std::strcmp(words[i], "--switch") == 0) {
            settings.switches.emplace_back(words[i + 1]);
            continue;
        }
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
    TestServices services(static_cast<int>(settings.port), settings.speed);
    services.udp.faults = FaultsOf(settings);
    for (const std::string& text : settings.switches) services.switches.Set(text);
    std::optional<TlsFront> relayTls;
    if (settings.tls != 0) {
        relayTls.emplace(services.tcp.Port(), 443);
        services.matches.tcpAddress = "localhost:443";
        std::cout << "certificate " << relayTls->CertificateFile() << std::endl;
    }
    for (const auto& [name, value] : services.Settings()) {
        std::cout << name << "=" << value << std::endl;
    }
    std::cout << "listening 127.0.0.1:" << services.web.Port() << std::endl;

    std::optional<SteadyTime> firstPlayer;
    while (true) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        services.Work();
        if (!firstPlayer && services.matches.HasPlayers()) firstPlayer = SteadyTime::clock::now();
        if (!firstPlayer) continue;
        const std::chrono::duration<double> played = SteadyTime::clock::now() - *firstPlayer;
        services.udp.silent |= played.count() >= settings.silentAfter &&
                               played.count() < settings.silentAfter + settings.silentFor;
    }
}

}  // namespace
}  // namespace grindle

int main(int count, char** words) {
    grindle::Settings settings;
    if (!grindle::ReadSettings({words + 1, words + count}, settings)) {
        std::cerr << grindle::kHelp << grindle::Switches::Help();
        return 1;
    }
    grindle::Serve(settings);
}
