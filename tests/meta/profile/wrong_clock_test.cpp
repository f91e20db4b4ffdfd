// Somebody sets the device's clock, or it loses the date. What a player waits for comes when it
// would have come, and no season ends.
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
#include "meta/support/test_session.h"
#include "protostore/json/tessel_json.h"

namespace grindle {
namespace {

using namespace std::chrono_literals;

constexpr std::chrono::hours kMonths(24 * 300);
constexpr std::chrono::hours kLost(24 * 365 * 50);  // without a date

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
                "startTimeMsecs": 1699999000000, "cycleDurationMsecs": 2592000000})"));
        session.hasServices = hasServices;
        session.clock.setAhead = setAhead;
        session.Start();
        Wait();
        Play(0h);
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
    // Of the box and the booster. They wait for the same time.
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
            // One start with a wrong date, and then it is right again.
            if (back < Ticks(24h)) continue;
            current_->clock.setAhead = 0h;
            Leave(1h);
            EXPECT_EQ(Left(), 22h);
        }
    }
}

// The first service that tells the time finds a player who has played by a clock that was ahead.
TEST_F(WrongClock, IsCorrectedByAServiceWithoutACost) {
    Begin(false, kMonths);
    Play(1h);
    current_->hasServices = true;
    Leave(0h);
    EXPECT_EQ(Left(), 23h);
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

}  // namespace
}  // namespace grindle
