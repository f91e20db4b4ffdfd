/*
 * Follows a player's arenas through the session: matches fill chests, chests open or are paid off,
 * arenas unlock, and seasons pay and lower trophies. Tests edit session.content and call Start to
 * make it count; Save before another Start carries progress over to it. Time moves through
 * session.Pass, backwards too, so that waits and wrong clocks can be played out. Results are read
 * mostly from gold, which starts at 100, and from gems, which start at 20.
 */
#include "meta/arenas/player_arenas.h"
#include "config/meta/arenas.h"
#include "config/meta/gacha.h"
#include "config/root/settings.h"

#include <gtest/gtest.h>

#include "meta/arenas/player_arena_seasons.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/rewarding_steps.h"
#include "meta/match/match_report.h"
#include "meta/support/test_session.h"
#include "protostore/json/tessel_json.h"

namespace grindle {
namespace {

// In the first arena each killing blow is one point, as 1000 in three decimals is 1, and ten
// points fill a chest. The first chest won there is quick, which opens at once for 50 gold; those
// after it are slow, which takes 1000 seconds and holds 30.
struct ArenasTest : testing::Test {
    ArenasTest() {
        AddArena(R"({"id": "first", "name": "First", "ordering": 1, "chestProgressTarget": 10,
                     "chestProgressStat": [{"stat": "KillingBlows", "multiplier3dp": 1000}],
                     "initialWinningChestSequence_id": ["quick"], "winningChestSequence_id": ["slow"]})");
        AddArena(R"({"id": "second", "name": "Second", "ordering": 2, "chestProgressTarget": 10,
                     "unlockRewards": [{"monies": [{"currency_id": 1, "amount": 7}]}]})");
        AddBox(R"({"id": "quick", "openDurationMsecs": 0,
                   "reward": {"monies": [{"currency_id": 1, "amount": 50}]}})");
        AddBox(R"({"id": "slow", "openDurationMsecs": 1000000,
                   "reward": {"monies": [{"currency_id": 1, "amount": 30}]}})");
    }
    void AddArena(std::string_view json) {
        session.content.arenas.emplace_back(TesselJson::Deserialize<ArenaTemplate>(json));
    }
    void AddBox(std::string_view json) {
        session.content.gachaBoxes.emplace_back(TesselJson::Deserialize<GachaBoxTemplate>(json));
    }
    PlayerArenas& arenas() { return session.Profile().Arenas; }
    // The id must be in the content of the last Start, since the result is dereferenced unchecked.
    // Another Start may bring other templates, so tests look them up anew.
    const ArenaTemplate& Arena(const char* id) {
        return *session.Profile().Config().GetArenaById(id);
    }
    int Gold() { return session.Profile().Monies.Get(1u); }
    // Plays a whole match as far as the arena can tell: a report with the arena and the killing
    // blows, handed to MatchFinished.
    void Play(const char* arena, int points) {
        MatchReport match;
        match.Setup.SetArena(&Arena(arena));
        match.Stats.Set(PlayerStatKey::KillingBlows, FixedNumber::FromInt(points));
        RewardingGroup rewards(session.Profile());
        arenas().MatchFinished(match, rewards);
    }
    TestSession session;
};

// 8 and 12 points make 20, yet the chest takes 10 and the rest is lost. The next 10 points fill
// the slow chest, which begins to open without a call to OpenArenaChest, so the 10 after them add
// nothing. Skipping the full 1000 seconds costs 11 of the 20 gems and leaves 9.
TEST_F(ArenasTest, AFullChestOpensOverTimeOrForGems) {
    session.Start();
    Play("first", 8);
    EXPECT_EQ(arenas().OpenArenaChest(Arena("first")), nullptr);
    Play("first", 12);
    EXPECT_NE(arenas().OpenArenaChest(Arena("first")), nullptr);
    EXPECT_EQ(Gold(), 150);
    const PlayerArenaProgressTO& progress = *arenas().GetArenaProgress(Arena("first"));
    EXPECT_EQ(progress.chestProgress, 0) << "what was too much is lost";

    Play("first", 10);
    Play("first", 10);
    EXPECT_EQ(progress.chestProgress, 0) << "a chest that opens does not fill";
    EXPECT_FALSE(arenas().CanOpenArenaChestNow(Arena("first")));
    EXPECT_EQ(arenas().GetPayToSkipArenaChestPrice(progress), 11);
    const Purchase skip = arenas().PayToSkipArenaChest(Arena("first"));
    EXPECT_TRUE(TryPurchase(session.Profile(), skip));
    // The same purchase fails the second time, because its chest is gone; gold grows by 30 once.
    EXPECT_FALSE(TryPurchase(session.Profile(), skip));
    EXPECT_EQ(Gold(), 180);
    EXPECT_EQ(session.Profile().Monies.Get(2u), 9);
}

TEST_F(ArenasTest, ABoxThatTheGameHasLostGivesWayToOneThatOpensAsSoon) {
    session.Start();
    Play("first", 10);
    arenas().OpenArenaChest(Arena("first"));
    Play("first", 10);
    // The opening chest is saved under the box id "slow", which the next Start no longer finds.
    session.User().Save();
    session.Pass(std::chrono::seconds(900));
    // Box 1 is slow, and only its id changes, so the box that takes its place also needs 1000
    // seconds. After 900 of them 100 must be left, not the full time again.
    session.content.gachaBoxes[1]->id = "other";
    session.content.arenas[0]->winningChestSequence_id = {"other"};
    session.Start();
    const PlayerArenaProgressTO& progress = *arenas().GetArenaProgress(Arena("first"));
    EXPECT_EQ(arenas().GetTimeToChestFinishOpen(progress), std::chrono::seconds(100));
}

// The first arena is open from the start. While the third is missing, the second counts as the
// last one unlocked and the fourth as the next, so a gap in the content does not block the way.
TEST_F(ArenasTest, AnArenaThatTheGameHasLostForAWhileLeavesTheOthersAndComesBack) {
    AddArena(R"({"id": "third", "ordering": 3})");
    AddArena(R"({"id": "fourth", "ordering": 4})");
    session.Start();
    EXPECT_EQ(arenas().LastUnlockedArena(), &Arena("first"));
    arenas().UnlockArena(Arena("second"));
    arenas().UnlockArena(Arena("third"));
    session.User().Save();
    const auto whole = session.content.arenas;
    session.content.arenas.erase(session.content.arenas.begin() + 2);
    session.Start();
    EXPECT_EQ(arenas().LastUnlockedArena(), &Arena("second"));
    EXPECT_EQ(arenas().GetNextArenaToUnlock(), &Arena("fourth"));
    // Saving while the third arena is missing is the point of the test: its progress must survive
    // being written by a game that does not know it. MarkDirty makes sure there is something to
    // save.
    session.User().MarkDirty();
    session.User().Save();
    session.content.arenas = whole;
    session.Start();
    EXPECT_EQ(arenas().LastUnlockedArena(), &Arena("third"));
    EXPECT_TRUE(arenas().UnlockArena(Arena("fourth")));
}

TEST_F(ArenasTest, TheDeviceSaysWhenAChestIsReady) {
    // The list belongs to the test, because the session takes over the service itself.
    struct Notices : ILocalNotifications {
        explicit Notices(std::vector<std::string>& shown) : shown(shown) {}
        void ClearNotifications() override { shown.clear(); }
        void EnqueueNotification(const NotificationParameters& notice) override {
            shown.push_back(notice.title + ": " + notice.body);
        }
        void FinishedAddingNotifications() override {}
        std::vector<std::string>& shown;
    };
    // An old notice stands in the list from the beginning, so finding it empty later proves that
    // it was cleared.
    std::vector<std::string> shown{"of the last time"};
    session.notifications.Service = std::make_unique<Notices>(shown);
    session.content.metaConfig->arenaChestReadyNotificationTitle = "[chest] is ready";
    session.content.metaConfig->arenaChestReadyNotificationText = "In [arena]";
    for (auto& box : session.content.gachaBoxes) box->name = "Box " + box->id;
    session.content.arenas[0]->name = "the yard";
    session.Start();
    Play("first", 12);
    arenas().OpenArenaChest(Arena("first"));
    EXPECT_EQ(shown, std::vector<std::string>{}) << "nothing opens";
    // Ten points fill the slow chest, which starts to open, and its notice is there after Save. In
    // the texts [chest] becomes the box's name and [arena] the arena's.
    Play("first", 10);
    session.User().Save();
    EXPECT_EQ(shown, std::vector<std::string>{"Box slow is ready: In the yard"});
}

// Unlocking the second arena pays its 7 gold, 100 to 107. The second call returns null and pays
// nothing, and with both arenas open there is no next one.
TEST_F(ArenasTest, OpeningAnArenaPaysOnce) {
    session.Start();
    EXPECT_EQ(arenas().GetArenaProgress(Arena("second")), nullptr);
    EXPECT_EQ(arenas().GetNextArenaToUnlock(), &Arena("second"));
    EXPECT_NE(arenas().UnlockArena(Arena("second")), nullptr);
    EXPECT_EQ(arenas().UnlockArena(Arena("second")), nullptr);
    EXPECT_EQ(arenas().GetNextArenaToUnlock(), nullptr);
    EXPECT_EQ(Gold(), 107);
}

// Ten points reach the target, but with both sequences empty there is no box to give, so the chest
// can be neither opened nor skipped.
TEST_F(ArenasTest, WithoutAChestNothingOpens) {
    session.content.arenas[0]->initialWinningChestSequence_id.clear();
    session.content.arenas[0]->winningChestSequence_id.clear();
    session.Start();
    Play("first", 10);
    EXPECT_FALSE(arenas().CanOpenArenaChestNow(Arena("first")));
    EXPECT_FALSE(TryPurchase(session.Profile(), arenas().PayToSkipArenaChest(Arena("first"))));
}

// A cycle lasts one hour. 199 trophies reach the tier from 100 but not the one from 200, so the
// end of the season pays 5 gold, not 9, and lowers the trophies to 90. UpdateSeason returns null
// when it has no season to end, as on the first call, which begins one.
TEST_F(ArenasTest, ASeasonPaysByTrophiesAndLowersThem) {
    session.content.trophyDivisions[1]->seasonCurrencyResetsTo = 90;
    session.content.arenaSeasons.emplace_back(TesselJson::Deserialize<ArenaSeasonTemplate>(
        R"({"id": "season", "name": "Season", "enabled": true, "startTimeMsecs": 1,
            "cycleDurationMsecs": 3600000, "rewardTiers": [
              {"min": 100, "rewards": [{"monies": [{"currency_id": 1, "amount": 5}]}]},
              {"min": 200, "rewards": [{"monies": [{"currency_id": 1, "amount": 9}]}]}]})"));
    session.Start();
    PlayerArenaSeasons& seasons = session.Profile().ArenaSeasons;
    session.Profile().Monies.SetTrophies(199);
    EXPECT_EQ(seasons.UpdateSeason(), nullptr) << "his first season begins";
    session.Pass(std::chrono::hours(1));
    EXPECT_NE(seasons.UpdateSeason(), nullptr);
    EXPECT_EQ(seasons.UpdateSeason(), nullptr);
    EXPECT_EQ(session.Profile().Monies.Trophies(), 90);
    EXPECT_EQ(Gold(), 105);
    // Trophies go back up to 199 so that a season ended by mistake would show. Neither the hour
    // back, nor the sixty years back, nor the return may end one.
    session.Profile().Monies.SetTrophies(199);
    session.Pass(-std::chrono::hours(1));
    EXPECT_EQ(seasons.UpdateSeason(), nullptr) << "the clock was ahead, and is corrected";
    EXPECT_EQ(session.Profile().Monies.Trophies(), 199);
    session.Pass(-std::chrono::hours(24 * 365 * 60));
    EXPECT_EQ(seasons.UpdateSeason(), nullptr) << "before the first season";
    session.Pass(std::chrono::hours(24 * 365 * 60));
    EXPECT_EQ(seasons.UpdateSeason(), nullptr);
    EXPECT_EQ(session.Profile().Monies.Trophies(), 199);
}

// A season ends when the clock gets past the furthest point it had reached, not when it merely
// returns there. The jumps -5, -2 and 7 add up to 0 and leave 199 trophies; -5 and 6 add up to 1
// hour, one cycle, and lower them to 90.
TEST_F(ArenasTest, AClockThatIsBehindForAWhileEndsNoSeason) {
    session.content.trophyDivisions[1]->seasonCurrencyResetsTo = 90;
    session.content.arenaSeasons.emplace_back(TesselJson::Deserialize<ArenaSeasonTemplate>(
        R"({"id": "season", "enabled": true, "startTimeMsecs": 1, "cycleDurationMsecs": 3600000})"));
    session.Start();
    PlayerArenaSeasons& seasons = session.Profile().ArenaSeasons;
    // Begins his first season, so that the cases below have one to end.
    seasons.UpdateSeason();
    constexpr int kYears = 24 * 365 * 60;  // before the first season
    struct Case {
        std::vector<int> hours;  // by which the clock jumps
        int trophies;
    };
    for (const Case& each : {Case{{-5, 5}, 199}, Case{{-5, -2, 7}, 199},
                             Case{{-kYears, kYears}, 199}, Case{{-kYears, kYears - 5, 5}, 199},
                             Case{{-5, 6}, 90}, Case{{-kYears, kYears + 1}, 90}, Case{{1}, 90}}) {
        SCOPED_TRACE(testing::PrintToString(each.hours));
        // The cases share one session, and each goes on from the time at which the last one
        // stopped. The trophies are set anew because an ended season has lowered them.
        session.Profile().Monies.SetTrophies(199);
        for (const int hours : each.hours) {
            session.Pass(std::chrono::hours(hours));
            seasons.UpdateSeason();
        }
        EXPECT_EQ(session.Profile().Monies.Trophies(), each.trophies);
    }
}

// Both other seasons start at 1, before the 1000 of the old one, so a change of season is told by
// its id and not by a later start. Each change returns a result, the return to "new" included, but
// only the old season has a tier, so gold rises to 105 once and stays there.
TEST_F(ArenasTest, ASeasonThatGivesWayToAnEarlierOnePays) {
    for (const char* season :
         {R"({"id": "old", "enabled": true, "startTimeMsecs": 1000,
              "rewardTiers": [{"min": 0, "rewards": [{"monies": [{"currency_id": 1, "amount": 5}]}]}]})",
          R"({"id": "new", "startTimeMsecs": 1})", R"({"id": "other", "startTimeMsecs": 1})"}) {
        session.content.arenaSeasons.emplace_back(
            TesselJson::Deserialize<ArenaSeasonTemplate>(season));
    }
    session.Start();
    session.Profile().ArenaSeasons.UpdateSeason();
    for (const char* next : {"new", "other", "new"}) {
        // Saves the season the player is in, so that the next session can see that it has changed.
        session.User().Save();
        for (auto& season : session.content.arenaSeasons) season->enabled = season->id == next;
        session.Start();
        EXPECT_NE(session.Profile().ArenaSeasons.UpdateSeason(), nullptr) << next;
        EXPECT_EQ(Gold(), 105);
    }
}

}  // namespace
}  // namespace grindle
