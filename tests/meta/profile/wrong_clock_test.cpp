// Somebody sets the device's clock, or it loses the date. What a player waits for comes when it
// would have come, no season ends by it, and he can enter what is on today.
#include <gtest/gtest.h>

#include <optional>

#include "config/meta/arenas.h"
#include "config/meta/gacha.h"
#include "config/meta/gear_levels.h"
#include "config/transfer/profile_inventory.h"
#include "meta/arenas/player_arena_seasons.h"
#include "meta/economy/player_boosters.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/player_timed_gacha_boxes.h"
#include "meta/economy/purchase.h"
#include "meta/support/test_session.h"
#include "meta/tournaments/player_knock_out_tournament.h"
#include "meta/tournaments/player_tournaments.h"
#include "protostore/json/tessel_json.h"

namespace grindle {
namespace {

using namespace std::chrono_literals;

constexpr std::chrono::hours kMonths(24 * 300);
constexpr std::chrono::hours kLost(24 * 365 * 50);  // without a date
constexpr std::chrono::hours kCycle(24 * 30);       // of the season; one began 1000 seconds ago

struct WrongClock : testing::Test {
    void Begin(bool hasServices, Ticks setAhead = {}) {
        current_.reset();
        TestSession& session = current_.emplace();
        session.content.boosters.emplace_back(
            TesselJson::Deserialize<BoosterTemplate>(R"({"id": "day", "lifeTimeMs": 86400000})"));
        session.content.gachaBoxes.emplace_back(TesselJson::Deserialize<GachaBoxTemplate>(
            R"({"id": "day", "openDurationMsecs": 86400000})"));
        session.content.trophyDivisions[1]->seasonCurrencyResetsTo = 90;
        session.content.arenaSeasons.emplace_back(
            TesselJson::Deserialize<ArenaSeasonTemplate>(R"({"id": "season", "enabled": true,
                "startTimeMsecs": 1637791000000, "cycleDurationMsecs": 2592000000})"));
        session.content.tournaments.push_back(Ladder());
        session.hasServices = hasServices;
        session.clock.setAhead = setAhead;
        session.Start();
        Wait();
        Play(0h);
    }
    // Open today and tomorrow.
    static Box<TournamentTemplate> Ladder() {
        auto ladder = std::make_unique<KnockoutTournamentTemplate>();
        ladder->id = "ladder";
        ladder->startDateTimeMsecs = 1'699'999'000'000;
        ladder->durationMsecs = 2 * 86'400'000;
        ladder->startingLives = 3;
        ladder->sequence.emplace_back().Make().endsAtPosition = 5;
        return Box<TournamentTemplate>(AnyBox(ladder.release()));
    }
    PlayerKnockOutTournament* FindLadder() {
        PlayerTournaments& all = current_->Profile().Tournaments;
        all.GetVisibleTournaments();
        const auto* ladder = current_->Profile().Config().GetTournamentById("ladder");
        return dynamic_cast<PlayerKnockOutTournament*>(all.FindTournamentHandler(ladder));
    }
    // A service tells the right time.
    void LogIn() {
        const auto now = current_->clock.UtcNow() - current_->clock.setAhead;
        current_->Scope().Get<ServerTime>().SetCurrentTime(
            DateTimeToUnixMs(std::chrono::floor<DateTime::duration>(now)));
    }
    // How often a season pays within that time.
    int CountEnds(Ticks time) {
        int ends = 0;
        for (Ticks passed{0}; passed < time; passed += Ticks(12h)) {
            current_->clock.passed += 12h;
            current_->Profile().FollowClock();
            ends += current_->Profile().ArenaSeasons.UpdateSeason() != nullptr;
        }
        return ends;
    }
    // For a box, a booster and the season's end, a day or more.
    void Wait() {
        PlayerProfile& player = current_->Profile();
        player.Monies.SetTrophies(199);
        player.ArenaSeasons.UpdateSeason();
        player.Boosters.Add(*player.Config().GetBoosterById("day"));
        player.Boosters.StartBooster(*player.Config().GetBoosterById("day"));
        player.TimedGachas.TryAdd(*player.Config().GetGachaBoxeById("day"));
        player.TimedGachas.InteractWithIndex(0);
    }
    // The game goes on for that long, and saves what has to be.
    void Play(Ticks time) {
        current_->clock.passed += time;
        current_->Profile().FollowClock();
        current_->Profile().ArenaSeasons.UpdateSeason();
        if (current_->User().Dirty()) current_->User().Save();
    }
    void Leave(Ticks time) {
        current_->clock.passed += time;
        current_->Start();
        Play(0h);
    }
    // The time left of the box and the booster, which wait equally long.
    std::chrono::minutes Left() {
        PlayerProfile& player = current_->Profile();
        EXPECT_EQ(player.Monies.Trophies(), 199);
        const auto box = player.TimedGachas.GetTimeToOpen(*player.TimedGachas.GetBoxAtIndex(0));
        const auto boosters = player.Boosters.FindActiveBoosters();
        EXPECT_EQ(boosters.size(), 1u);
        if (boosters.empty()) return {};
        const int64_t since = player.NowMs() - boosters[0]->startedTime;
        EXPECT_EQ(std::chrono::milliseconds(24h) - *box, std::chrono::milliseconds(since));
        return std::chrono::floor<std::chrono::minutes>(*box);
    }

    std::optional<TestSession> current_;
};

TEST_F(WrongClock, IsNoMatterWhileTheGameRunsNorWithServices) {
    for (const bool hasServices : {false, true}) {
        for (const Ticks set : {Ticks(-10min), Ticks(10min), Ticks(-48h), Ticks(48h),
                                Ticks(-kMonths), Ticks(kMonths), Ticks(-kLost)}) {
            SCOPED_TRACE(set / Ticks(1min));
            Begin(hasServices);
            Play(1h);
            current_->clock.setAhead += set;
            Play(1h);
            EXPECT_EQ(Left(), 22h);
            Leave(1h);
            EXPECT_EQ(Left(), set == -kLost && !hasServices ? 22h : 21h);
            current_->clock.setAhead = 0h;
            Play(1h);
            EXPECT_EQ(Left(), 20h);
            Leave(1h);
            EXPECT_EQ(Left(), 19h);
        }
    }
}

TEST_F(WrongClock, SetWhileTheGameWasClosedLeavesWhatWasLeft) {
    for (const bool hasServices : {false, true}) {
        for (const Ticks back : {Ticks(10min), Ticks(48h), Ticks(kMonths), Ticks(kLost)}) {
            SCOPED_TRACE(back / Ticks(1min));
            Begin(hasServices);
            current_->clock.setAhead -= back;
            Leave(0h);
            EXPECT_EQ(Left(), 24h);
            Play(1h);
            EXPECT_EQ(Left(), 23h);
            // The date is wrong for one start, and then right again.
            if (back < Ticks(24h)) continue;
            current_->clock.setAhead = 0h;
            Leave(1h);
            EXPECT_EQ(Left(), 22h);
        }
    }
}

// Somebody has played by a wrong date, until he or the network sets it, or the first service that
// he meets tells the time.
TEST_F(WrongClock, ThatIsRightAtLastCostsNothingAndOpensWhatIsOnToday) {
    enum By { Setting, SettingBetweenRuns, Login, LoginAtTheStart };
    for (const By by : {Setting, SettingBetweenRuns, Login, LoginAtTheStart}) {
        for (const Ticks wrong : {Ticks(-10min), Ticks(10min), Ticks(-72h), Ticks(72h),
                                  Ticks(-kMonths), Ticks(kMonths)}) {
            // That cannot be told from time that has passed.
            if (by == SettingBetweenRuns && wrong < 0h) continue;
            SCOPED_TRACE(testing::Message() << by << " " << wrong / Ticks(1min));
            Begin(false, wrong);
            Play(1h);
            if (by == Setting || by == SettingBetweenRuns) current_->clock.setAhead = 0h;
            if (by == Login) LogIn();
            current_->hasServices = by == LoginAtTheStart;
            if (by == SettingBetweenRuns || by == LoginAtTheStart) Leave(0h);
            Play(1h);
            EXPECT_EQ(Left(), 22h);
            EXPECT_LT(current_->Profile().ArenaSeasons.GetTimeRemainingToSeasonEnd(), kCycle);
            PlayerKnockOutTournament* ladder = FindLadder();
            ASSERT_TRUE(ladder);
            EXPECT_TRUE(ladder->CanEnroll());
            // Three days ago there was another one, which still has to end.
            EXPECT_EQ(CountEnds(kCycle), wrong == -72h ? 2 : 1);
            EXPECT_EQ(CountEnds(kCycle), 1);
        }
    }
}

TEST_F(WrongClock, EndsNothingThatHeIsIn) {
    for (const Ticks set : {Ticks(-72h), Ticks(72h), Ticks(-kMonths), Ticks(kMonths)}) {
        SCOPED_TRACE(set / Ticks(1h));
        Begin(false);
        ASSERT_TRUE(TryPurchase(current_->Profile(), FindLadder()->EnrollInTournament()));
        Play(1h);
        for (const Ticks ahead : {set, Ticks(0h), set}) {
            current_->clock.setAhead = ahead;
            Play(1h);
            ASSERT_TRUE(FindLadder());
            EXPECT_TRUE(FindLadder()->CanPlay());
            EXPECT_EQ(Left() % 1h, 0h);
        }
        Play(48h);
        EXPECT_FALSE(FindLadder()) << "it has ended, whatever the date is";
    }
}

// Whoever sets the date ahead for a while, and plays meanwhile, has ended his season. It does not
// end once more when its day comes.
TEST_F(WrongClock, EndsASeasonOnceAtMost) {
    Begin(false);
    current_->clock.setAhead = kMonths;
    Leave(1h);
    EXPECT_EQ(current_->Profile().Monies.Trophies(), 90);
    current_->clock.setAhead = 0h;
    EXPECT_EQ(CountEnds(kCycle), 0);
    EXPECT_EQ(CountEnds(kCycle), 1);
    EXPECT_EQ(CountEnds(kCycle), 1);
}

TEST_F(WrongClock, SetRightOverTheEndOfASeasonLosesNoReward) {
    Begin(false, -3min);
    Play(kCycle - 1000s + 2min);
    EXPECT_EQ(current_->Profile().Monies.Trophies(), 199);
    current_->clock.setAhead = 0min;
    Play(0min);
    EXPECT_EQ(current_->Profile().Monies.Trophies(), 199);
    Play(1min);
    EXPECT_EQ(current_->Profile().Monies.Trophies(), 90);
}

TEST_F(WrongClock, ThatGetsItsDateLateCountsWhatWasBegunMeanwhileFromThen) {
    Begin(false);
    current_->clock.setAhead = -kLost;
    Leave(8h);
    Play(1h);
    current_->Profile().TimedGachas.Data().boxes[0]->startedTimeMsecs = 1;  // long ago
    current_->Profile().TimedGachas.InteractWithIndex(0);
    current_->Profile().TimedGachas.TryAdd(*current_->Profile().Config().GetGachaBoxeById("day"));
    current_->Profile().TimedGachas.InteractWithIndex(0);
    Play(1h);
    current_->clock.setAhead = 0h;
    Play(1h);
    PlayerProfile& player = current_->Profile();
    EXPECT_EQ(player.TimedGachas.GetTimeToOpen(*player.TimedGachas.GetBoxAtIndex(0)), 22h);
    EXPECT_EQ(player.NowMs() - player.Boosters.FindActiveBoosters()[0]->startedTime,
              11 * 3'600'000);
}

// An answer that took longer than the one before tells an earlier time.
TEST_F(WrongClock, TurnedBackALittleEndsNothingThatHasJustBegun) {
    Begin(false);
    LogIn();
    Play(25h);
    current_->Profile().TimedGachas.InteractWithIndex(0);
    Wait();
    current_->TakeEvents();
    auto& time = current_->Scope().Get<ServerTime>();
    time.SetCurrentTime(time.GetCurrentTimeLongMs() - 200);
    EXPECT_FALSE(current_->Profile().Boosters.CleanUpExpiredBoosters());
    current_->Profile().FollowClock();
    EXPECT_EQ(Left(), 24h);
}

// Only what is saved counts as played when somebody sets the clock before the next run.
TEST_F(WrongClock, IsSavedNowAndThenWhateverLooksAtTheProfile) {
    Begin(false);
    int saves = 0;
    for (int minute = 0; minute < 60; ++minute) {
        current_->Pass(1min);
        current_->Profile().FollowClock();
        if (current_->User().Dirty()) saves += current_->User().Save();
    }
    EXPECT_EQ(saves, 6);
}

}  // namespace
}  // namespace grindle
