/*
 * Checks which stages of a guild season are paid to a player, depending on when he joined and on
 * what the service and the notices tell. Answers of the service reach PlayerGuildSeasons either
 * directly through Sync or through the HTTP stub, which is asked as tasklets run in Pass. Notices
 * change the score that is shown, but stages and seasons move on an answer alone. The last test
 * drives joins, failures, restarts and new seasons at random and compares the result with its own
 * simple model.
 */
#include "meta/guild/player_guild_seasons.h"
#include "config/meta/leaderboards.h"
#include "config/root/settings.h"

#include <gtest/gtest.h>

#include <random>
#include <set>

#include "meta/guild/player_guild.h"
#include "meta/support/test_session.h"
#include "net/backend/game/sync.h"

namespace grindle {
namespace {

constexpr int kStages[] = {100, 300, 600};  // what the guild needs in all

// The points are given per stage, so 100, 200 and 300 make the totals 100, 300 and 600 of kStages.
// This has to run before the session starts, which sets up the profile from the content.
void AddSeason(GameConfig& content) {
    GuildSeasonTemplate season;
    season.id = "one";
    for (const int points : {100, 200, 300}) {
        season.rewardStages.emplace_back().Make().requiredPoints = points;
    }
    content.guildSeasons.emplace_back(std::move(season));
    content.metaConfig->activeGuildSeason_id = "one";
}

struct GuildSeasonsTest : testing::Test {
    GuildSeasonsTest() {
        AddSeason(session.content);
        session.Start();
    }
    PlayerGuildSeasons& Seasons() { return session.Profile().GuildSeasons; }
    PlayerGuildSeasonsTO& Saved() { return session.Profile().GuildSeasons.Data(); }
    // Builds an answer for the guild the player is in at that moment, so a test has to join before
    // it calls this.
    SyncResponse Told(int total, const std::string& season = "s1") {
        SyncResponse response;
        const std::string guild = session.Profile().Guild.GuildUid();
        if (!guild.empty()) response.alliance.Make().id = guild;
        response.seasonId = season;
        response.allianceTotalizerScore = total;
        return response;
    }
    // The stub keeps giving this answer until it is replaced or cleared.
    void Answer(const SyncResponse& response) {
        session.http.answer = TesselJson::Serialize(&response);
    }
    void Join(const std::string& id) {
        AllianceTO guild;
        guild.id = id;
        session.Profile().Guild.SetGuild(guild);
    }
    // Moves the clock on and runs one step of the tasklets, so waiting for a minute takes many
    // short calls and not a single long one.
    void Pass(double seconds) {
        time += seconds;
        session.tasklets.BeginFrame(time, time);
        session.tasklets.Step();
    }

    TestSession session;
    double time = 0;
};

TEST_F(GuildSeasonsTest, PaysStagesThatWereReachedSinceThePlayerJoined) {
    Seasons().Sync(Told(350));
    // 350 points reach the stages at 100 and 300 but not the one at 600.
    EXPECT_EQ(Seasons().RoosterForChest(), 2);
    EXPECT_TRUE(Seasons().ClaimReward());
    Seasons().Sync(Told(350));
    EXPECT_EQ(Seasons().RoosterForChest(), 1);  // each pays once

    // The points of the other guild are not known for a while.
    Join("late");
    // The notice is past 600, but the chest left from before stays the sole one, as a notice pays
    // nothing.
    Seasons().OnScoreChangedNotification(650, "s1");
    EXPECT_EQ(Seasons().RoosterForChest(), 1);
    Answer(Told(610));
    for (int i = 0; i < 5; ++i) Pass(1);
    EXPECT_EQ(Seasons().AllianceTotalizerScore(), 610);
    // The first answer after joining is where counting begins: 610 may have been reached before he
    // came, so the stage at 600 is not paid.
    EXPECT_EQ(Seasons().RoosterForChest(), 1);
}

// A notice may be late, or false.
TEST_F(GuildSeasonsTest, OnlyTheServicePaysStagesAndEndsSeasons) {
    Join("g1");
    Seasons().Sync(Told(90));
    Answer(Told(110));
    // 95 points reach no new stage, so there is no reason to ask the service.
    Seasons().OnScoreChangedNotification(95, "s1");
    EXPECT_EQ(session.http.asked.size(), 0u);
    Seasons().OnScoreChangedNotification(700, "s1");
    // The score is shown at once, although no stage is paid until the service confirms it.
    EXPECT_EQ(Seasons().AllianceTotalizerScore(), 700);
    EXPECT_EQ(Seasons().RoosterForChest(), 0);
    Pass(1);
    // The answer replaces the notice, even with a lower score. From 90 to 110 the guild passes
    // 100, so stage 0 is paid.
    EXPECT_EQ(Seasons().AllianceTotalizerScore(), 110);
    EXPECT_EQ(Saved().unclaimedTiers, List<int32_t>{0});

    // The service is asked once a minute, whatever is told.
    for (int second = 0; second < 50; ++second) {
        Seasons().OnScoreChangedNotification(800, "s0");
        Seasons().OnFinishedNotification("s2", 1000);
        Pass(1);
    }
    // 51 seconds have passed since the first request. The notices in between neither cause a
    // second one nor change the season.
    EXPECT_EQ(session.http.asked.size(), 1u);
    EXPECT_EQ(Saved().seasonId, "s1");
    Answer(Told(0, "s2"));
    // These seconds lead past the minute, and the next request brings the new season. The
    // unclaimed stage of the old one goes with it.
    for (int second = 0; second < 15; ++second) Pass(1);
    EXPECT_EQ(session.http.asked.size(), 2u);
    EXPECT_EQ(Saved().seasonId, "s2");
    EXPECT_TRUE(Saved().unclaimedTiers.empty());
}

// The guild's points when the player came are unknown, but the season that runs now began with him.
TEST_F(GuildSeasonsTest, PaysAllStagesOfASeasonThatHasBegunWithThePlayer) {
    const struct {
        const char* guild;
        bool wasThere;
        bool closes;  // the game ends before the service can say it
        size_t stages;
    } kCases[] = {{"g1", true, false, 2}, {"g2", false, false, 0}, {"g3", true, true, 2}};
    Seasons().Sync(Told(0));
    int number = 1;
    for (const auto& [guild, wasThere, closes, stages] : kCases) {
        // Without an answer at the time of joining, the guild's points at that moment stay
        // unknown.
        session.http.answer.clear();
        Join(guild);
        Pass(1);
        const std::string season = "s" + std::to_string(++number);
        // Who is in the guild when a season begins has seen it start from 0, so 350 points pay him
        // two stages. Without this notice the same 350 pay nothing.
        if (wasThere) Seasons().OnFinishedNotification(season, 1000);
        if (closes) {
            // What the notice told has to be in the save, or the new start would treat him as one
            // who joined midway.
            session.User().Save();
            session.Start();
            Join(guild);
            Seasons().Sync(Told(350, season));
        }
        Answer(Told(350, season));
        // Longer than a minute, so that a request falls due even if one was just made.
        for (int second = 0; second < 70; ++second) Pass(1);
        EXPECT_EQ(Saved().unclaimedTiers.size(), stages) << guild;
    }
}

TEST_F(GuildSeasonsTest, WhoJoinedWhileTheGameWasClosedIsNotPaidForTheTimeBefore) {
    const struct {
        const char* saved;
        const char* now;
        size_t stages;
    } kCases[] = {{"", "g1", 0}, {"g1", "g1", 2}, {"g1", "g2", 0}};
    for (const auto& [saved, now, stages] : kCases) {
        session.Start();
        // Clears what the case before has left in the save.
        Saved() = {};
        // Joining before the save or after the new start is what tells the cases apart. Just the
        // player who is in the same guild both times is paid for going from 0 to 350.
        if (*saved) Join(saved);
        Seasons().Sync(Told(0));
        session.User().Save();
        session.Start();
        Join(now);
        Seasons().Sync(Told(350));
        EXPECT_EQ(Saved().unclaimedTiers.size(), stages) << saved << " " << now;
    }
    // An older save does not know the guild.
    session.Profile().Record().guild = nullptr;
    // No sync comes before this save, unlike in the first case above, and the player gets both
    // stages that 350 points reach.
    Saved() = {};
    session.User().Save();
    session.Start();
    Join("g1");
    Seasons().Sync(Told(350));
    EXPECT_EQ(Saved().unclaimedTiers.size(), 2u);
}

TEST_F(GuildSeasonsTest, ForgetsStagesThatTheSeasonNoLongerHas) {
    Seasons().Sync(Told(0));
    // The season has stages 0 to 2. A saved number outside them must neither count as a chest nor
    // be used as an index.
    Saved().unclaimedTiers = {7, -1};
    EXPECT_FALSE(Seasons().HasSomethingToClaim());
    EXPECT_FALSE(Seasons().ClaimReward());
}

// Guilds grow and are changed, seasons end, the service fails and the game crashes. Nobody is paid
// for a stage twice, nor for one from before he joined.
TEST_F(GuildSeasonsTest, PaysNobodyTooMuch) {
    // The seed is fixed and the generator's sequence is set by the standard, so a failure can be
    // repeated. The remainder is used because the results of the standard distributions differ
    // between libraries.
    std::mt19937 random(5);
    const auto chance = [&](int percent) { return static_cast<int>(random() % 100) < percent; };
    int total = 0;
    // The guild's total when the player joined, or 0 once a season has begun with him in it.
    int joinedAt = 0;
    int season = 1;
    int guilds = 1;
    std::set<std::pair<int, int>> reached;
    std::set<std::pair<std::string, int>> claimed;
    const auto seasonId = [&] { return "s" + std::to_string(season); };
    Seasons().Sync(Told(0, seasonId()));
    for (int step = 0; step < 1500; ++step) {
        const bool isJoining = chance(4);
        // Drawn before the answer is written, so that the answer already tells the total of the
        // new guild.
        if (isJoining) total = joinedAt = static_cast<int>(random() % 700);
        session.http.answer.clear();
        // Otherwise the answer stays empty, as if the service had failed.
        if (chance(60)) Answer(Told(total, seasonId()));
        if (isJoining) {
            Join("g" + std::to_string(++guilds));
        } else if (chance(3)) {
            ++season;
            total = joinedAt = 0;
            Seasons().OnFinishedNotification(seasonId(), 1000);
        } else if (chance(3)) {
            // Half of the restarts come without a save, as after a crash, and a chest claimed
            // before must not come back.
            if (chance(50)) session.User().Save();
            session.Start();
            Join("g" + std::to_string(guilds));
            Seasons().Sync(Told(total, seasonId()));
        } else if (chance(30)) {
            total += static_cast<int>(random() % 60);
            Seasons().OnScoreChangedNotification(total, seasonId());
        } else {
            Pass(5);
        }
        const bool isKnown = Saved().seasonId == seasonId();  // that there is a new season
        for (const int stage : Saved().unclaimedTiers) {
            // Each stage is checked when it first appears in a season. Later the player may be in
            // another guild, whose total says nothing of how the stage was earned.
            if (!isKnown || !reached.emplace(season, stage).second) continue;
            EXPECT_GE(total, kStages[stage]);
            // After joining at 350, stages 0 and 1 must not appear, while stage 2 may once the
            // total is 600.
            EXPECT_LT(joinedAt, kStages[stage]) << "step " << step;
        }
        if (!chance(20) || Saved().unclaimedTiers.empty()) continue;
        // Noted before the claim, which takes the stage out of the list.
        EXPECT_TRUE(claimed.emplace(Saved().seasonId, Saved().unclaimedTiers.front()).second);
        EXPECT_TRUE(Seasons().ClaimReward());
    }
    // A run in which hardly anything was paid would prove nothing.
    EXPECT_GT(claimed.size(), 10u);
    session.log.Take();
}

}  // namespace
}  // namespace grindle
