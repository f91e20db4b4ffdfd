// Honest players on bad lines come, leave and come back over new ones, with late messages, killed
// programs and relays that notice it at any time: each has his hero again in time, and all worlds
// agree. For more than a moment: GRINDLE_TRAVELS=500.
#include <gtest/gtest.h>

#include <deque>
#include <random>

#include "config/gameplay/gameplay_settings.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "simulation/support/test_match.h"

namespace grindle {
namespace {

constexpr int kSecond = 15;  // in frames

struct Travels {
    explicit Travels(unsigned seed) : random(seed), isHosted(seed % 2 == 0) {}

    int Below(int limit) { return static_cast<int>(random() % static_cast<unsigned>(limit)); }
    // The relay tells of a player a frame later, and that of a hosted room does not know who comes.
    void Say(int number, uint8_t code, int account = 0) {
        const bool knows = account > 0 && !isHosted;
        match->extra.push_back(
            {number, code,
             knows ? TestMatch::MakePlayer(account).ToBytes() : std::vector<uint8_t>()});
    }

    std::mt19937 random;
    const bool isHosted;
    std::unique_ptr<TestMatch> match;
    int numbers = 0;
};

class Traveller {
  public:
    Traveller(Travels& travels, int place) : all_(travels), place_(place), account_(place + 1) {
        comesAt_ = 1 + all_.Below(2 * kSecond);
    }

    void Step(int frame) {
        while (!dead_.empty() && frame >= dead_.front().second) Notice();
        if (!isThere_ && frame >= comesAt_) Come(frame);
        if (isThere_) HasPlace() ? Play(frame) : Ask(frame);
        Send(frame);
    }
    bool HasPlace() { return Players().IsUserIn() && Players().UserTeam() > 0; }
    WorldPlayers& Players() { return *Client().world.Players; }

  private:
    TestClient& Client() { return (*all_.match)[place_]; }

    // The relay has heard at last that a line is dead.
    void Notice() {
        all_.Say(dead_.front().first, WorldIO::CODE_SERVER_PLAYER_LEFT);
        dead_.pop_front();
    }

    void Come(int frame) {
        TestMatch& match = *all_.match;
        isThere_ = true;
        waitsSince_ = asksAt_ = frame;
        const bool hasOldNumber = line_ > 0 && all_.Below(3) == 0;
        while (hasOldNumber && !dead_.empty()) Notice();
        if (!hasOldNumber) line_ = ++all_.numbers;
        if (all_.Below(2) == 0) {  // his program was killed, and knows only what the relay tells it
            match.clients[static_cast<size_t>(place_)] =
                std::make_unique<TestClient>(match.config, *match.setupTO, account_);
            for (size_t i = 0; i < match.frames.size(); ++i) {
                Client().Apply(static_cast<int>(i) + 1, match.frames[i]);
            }
        }
        Client().outbox.clear();
        Players().SetUserNumber(line_);
        all_.Say(line_, WorldIO::CODE_SERVER_PLAYER_JOIN, account_);
    }

    void Leave(int frame) {
        isThere_ = false;
        onTheirWay_.clear();
        const int last = dead_.empty() ? frame : dead_.back().second;
        dead_.emplace_back(line_, std::max(last, frame + all_.Below(10 * kSecond)));
        comesAt_ = frame + all_.Below(15 * kSecond);
    }

    // Messages arrive in order, each up to a second late.
    void Send(int frame) {
        for (FrameMessage& message : std::exchange(Client().outbox, {})) {
            if (!isThere_) break;
            const int last = onTheirWay_.empty() ? frame : onTheirWay_.back().first;
            onTheirWay_.emplace_back(std::max(last, frame + all_.Below(kSecond)),
                                     std::move(message));
        }
        while (!onTheirWay_.empty() && onTheirWay_.front().first <= frame) {
            all_.match->extra.push_back(std::move(onTheirWay_.front().second));
            onTheirWay_.pop_front();
        }
    }

    void Ask(int frame) {
        EXPECT_LT(frame - waitsSince_, 25 * kSecond) << "account " << account_;
        if (frame < asksAt_) return;
        asksAt_ = frame + 3 * kSecond;
        const bool isLast = frame - waitsSince_ >= 21 * kSecond;
        Client().world.IO->UserJoinTeam(TestMatch::MakePlayer(account_), -1, isLast || !hadPlace_);
    }

    void Play(int frame) {
        hadPlace_ = true;
        waitsSince_ = frame;
        const WorldPlayer& user = *Players().User();
        EXPECT_EQ(user.Varnel(), TestMatch::MakePlayer(account_).varnel);
        if (user.HeroWaitingToChoose && frame % kSecond == 0) {
            Client().world.IO->UserChooseHero(*user.PlayerTO().characters[0], false);
        }
        if (user.HasActiveEntity()) ++heroFrames;
        if (all_.Below(12 * kSecond) == 0) Leave(frame);
    }

  public:
    int heroFrames = 0;

  private:
    Travels& all_;
    const int place_;
    const int account_;
    int line_ = 0;                          // the number that he has, or had last
    std::deque<std::pair<int, int>> dead_;  // numbers that the relay takes for alive, until when
    int comesAt_ = 0;
    bool isThere_ = false;
    bool hadPlace_ = false;
    int waitsSince_ = 0;
    int asksAt_ = 0;
    std::deque<std::pair<int, FrameMessage>> onTheirWay_;
};

TEST(ComingAndGoing, LeavesEverybodyHisHero) {
    const char* wanted = std::getenv("GRINDLE_TRAVELS");
    const int matches = wanted ? std::atoi(wanted) : 20;
    TestContent content;
    content.config.GameplaySettings.Make().aiTakeOverOnLeave = true;
    content.Rules().maxPlayers = 6;
    content.Rules().endTimeSeconds = 1000;
    for (int seed = 1; seed <= matches && !testing::Test::HasFailure(); ++seed) {
        SCOPED_TRACE(seed);
        Travels travels(static_cast<unsigned>(seed));
        travels.match = std::make_unique<TestMatch>(content, 3, seed);
        travels.match->extra.clear();  // the relay here is another one
        std::deque<Traveller> travellers;
        for (int place = 0; place < 3; ++place) travellers.emplace_back(travels, place);
        for (int frame = 1; frame < 120 * kSecond && !testing::Test::HasFailure(); ++frame) {
            for (Traveller& traveller : travellers) traveller.Step(frame);
            travels.match->Run();
        }
        const WorldPlayers& players = travellers[0].Players();
        EXPECT_EQ(players.ActivePlayers().size() + players.LeftPlayers().size(), 3u)
            << "nobody is there twice";
        for (const Traveller& traveller : travellers) EXPECT_GT(traveller.heroFrames, 15 * kSecond);
    }
}

}  // namespace
}  // namespace grindle
