/*
 * Checks the addresses under which scores are sent, the reading of leaderboards, and which matches
 * lead to a submission. Requests end in the HTTP stub, which keeps the addresses asked for and
 * gives the answer a test has set. Loading runs as a tasklet and fills a shared result, so a test
 * has to step the tasklets before it reads it.
 */
#include "meta/leaderboards/leaderboard_api.h"

#include <gtest/gtest.h>

#include "config/gameplay/levels.h"
#include "config/meta/leaderboards.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/rewarding_group.h"
#include "meta/guild/player_guild.h"
#include "meta/match/match_report.h"
#include "meta/support/test_session.h"

namespace grindle {
namespace {

struct LeaderboardTest : testing::Test {
    LeaderboardTest() { session.Start(); }
    const LeaderboardApi& Api() { return session.Scope().Get<LeaderboardApi>(); }
    // The address of a leaderboard, without what it tells of the player.
    std::string AddressFor(const LeaderboardGroup& leaderboard) {
        // A score that is not submitted gives an empty text, so the last address of an earlier
        // request is not taken for this one.
        if (!Api().Submit(session.Profile(), leaderboard, 7)) return "";
        const std::string& address = session.http.asked.back();
        return address.substr(0, address.find("&userData="));
    }

    TestSession session;
};

TEST_F(LeaderboardTest, SendsScoresAsEachKindWantsThem) {
    // The slashes have to be escaped, or the id would lead to another path of the service.
    session.Profile().BasicData().varnel = "me/../you";
    LeaderboardGroup leaderboard;
    leaderboard.databaseKey = "weekly kills";
    const std::string key = "https://best/leaderboards/Brambleweekly+kills/";
    EXPECT_EQ(AddressFor(leaderboard), key + "me%2F..%2Fyou?score=7&discardUnlessGreater=false");
    // A lifetime board keeps the best score, so a lower one is discarded. The plain board above
    // takes the latest one.
    leaderboard.lifetime = true;
    EXPECT_EQ(AddressFor(leaderboard), key + "me%2F..%2Fyou?score=7&discardUnlessGreater=true");
    // Adding wins over the lifetime flag, which is still set: 7 is sent as an increment, with
    // nothing to compare.
    leaderboard.additive = true;
    EXPECT_EQ(AddressFor(leaderboard), key + "me%2F..%2Fyou/increment?amount=7");

    // Such a board needs a guild. Without one nothing is sent, and with one the guild's id takes
    // the place of the player's.
    leaderboard.guildBound = true;
    EXPECT_EQ(AddressFor(leaderboard), "");
    AllianceTO guild;
    guild.id = "g1";
    session.Profile().Guild.SetGuild(guild);
    EXPECT_EQ(AddressFor(leaderboard), key + "g1/increment?amount=7");
}

TEST_F(LeaderboardTest, ShowsAllEntriesHoweverBrokenOneIs) {
    session.http.answer = R"({"scores": [
        {"id": "a%2Bb", "score": 5, "userData": "%7B%22name%22%3A%22Fox+1%22%2C%22guildName%22%3Anull%7D"},
        {"id": "c", "score": 9, "userData": "%7Bnonsense"}, {"id": "d", "score": 7}]})";
    const auto scores = std::make_shared<LeaderboardApi::Scores>();
    session.tasklets.StartTasklet(Api().LoadLeaderboard("all", scores));
    session.tasklets.BeginFrame(1, 1);
    session.tasklets.Step();
    ASSERT_EQ(scores->Best.size(), 3u);
    // The entries are sorted by score, 9, 7, 5. The one with unreadable user data stays in its
    // place, just without a user.
    EXPECT_EQ(scores->Best[0].Id, "c");
    EXPECT_FALSE(scores->Best[0].User);
    // In an escaped text "%2B" is a plus and "+" is a space, hence "a+b" here and "Fox 1" in the
    // name.
    EXPECT_EQ(scores->Best[2].Id, "a+b");
    EXPECT_EQ(scores->Best[2].User->name, "Fox 1");
    EXPECT_FALSE(scores->Failed);

    // One broken entry is tolerated, but an answer that is no JSON at all has failed as a whole.
    session.http.answer = "<html>";
    const auto none = std::make_shared<LeaderboardApi::Scores>();
    session.tasklets.StartTasklet(Api().LoadLeaderboard("all", none));
    session.tasklets.BeginFrame(2, 2);
    session.tasklets.Step();
    EXPECT_TRUE(none->Failed);
}

TEST_F(LeaderboardTest, KnowsSeasonsAsOtherClientsDo) {
    EXPECT_EQ(LeaderboardApi::SeasonHash(""), 0);
    // Each step multiplies by 31 and adds the next character: (97 * 31 + 98) * 31 + 99 = 96354.
    EXPECT_EQ(LeaderboardApi::SeasonHash("abc"), 96354);
    // This text passes the range of 32 bits, so the hash has to wrap around. Signed overflow is
    // undefined in C++, so the sum must not rely on it.
    EXPECT_EQ(LeaderboardApi::SeasonHash("polygenelubricants"), std::numeric_limits<int>::min());
}

TEST_F(LeaderboardTest, HearsOfMatchesThatCount) {
    // One board takes matches of the region, the other those of all regions but this one, so a
    // match in "eu" belongs to the first alone.
    for (const char* region : {"eu", "!eu"}) {
        auto& leaderboard = session.content.leaderboards.emplace_back().Make();
        leaderboard.id = leaderboard.databaseKey = region;
        leaderboard.enabled = true;
        leaderboard.submissionRegions = {region};
        leaderboard.currencies_id = {3};
    }
    LevelTemplate& level = session.content.levels.emplace_back().Make();
    level.id = "level";
    level.submitToLeaderboard = true;
    session.Start();
    session.Profile().Monies.SetTrophies(40);
    session.http.answer = "{}";
    // Emptied so that the counts below are those of the matches.
    session.http.asked.clear();

    MatchReport match;
    match.Setup.level_id = "level";
    match.Region = "eu";
    RewardingGroup rewards(session.Profile());
    const auto finish = [&] {
        for (const auto& component : session.Profile().Components()) {
            component->MatchFinished(match, rewards);
        }
    };
    finish();  // he had not seen all of it
    // Now he has seen the match to its live end, but playing alone does not count either.
    match.CaughtUpToLive = match.PlayedAlone = true;
    finish();
    EXPECT_EQ(session.http.asked.size(), 0u);
    match.PlayedAlone = false;
    finish();
    ASSERT_EQ(session.http.asked.size(), 1u);
    EXPECT_NE(session.http.asked[0].find("Brambleeu/"), std::string::npos);
    // The score is the balance of the board's currency, the 40 trophies, and not something earned
    // in this match.
    EXPECT_NE(session.http.asked[0].find("score=40&"), std::string::npos);
}

}  // namespace
}  // namespace grindle
