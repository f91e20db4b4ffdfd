#pragma once

#include <map>
#include <string>

#include "net/match/support/udp_front.h"
#include "peers/accounts.h"
#include "peers/gateway/gateway_services.h"
#include "peers/gateway/test_gateway.h"
#include "peers/guilds/test_guilds.h"
#include "peers/relay_front.h"
#include "peers/test_peer.h"
#include "peers/web/device_farm.h"
#include "peers/web/event_stream.h"
#include "peers/web/game_web.h"
#include "peers/web/leaderboards.h"
#include "peers/web/web_front.h"
#include "support/tls_front.h"

namespace grindle {

// All that the game talks to, in one process. A new service is a class and a member, which the
// constructor adds to the gateway or to the web front.
class TestServices : private IWebService {
  public:
    // The port is that for HTTP; a free one when it is 0. Matches are played so much faster.
    explicit TestServices(int port = 0, double speed = 1);

    // Does all that has come and is due; to be called again and again.
    void Work();
    // The same, but in matches only so much time has passed.
    void Work(std::chrono::duration<double> passed);
    // The environment that leads a client here.
    std::map<std::string, std::string> Settings() const;

    Switches switches;
    Accounts accounts;

    TestPeer matches;
    UdpFront udp{matches};
    RelayFront tcp{matches, switches};

    TestGateway gateway{accounts, switches};
    TestPing ping;
    TestUserService users{accounts};
    TestGameService game;

    TestTopics topics{gateway};
    TestNotificationService notifications{topics, switches};
    TestGuilds guilds{topics};
    TestAllianceService allianceCalls{"allianceservice", guilds};
    TestAllianceService guildCalls{"guildservice", guilds};

    WebFront web;
    GameWeb gameWeb{accounts, guilds, switches};
    Leaderboards leaderboards;
    EventStream events;
    DeviceFarm farm;

    TlsFront tls{gateway.Port()};

  private:
    SteadyTime last_ = SteadyTime::clock::now();

    void EndWhatIsToEnd();
    // "/switch" takes the text of a switch, "/push/ACCOUNT/TOKEN" a payload; "/tokens" tells in
    // which steps devices have sent what they log in with.
    std::optional<std::string> Answer(const std::string& path, const std::string& body) override;
};

}  // namespace grindle
