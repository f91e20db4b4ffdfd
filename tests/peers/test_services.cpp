#include "peers/test_services.h"

namespace grindle {

TestServices::TestServices(int port, double speed) : matches(speed), web(switches, port) {
    matches.udpAddress = "127.0.0.1:" + std::to_string(udp.Port());
    matches.tcpAddress = "127.0.0.1:" + std::to_string(tcp.Port());
    matches.url = gameWeb.url = web.Url();
    farm.url = web.Url();
    for (IGatewayService* service : std::initializer_list<IGatewayService*>{
             &ping, &users, &game, &notifications, &allianceCalls, &guildCalls}) {
        gateway.Add(*service);
    }
    gateway.onPresence = [this](const std::string& varnel, bool isThere) {
        guilds.SetOnline(varnel, isThere);
        if (!isThere) guilds.SetMatch(varnel, "");
    };
    matches.onPlace = [this](const std::string& varnel, const std::string& room) {
        guilds.SetMatch(varnel, room);
    };
    matches.onMessage = [this](std::span<const uint8_t> payload) {
        accounts.Watch("relay", payload);
    };
    web.onRequest = [this](const std::string& step, std::string_view request) {
        accounts.Watch(step, {reinterpret_cast<const uint8_t*>(request.data()), request.size()});
    };
    for (IWebService* service : std::initializer_list<IWebService*>{
             this, &gameWeb, &matches, &leaderboards, &events, &farm}) {
        web.Add(*service);
    }
}

void TestServices::EndWhatIsToEnd() {
    const auto take = [this](const char* step) {
        const bool ends = switches.Of(step).ends;
        if (ends) switches.Set(step);
        return ends;
    };
    if (take("guild-season")) guilds.EndSeason();
    if (take("guild-day")) guilds.EndDay();
}

void TestServices::Work() {
    Work(SteadyTime::clock::now() - last_);
}

void TestServices::Work(std::chrono::duration<double> passed) {
    last_ = SteadyTime::clock::now();
    EndWhatIsToEnd();
    udp.silent = switches.Of("relay").silent;
    matches.noticesAfter = switches.Of("relay").notices;
    const Trouble& door = switches.Of("connect");
    tls.manner = door.silent     ? TlsFront::Manner::Silent
                 : door.hangUp   ? TlsFront::Manner::HangsUp
                 : door.stranger ? TlsFront::Manner::Stranger
                                 : TlsFront::Manner::Honest;
    web.Work();
    gateway.Work();
    udp.Work();
    tcp.Work();
    matches.Work(std::chrono::duration_cast<SteadyTime::duration>(passed));
}

std::map<std::string, std::string> TestServices::Settings() const {
    return {{"GRINDLE_GATEWAY", "localhost:" + std::to_string(tls.Port())},
            {"GRINDLE_GAME_URL", web.Url()},
            {"GRINDLE_LEADERBOARDS_URL", web.Url()},
            {"GRINDLE_MATCHMAKING_URL", web.Url()},
            {"GRINDLE_MULTIPLAYER_URL", web.Url()},
            {"GRINDLE_EVENT_STREAM", "events"},
            {"GRINDLE_EVENT_POOL", "us-east-1:visitors"},
            {"GRINDLE_EVENT_TEST_URL", web.Url()},
            {"SSL_CERT_FILE", tls.CertificateFile()}};
}

std::optional<std::string> TestServices::Answer(const std::string& path, const std::string& body) {
    if (path == "/switch") {
        switches.Set(body);
        return "ok\n";
    }
    if (path == "/tokens") {
        std::string steps;
        for (const std::string& step : accounts.StepsWithTokens()) steps += step + "\n";
        return steps;
    }
    constexpr std::string_view kPush = "/push/";
    if (!path.starts_with(kPush)) return {};
    const std::string who = path.substr(kPush.size());
    const size_t slash = std::min(who.find('/'), who.size());
    gateway.Push(who.substr(0, slash), who.substr(std::min(slash + 1, who.size())),
                 {body.begin(), body.end()});
    return "ok\n";
}

}  // namespace grindle
