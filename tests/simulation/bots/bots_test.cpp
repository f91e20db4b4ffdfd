/*
 * Runs whole matches with content made for each test and checks how bots fill teams, get their
 * names, stand in for absent players, choose goals and fight. Content and settings must be
 * complete before a TestMatch is built from them. The tests then step the match, act as a user
 * through that user's own client or reach into the worlds with RunWith, and read the outcome
 * mostly from the first world. Step counts rest on 15 steps to a second, and fields ending in 2dp
 * hold hundredths.
 */
#include <gtest/gtest.h>

#include <set>

#include "config/gameplay/bots.h"
#include "config/gameplay/emotes.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/gameplay/level_nodes_modes.h"
#include "config/gameplay/level_rules.h"
#include "config/root/lang_config.h"
#include "simulation/bots/ai_controller.h"
#include "simulation/bots/level_ai_manager.h"
#include "simulation/core/world_random.h"
#include "simulation/entities/entity_visual_hook.h"
#include "simulation/entities/world_entities.h"
#include "simulation/level/level_scores.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "simulation/support/test_match.h"
#include "support/record.h"

namespace grindle {
namespace {

// How many play for each of the two teams, and how many of all are bots.
struct Count {
    int team1 = 0, team2 = 0, bots = 0;
    bool operator==(const Count&) const = default;
};
Count CountPlayers(TestMatch& match) {
    Count count;
    for (const WorldPlayer* player : match[0].world.Players->ActivePlayers()) {
        count.team1 += player->Team == 1;
        count.team2 += player->Team == 2;
        // Bots are counted across both teams, so {2, 2, 3} is a full match of four with a single
        // person in it.
        count.bots += player->IsFillerAi;
    }
    return count;
}

TEST(Bots, FillTheTeamsAndMakeRoom) {
    TestContent content;
    content.AddBots();
    content.Rules().maxPlayers = 4;
    // Bots come between 2 and 6 seconds. The checks after the join fall at 25 steps (1.7 s), 60
    // steps (4 s, the middle) and 110 steps (7.3 s), so they see no bot, one bot and a full match.
    content.Settings().aiFillMinDelaySecs2dp = 200;
    content.Settings().aiFillMaxDelaySecs2dp = 600;
    TestMatch match(content);
    match.Run();
    const auto join = [&](int player) {
        TestClient& client = match[player - 1];
        client.world.IO->UserJoinTeam(TestMatch::MakePlayer(player), 1);
    };
    join(1);
    match.Run(25);
    EXPECT_EQ(CountPlayers(match), (Count{1, 0, 0})) << "nobody comes at first";
    match.Run(35);
    EXPECT_EQ(CountPlayers(match), (Count{1, 1, 1})) << "half way there";
    match.Run(50);
    EXPECT_EQ(CountPlayers(match), (Count{2, 2, 3}));
    // The match is full, so the second person takes the place of a bot on team 1: the teams stay
    // at two each and the bots drop from 3 to 2.
    join(2);
    match.Run(2);
    EXPECT_EQ(CountPlayers(match), (Count{2, 2, 2}));
}

TEST(Bots, AgainstPeopleCanBeOfAnotherKind) {
    TestContent content;
    content.AddBots();
    content.Rules().maxPlayers = 4;
    AiTemplate opponent = *content.config.aIs[0];
    opponent.id = "opponent";
    opponent.minTrophiesFilter = -1;
    // The id has to be read before the next line moves the template away, as a moved-from string
    // has no value to rely on.
    content.config.aIs[0]->opponent_id = opponent.id;
    content.config.aIs.emplace_back(std::move(opponent));
    TestMatch match(content);
    match.Run();
    match[0].world.IO->UserJoinTeam(TestMatch::MakePlayer(1), 2);
    match.Run(40);
    ASSERT_EQ(CountPlayers(match), (Count{2, 2, 3}));
    const auto* bots = match[0].world.FindComponent<LevelAiManager>();
    // The person plays for team 2, so the two bots of team 1 face people alone and use the
    // opponent template, while the bot beside the person keeps the usual one.
    for (const auto& bot : bots->EachAiPlayers()) {
        EXPECT_EQ(bot.Template->id, bot.Player->Team == 1 ? "opponent" : "bot");
    }
    match[1].world.IO->UserJoinTeam(TestMatch::MakePlayer(2), 1);
    match.Run(2);
    for (const auto& bot : bots->EachAiPlayers()) {
        EXPECT_EQ(bot.Template->id, "bot") << "who comes late has friends, too";
    }
}

TEST(Bots, AreNotCalledLikeAnybodyElse) {
    TestContent content;
    content.AddBots();
    content.Rules().maxPlayers = 6;
    const auto words = std::make_shared<LangConfig>();
    // Two prefixes and three suffixes make just six pairs, as many as there are bots, so a single
    // name given twice fails the test.
    for (const char* id : {"prefix-0", "prefix-1", "suffix-0", "suffix-1", "suffix-2"}) {
        words->translations.push_back(With<Translation>([&](auto& word) {
            word.id = std::string("namegen-") + id;
            word.translations.push_back(With<LangStrings>([&](auto& text) { text.value = id; }));
        }));
    }
    TestMatch match(content);
    match.config.Root().Register(words, true);
    match.Run(60);
    ASSERT_EQ(CountPlayers(match).bots, 6);
    std::set<std::string> names;
    for (const WorldPlayer* player : match[0].world.Players->ActivePlayers()) {
        EXPECT_TRUE(names.insert(player->Name()).second) << player->Name();
    }
}

TEST(Bots, PlayForWhoIsAwayUntilHeActs) {
    TestContent content;
    content.AddBots();
    content.Settings().aiTakeOverAfterInactiveSeconds2dp = 300;
    for (bool changesTeam : {false, true}) {
        TestMatch match(content);
        match.Start();
        const WorldPlayer& player = *match[0].world.Players->FindActive(1);
        // Four seconds without input, one more than the 3 s after which a bot takes over.
        match.Run(60);
        EXPECT_TRUE(player.IsTakenOverByAi());
        EXPECT_TRUE(player.HasActiveAi());
        if (changesTeam) {
            match.RunWith([](TestClient& client) {
                client.world.Players->ForceSetTeam(*client.world.Players->FindActive(1), 2);
            });
        }
        match[0].world.IO->UserActivity();
        match.Run(2);
        EXPECT_FALSE(player.IsTakenOverByAi());
        EXPECT_FALSE(player.HasActiveAi());
        match.RunWith([](TestClient& client) {
            AIController* ai = client.world.Players->FindActive(1)->Ai();
            ASSERT_NE(ai, nullptr);
            // These calls change what the bot aims at and wants, which must not set it going
            // again: the person has just taken the hero back.
            ai->ForceSetTarget(&client.HeroOf(2));
            ai->ForceSetObjectiveOnlyMode(true);
            ai->ForceSetObjectiveOnlyMode(false);
            ai->ResetCurrentGoals();
        });
        match.Run(20);
        EXPECT_FALSE(player.HasActiveAi()) << "a stopped one only starts when it is told to";
    }
}

// Bots go to the objective that lies nearer to their team, whichever the arena names first.
TEST(Bots, GoToTheNearestObjective) {
    TestContent content;
    content.AddBots();
    for (int x : {-300, 300}) {
        auto& objective = content.AddNode<LvlAiObjectiveLocationTemplate>(40 + x / 300);
        objective.x2dp = x;
        objective.radius2dp = 50;
    }
    TestMatch match(content);
    match.Run(30);
    match.RunWith([](TestClient& client) {
        for (const auto& [team, x] : {std::pair(1, -1), {2, 1}}) {
            const auto bots = client.world.Players->EachTeamMember(team);
            ASSERT_EQ(bots.size(), 1u);
            // Each bot starts 1 from the middle on its own side, 2 away from the objective at 3 on
            // that side and 4 from the other. The walking target is set as well, so that no
            // earlier walk carries the hero off.
            bots[0]->GetEntity()->SetPosition(FVector::FromWhole(x, 0));
            bots[0]->GetEntity()->SetTargetPosition(FVector::FromWhole(x, 0));
            bots[0]->Ai()->ForceSetObjectiveOnlyMode(true);
        }
    });
    match.Run(30);  // they set off within 18
    const WorldPlayers& players = *match[0].world.Players;
    EXPECT_LT(players.EachTeamMember(1)[0]->GetEntity()->Position().X(), -1);
    EXPECT_GT(players.EachTeamMember(2)[0]->GetEntity()->Position().X(), 1);
}

TEST(Bots, SayWithTheNextHeroHowTheLastOneEnded) {
    struct Emotes : Live {
        void OnSpawned(Entity& hero) { last = hero; }
        // A hero's emotes are listened to a frame after it came, as nobody sees it before.
        void Look() {
            // Look runs after each frame, so the handler is added uniquely; otherwise one emote
            // would be noted many times over.
            if (last) last->Visual->EmoteDispatch.AddUnique(Bind<&Emotes::OnEmote>(this));
        }
        void OnEmote(const EmoteTemplate& emote) { seen.push_back(emote.id); }
        Ref<Entity> last;
        std::vector<uint32_t> seen;
    } emotes;
    TestContent content;
    content.AddBots();
    content.config.aIs[0]->adaptive->deathEmoteChance2dp = 100;
    // The hero stays dead for 6 s, and the loop below watches for 9 s, long enough for the next
    // one to come and speak. A chance of 100 is certainty, and the content has one emote to
    // choose.
    content.Rules().steps[0]->respawnSeconds2dp = 600;
    EmoteTemplate ouch;
    ouch.id = 32;
    ouch.showInHud = ouch.deathRelated = true;
    content.config.emotes.emplace_back(std::move(ouch));
    TestMatch match(content, 1);
    // Subscribed before the first step, so that the first heroes are noticed too.
    match[0].world.Entities->Added.Add(Bind<&Emotes::OnSpawned>(&emotes));
    match.Run(30);
    const auto& players = match[0].world.Players->ActivePlayers();
    const auto bot = std::ranges::find_if(players, &WorldPlayer::HasActiveAi);
    ASSERT_NE(bot, players.end());
    match.RunWith([&](TestClient&) { (*bot)->GetEntity()->SetHealth(FixedNumber::Zero); });
    for (int frame = 0; frame < 15 * 9; ++frame) {
        match.Run(1);
        emotes.Look();
    }
    EXPECT_EQ(emotes.seen, std::vector{32u});
    emotes.last = {};  // before its world ends
}

TEST(Bots, ThinkTheSameInAllWorlds) {
    TestContent content;
    content.AddBots();
    content.Rules().maxPlayers = 6;
    content.Rules().endTimeSeconds = 300;
    TestMatch match(content);
    // 240 of the 300 seconds are played, so the match is still on. The generator's state moves
    // with each number drawn: one draw more in either world would leave the two states apart, even
    // if the teams still looked alike.
    match.Run(15 * 240);
    EXPECT_EQ(match[0].world.Random->State(), match[1].world.Random->State());
    EXPECT_EQ(CountPlayers(match), (Count{3, 3, 6}));
    EXPECT_GT(match[0].world.Scores->GetHighestScore(), 3) << "they fight";
}

}  // namespace
}  // namespace grindle
