/*
 * Plays short scripted matches to check how level rules decide respawns, spawn places, revivals,
 * scores and match ends. Most tests adjust a TestContent, build a TestMatch from it, place or kill
 * heroes, run some frames and then read the state of a client, mostly the first. The order
 * matters: content is finished before a match is built from it, and a change shows after frames
 * have run. Frames stand for time, with sixteen a little over one second. Names ending in 2dp hold
 * hundredths, those ending in 3dp thousandths.
 */
#include <gtest/gtest.h>

#include <set>

#include "config/gameplay/abilities.h"
#include "config/gameplay/effects.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/gameplay/layout.h"
#include "config/gameplay/level_nodes.h"
#include "config/gameplay/level_rules.h"
#include "config/gameplay/levels.h"
#include "config/gameplay/modifiers.h"
#include "config/meta/gear_levels.h"
#include "config/root/settings.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/world_ability_outputs.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_control_zone.h"
#include "simulation/entities/entity_objective_interest.h"
#include "simulation/level/achievement_detector.h"
#include "simulation/level/level_control_zone_rules.h"
#include "simulation/level/level_payload_manager.h"
#include "simulation/level/level_players_respawner.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/level_scores.h"
#include "simulation/level/world_layout.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "simulation/support/test_match.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

// Sets the target together with the position, so the hero has no older target left to walk to. The
// frames run after the move; with the default of 0 the caller has to run them before it looks for
// effects of the new place.
void Place(TestMatch& match, int player, FVector position, int frames = 0) {
    match.RunWith([&](TestClient& client) {
        client.HeroOf(player).SetPosition(position);
        client.HeroOf(player).SetTargetPosition(position);
    });
    match.Run(frames);
}

TEST(Respawns, WaitLongerForWhoLeads) {
    TestContent content;
    // The first number is the lead, the second hundredths of a second: 300 adds three seconds and
    // -100 takes one away. The list goes from the highest lead down.
    for (const auto& [lead, change] : {std::pair(5, 300), {2, 100}, {-2, -100}}) {
        RespawnBonus bonus;
        bonus.scoreDifference = lead;
        bonus.changeRespawnSeconds2dp = change;
        content.Rules().steps[0]->respawnBonuses.emplace_back(std::move(bonus));
    }
    for (bool mustEqual : {true, false}) {
        content.Rules().steps[0]->respawnBonusMustEqual = mustEqual;
        TestMatch match(content);
        match.Start();
        // Without a bonus the time is two seconds. A lead of 7 equals no bonus and gives 2, but it
        // reaches the one for 5 and gives 2 + 3 = 5. A lead of 3 reaches those for 2 and -2 and
        // gives 3, so one bonus counts and not the sum, which would be 2. At -3 even the lowest is
        // out of reach.
        struct {
            int lead, equal, atLeast;  // seconds
        } const rows[] = {{0, 2, 1}, {2, 3, 3}, {3, 2, 3}, {7, 2, 5}, {-2, 1, 1}, {-3, 2, 2}};
        for (const auto& row : rows) {
            match.RunWith([&](TestClient& client) {
                // Starting from 10 keeps the score of a trailing team positive: a lead of -3 is 7
                // against 10.
                client.world.Scores->SetTeamScore(1, 10 + row.lead);
                client.world.Scores->SetTeamScore(2, 10);
                EXPECT_EQ(client.world.FindComponent<LevelPlayersRespawner>()->CalculateRespawnTime(
                              *client.world.Players->FindActive(1)),
                          mustEqual ? row.equal : row.atLeast)
                    << row.lead;
            });
        }
    }
}

// All heroes stand still until the start.
TEST(Spawns, GiveAPlaceThatGotFreeToTheNextWhoComes) {
    TestContent content;
    content.Rules().maxPlayers = 6;
    // A minute is far longer than the frames run here, so nobody has moved when the positions are
    // compared.
    content.Rules().startTimeSeconds = 60;
    content.config.levels[0]->autoJoinTeamsMask = 1;
    TestMatch match(content, 4);
    // Player ids count from 1 and clients from 0, hence id - 1. Joining and choosing a hero are
    // separate steps with frames between them, because the hero is picked from the characters of
    // the player whom the world knows after the join.
    const auto come = [&](std::initializer_list<int> players) {
        for (const int id : players) {
            match[id - 1].world.IO->UserJoinTeam(TestMatch::MakePlayer(id), 1);
        }
        match.Run(2);
        for (const int id : players) {
            const WorldPlayerTO& player = match[id - 1].world.Players->User()->PlayerTO();
            match[id - 1].world.IO->UserChooseHero(*player.characters[0], false);
        }
        match.Run(3);
    };
    match.Run();
    come({1, 2, 3});
    // Kept as a value while player 2 still has a hero; he leaves in the next step.
    const FVector left = match[0].HeroOf(2).Position();
    match.RunWith([](TestClient& client) {
        client.world.Players->Leave(*client.world.Players->FindActive(2));
    });
    come({4});
    EXPECT_EQ(match[0].HeroOf(4).Position(), left);
}

TEST(Spawns, NeedAPlaceForEachTeam) {
    TestContent content;
    content.Layout().teamSpawnPointsByTeamId.emplace_back().Make().identifierId = 2;  // has none
    // Has to exist before the match, because the error is expected while the match is being built:
    // no frame runs before the log is read. The exact comparison also fails if a second error
    // turns up.
    CapturedLog log(LogLevel::Error);
    TestMatch match(content, 1);
    EXPECT_EQ(log.Take(), "5002 There aren't any spawn points for team id: 2\n");
}

TEST(Spawns, AreAsFarFromTheMiddleForBothTeams) {
    TestContent content;
    content.AddBots();
    content.Rules().maxPlayers = 6;
    content.Rules().startTimeSeconds = 60;
    TestMatch match(content);
    // Long enough for the bots to fill both teams, and still well within the minute before the
    // start.
    match.Run(45);
    const WorldPlayers& players = *match[0].world.Players;
    const auto first = players.EachTeamMember(1);
    const auto second = players.EachTeamMember(2);
    // A wrong size has to stop the test here, since the loop below uses an index of the first team
    // on the second.
    ASSERT_EQ(first.size(), 3u);
    ASSERT_EQ(second.size(), 3u);
    for (size_t i = 0; i < first.size(); ++i) {
        // The places mirror each other through the origin: a member at (x, y) has his counterpart
        // with the same index at (-x, -y).
        EXPECT_EQ(first[i]->GetEntity()->Position(), -second[i]->GetEntity()->Position()) << i;
    }
}

TEST(Spawns, AreWithFullHealthWhateverItIs) {
    TestContent content;
    // The same id stands in the list of tags, on the hero's hp and in the modifiers below, which
    // is how the effects find the value they change. The number itself is arbitrary as long as all
    // three agree.
    constexpr uint32_t kHealthTag = 9;
    ValueModifierTag tag;
    tag.id = kHealthTag;
    content.config.modifierTags.emplace_back(std::move(tag));
    content.Entity(TestContent::kHero).hp->tag_id = kHealthTag;
    // In thousandths, 800 is a factor of 0.8 and 1500 one of 1.5. With a base of 100 the heroes
    // have to appear with a current health of 80 and 150, not with the plain 100.
    for (const auto& [id, multiply] : {std::pair("weak", 800), {"strong", 1500}}) {
        ValueModifier change;
        change.tag_id = kHealthTag;
        change.multiply3dp = multiply;
        content.AddEffect(id).valueModifier.Make().modifiers.emplace_back(std::move(change));
    }
    content.config.levels[0]->team1Effects_id = {"weak"};
    content.config.levels[0]->team2Effects_id = {"strong"};
    TestMatch match(content);
    match.Start();
    // The factor 0.8 has no exact binary form, so this one is compared with a tolerance; 1.5 has
    // one, and 150 is compared exactly.
    EXPECT_NEAR(match[0].HeroOf(1).Health().FloatValue(), 80, 0.01);
    EXPECT_EQ(match[0].HeroOf(2).Health(), 150);
}

TEST(Spawns, BringTheEffectsOfTheBoostersThatRun) {
    TestContent content;
    ValueModifier slower;
    slower.multiply3dp = 500;
    slower.tag_id = 9;
    content.config.modifierTags.emplace_back().Make().id = 9;
    content.Entity(TestContent::kHero).hp->tag_id = 9;
    content.AddEffect("frail").valueModifier.Make().modifiers = {slower};
    content.config.Settings.Make().maxActiveBoosters = 1;
    BoosterTemplate& booster = content.config.boosters.emplace_back().Make();
    booster.id = "daredevil";
    booster.passiveEffects_id = {"frail"};
    TestMatch match(content);
    // The running booster is part of the player's own data, which is put in place before Start so
    // that it is there when he comes in.
    WorldPlayerTO player = TestMatch::MakePlayer(1);
    player.boosters_id = {booster.id};
    match.extra[0].payload = player.ToBytes();
    match.Start();
    // Both clients have to show the same. Player 1 gets 100 * 0.5 = 50, while player 2 runs no
    // booster and stays at 100.
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(match[i].HeroOf(1).Health(), 50);
        EXPECT_EQ(match[i].HeroOf(2).Health(), 100);
    }
}

TEST(Revivals, NeedSomebodyWhoStaysAlive) {
    TestContent content;
    content.AddEntity<BasicEntityTemplate>(6);
    content.Settings().revivableMarkerEntity_id = 6;
    content.Rules().maxPlayers = 6;
    // Ten seconds is more than the roughly fifty frames that follow the death, so a hero who is
    // back has been revived and has not simply respawned.
    content.Rules().steps[0]->respawnSeconds2dp = 1000;
    HeroRevivingSetting& reviving = content.Rules().heroReviving.Make();
    reviving.revivableWindowSeconds2dp = 500;
    reviving.reviveTimeSeconds2dp = 100;
    reviving.reviveHealthPercent2dp = 50;
    reviving.reviveRange2dp = 200;
    for (bool reviverDies : {false, true}) {
        TestMatch match(content, 3);
        match.Start();
        Place(match, 1, FVector());
        Place(match, 2, FVector::FromWhole(0, 1));
        // Too far away to revive, so that for the next 30 frames an enemy is the one standing by
        // the fallen hero.
        Place(match, 3, FVector::FromWhole(8, 5));
        match.Kill(1);
        match.Run(30);
        const WorldPlayer& fallen = *match[0].world.Players->FindActive(1);
        EXPECT_FALSE(fallen.HasActiveEntity()) << "an enemy revives nobody";
        // Refers to the live list, which is read again below after the revival has either removed
        // the goal or not.
        const auto& goals = match[0].world.Layout->ObjectiveInterests;
        ASSERT_EQ(goals.size(), 1u) << "bots see where he lies";
        EXPECT_TRUE(goals[0]->IsHighPriorityFor(match[0].HeroOf(3)));
        EXPECT_FALSE(goals[0]->IsHighPriorityFor(match[0].HeroOf(2)));
        // At a distance of 1, within the range of 2. Reviving takes one second and 8 frames are
        // about half of it, so a reviver who is killed now has not finished. The 12 frames that
        // follow make it 20, which is enough for one who lives.
        Place(match, 3, FVector::FromWhole(1, 0), 8);
        if (reviverDies) match.Kill(3);
        match.Run(12);
        ASSERT_EQ(fallen.HasActiveEntity(), !reviverDies);
        EXPECT_EQ(goals.empty(), !reviverDies);
        // In this pass there is no hero to look at, and GetEntity is dereferenced below.
        if (reviverDies) continue;
        EXPECT_EQ(fallen.GetEntity()->Position(), FVector());
        EXPECT_EQ(fallen.GetEntity()->Health(), 50);
    }
}

TEST(Lives, CountUntilTheyAreGone) {
    TestContent content;
    content.SetMode<LevelRuleDeathmatch>().scoreLivesPerPlayerSlot = 2;
    TestMatch match(content);
    match.Start();
    // Each death of player 1 is a point for team 2 until his two lives are used up, so the third
    // kill leaves the score at 2.
    for (int score : {1, 2, 2}) {
        match.Kill(1);
        match.Run(45);  // until the hero is back
        EXPECT_EQ(match[0].world.Scores->GetTeamScore(2), score);
    }
}

// Builds a tug of war with a cart on a straight path from x = -10 to x = 10, to be pushed by
// heroes within 3 units of it.
TestContent PayloadContent() {
    constexpr uint32_t kKart = 7;
    TestContent content;
    content.Rules().steps[0]->kartMoveSpeed2dp = 1200;  // ten seconds for the whole way
    // A tenth of a second, so that taking over the cart uses up hardly any of the frames that a
    // test counts.
    content.Rules().zoneCaptureSeconds2dp = 10;
    content.Rules().zoneDecaptureSeconds2dp = 10;
    auto& rules = content.SetMode<LevelRulePayload>();
    rules.kart_id = kKart;
    rules.stopWhileContested = true;
    content.AddEntity<ControlZoneEntityTemplate>(kKart).zoneRange2dp = 300;
    PhysicsLineTemplate path;
    path.uid = 20;
    path.radius2dp = 50;
    for (int x : {-1000, 1000}) {
        PhysicsLineEdge edge;
        edge.x2dp = x;
        path.edges.emplace_back(std::move(edge));
    }
    content.Layout().layers.back()->lines.emplace_back(std::move(path));
    // Names the line by its uid, so this number and path.uid have to stay equal.
    content.Layout().tugOfWarPath = 20;
    return content;
}

TEST(Payload, MovesForWhoeverStandsByIt) {
    TestMatch match(PayloadContent());
    match.Start();
    const LevelPayloadManager& payload = *match[0].world.FindComponent<LevelPayloadManager>();
    const LevelScores& scores = *match[0].world.Scores;
    // Half is the middle of the path, x = 0, which is where player 1 is placed next.
    EXPECT_EQ(payload.Progress(), FixedNumber::Half);
    Place(match, 1, FVector(), 15);
    const FixedNumber pushed = payload.Progress();
    EXPECT_GT(pushed, FixedNumber::Half);
    const int score = scores.GetTeamScore(1);
    Place(match, 2, match[0].HeroOf(1).Position(), 30);
    // Leaves room for the little the cart may still move before it counts as contested; a cart
    // that went on for all 30 frames would get much further.
    EXPECT_LT(payload.Progress() - pushed, FixedNumber::FromTwoDecimal(3)) << "contested";
    // Player 1 is now out of range and player 2 is alone by the cart, so it goes back. The
    // progress of team 1 shrinks while its score must not.
    Place(match, 1, FVector::FromWhole(-8, 8), 15);
    EXPECT_LT(payload.Progress(), pushed);
    EXPECT_EQ(scores.GetTeamScore(1), score) << "keeps what it has earned";
    Place(match, 1, FVector::FromWhole(8, 0), 200);
    EXPECT_TRUE(match[0].world.HasEnded()) << "at the end of the way";
}

TEST(Payload, GoesIntoOvertimeWhenNobodyLeads) {
    for (bool leads : {false, true}) {
        TestContent content = PayloadContent();
        content.Rules().endTimeSeconds = 5;
        // The cast holds because PayloadContent has set this mode; with another mode it would be
        // undefined behaviour.
        static_cast<LevelRulePayload&>(content.Rules()).overtimeSeconds = 10;
        TestMatch match(content);
        match.Start();
        // The bool becomes a score of 1 or 0, so team 1 either leads by a point or the teams are
        // level.
        match.RunWith([&](TestClient& client) { client.world.Scores->SetTeamScore(1, leads); });
        // 80 frames go past the end at 5 seconds, which finishes the match if somebody leads. The
        // 160 after them go past the ten seconds of overtime too.
        match.Run(80);
        EXPECT_EQ(match[0].world.HasEnded(), leads);
        match.Run(160);
        EXPECT_TRUE(match[0].world.HasEnded()) << "the way has closed in on the cart";
    }
}

TestContent CheckpointsContent() {
    TestContent content = PayloadContent();
    static_cast<LevelRulePayload&>(content.Rules()).checkpointed = true;
    // This is the path that PayloadContent has added last. Just its points are replaced; its uid
    // stays, so tugOfWarPath still finds it.
    auto& edges = content.Layout().layers.back()->lines.back()->edges;
    edges.clear();  // two points close together make a checkpoint
    // The close pairs are -500 with -450 and 450 with 500, so there is a checkpoint about 5 units
    // from the middle on either side.
    for (int x : {-1000, -500, -450, 0, 450, 500, 1000}) {
        PhysicsLineEdge edge;
        edge.x2dp = x;
        edges.emplace_back(std::move(edge));
    }
    return content;
}

TEST(Payload, ScoresAtCheckpoints) {
    TestMatch match(CheckpointsContent());
    match.Start();
    const LevelPayloadManager& payload = *match[0].world.FindComponent<LevelPayloadManager>();
    const LevelScores& scores = *match[0].world.Scores;
    ASSERT_EQ(payload.Line().Checkpoints.size(), 4u);
    const int before = scores.GetTeamScore(1);
    // Five units beside the path is beyond the cart's range of 3 wherever the cart is, so player 2
    // takes no part.
    Place(match, 2, FVector::FromWhole(8, 5));
    // Two units ahead of the cart is near enough to push it, but in 15 frames it does not get as
    // far as the checkpoint, and progress alone earns nothing.
    Place(match, 1, FVector::FromWhole(2, 0), 15);
    EXPECT_EQ(scores.GetTeamScore(1), before);
    Place(match, 1, FVector::FromWhole(5, 0), 40);
    // On a path from -10 to 10, a progress of 0.75 is x = 5, the outer point of the checkpoint.
    EXPECT_GT(payload.Progress(), FixedNumber::FromTwoDecimal(75));
    EXPECT_GT(scores.GetTeamScore(1), before);
    EXPECT_EQ(scores.GetTeamScore(2), before);
}

// One end of the path is at a checkpoint, the other at the end of the way.
TEST(Payload, ClosesInOnBothTeamsInTheSameTime) {
    TestContent content = CheckpointsContent();
    content.Rules().endTimeSeconds = 8;
    static_cast<LevelRulePayload&>(content.Rules()).overtimeSeconds = 20;
    TestMatch match(content);
    match.Start();
    Place(match, 2, FVector::FromWhole(8, 5));
    Place(match, 1, FVector::FromWhole(2, 0), 15);
    Place(match, 1, FVector::FromWhole(5, 0), 40);
    // Team 1 has brought the cart to the checkpoint, and now player 2 contests it. 15 + 40 + 75
    // frames are more than the 8 seconds of regular time, so this leads into overtime.
    Place(match, 2, match[0].HeroOf(1).Position(), 75);
    const GameWorld& world = match[0].world;
    ASSERT_TRUE(world.Rules->IsInOvertime());
    const LineProgress& line = world.FindComponent<LevelPayloadManager>()->Line();
    // Measures how far each end is from the middle, anew on each call, because line refers to the
    // live progress.
    const auto left = [&] {
        return std::pair((FixedNumber::Half - line.MinProgress).FloatValue(),
                         (line.MaxProgress - FixedNumber::Half).FloatValue());
    };
    const auto before = left();
    // The ends have to start at clearly different distances, or the comparison below would say
    // little.
    EXPECT_LT(before.first, before.second - 0.1f);
    match.Run(75);
    // Compares the shares that are left and not the distances. If the ends were 0.25 and 0.5 away
    // and a quarter of the time went by, 0.1875 and 0.375 would remain, 0.75 of each. With one
    // speed for both, the nearer end would arrive first.
    EXPECT_NEAR(left().first / before.first, left().second / before.second, 0.02);
}

// Zones along the middle, taken within a second.
TestContent ZonesContent(std::initializer_list<int> places) {
    constexpr uint32_t kZone = 7;
    TestContent content;
    content.Rules().zoneCaptureSeconds2dp = 100;
    content.Rules().zoneDecaptureSeconds2dp = 100;
    content.Rules().steps[0]->zoneScorePerSecond2dp = 100;
    content.SetMode<LevelRuleControlZone>().controlZone_id = kZone;
    content.AddEntity<ControlZoneEntityTemplate>(kZone).zoneRange2dp = 300;
    for (int x : places) {
        PhysicsCircleTemplate place;
        // Taken before the zone is added, so that uid - 20 is its index in controlZones, which is
        // what the step activates. For places {-3, 3} the uids are 20 and 21, the indexes 0 and 1,
        // and x2dp is -300 and 300.
        place.uid = 20 + static_cast<int>(content.Layout().controlZones.size());
        place.x2dp = x * 100;
        place.radius2dp = 300;
        content.Rules().steps[0]->controlZonesActivate.push_back(place.uid - 20);
        content.Layout().controlZones.push_back(place.uid);
        // Comes last, because place must not be read any more once it has been moved from.
        content.Layout().layers.back()->circles.emplace_back(std::move(place));
    }
    return content;
}

TEST(ControlZones, BelongToWhoStoodThereAlone) {
    const TestContent content = ZonesContent({0});
    TestMatch match(content);
    match.Start();
    const auto& zones = match[0].world.FindComponent<LevelControlZoneRules>()->GetControlZones();
    ASSERT_EQ(zones.size(), 1u);
    const EntityControlZone& zone = *zones[0];
    const LevelScores& scores = *match[0].world.Scores;

    Place(match, 2, FVector::FromWhole(9, 9));
    Place(match, 1, FVector(), 20);
    EXPECT_EQ(zone.OwningTeam(), 1);
    // (1, 1) is about 1.4 from the middle and within the range of 3, so both teams stand in the
    // zone and its owner stays the same.
    Place(match, 2, FVector::FromWhole(1, 1), 30);
    EXPECT_EQ(zone.OwningTeam(), 1) << "nobody leads";
    const int earned = scores.GetTeamScore(1);
    EXPECT_GE(earned, 1);
    // Undoing the old capture takes a second and the new capture another, so this needs about
    // twice the frames that the free zone took.
    Place(match, 1, FVector::FromWhole(9, 9), 40);
    EXPECT_EQ(zone.OwningTeam(), 2) << "first nobody's, then theirs";
    match.Run(30);
    EXPECT_GE(scores.GetTeamScore(2), 1);
}

// The team that is asked first would end the match.
TEST(ControlZones, FavourNobodyWhenBothWouldWin) {
    TestContent content = ZonesContent({-3, 3});
    content.Rules().winningScore = 3;
    std::set<int> winners;
    // A start that is one frame later has to turn the decision round, so the two runs together
    // must yield both teams as winners.
    for (int delay : {0, 1}) {
        TestMatch match(content);
        match.Start();
        match.Run(delay);
        match.RunWith([](TestClient& client) {
            // Both heroes move in the same step, so neither zone is taken earlier and both teams
            // reach the winning score together.
            for (const auto& [player, x] : {std::pair(1, -3), {2, 3}}) {
                client.HeroOf(player).SetPosition(FVector::FromWhole(x, 0));
                client.HeroOf(player).SetTargetPosition(FVector::FromWhole(x, 0));
            }
        });
        // One second for the capture and three for three points make about 64 frames at most.
        match.Run(90);
        EXPECT_TRUE(match[0].world.HasEnded());
        winners.insert(match[0].world.Scores->GetWinningTeam());
    }
    EXPECT_EQ(winners, (std::set{1, 2}));
}

TEST(Juggernaut, IsAloneAgainstAll) {
    TestContent content;
    content.Rules().maxPlayers = 4;
    content.AddEffect("giant").shield.Make().amount = Value(100);
    content.SetMode<LevelRuleJuggernaut>().juggernautEffect_id = "giant";
    TestMatch match(content, 3);
    match.Start();
    // Lists the teams in the order of the players, so {2, 1, 2} means that player 2 is alone in
    // team 1.
    const auto teams = [&] {
        std::vector<int> found;
        for (const WorldPlayer* player : match[0].world.Players->ActivePlayers()) {
            found.push_back(player->Team);
        }
        return found;
    };
    // The victim comes first and the killer second. With the first kill player 2 becomes the
    // juggernaut, and the other two are put together against him.
    match.Kill(1, 2);
    match.Run(2);
    EXPECT_EQ(teams(), (std::vector{2, 1, 2}));
    EXPECT_EQ(match[0].HeroOf(2).TotalShield(), 100);
    const int before = match[0].world.Scores->GetTeamScore(1);
    match.Run(32);
    EXPECT_EQ(match[0].world.Scores->GetTeamScore(1), before + 2) << "a point a second";
    // Whoever kills the juggernaut takes his place, and the old one joins the others in team 2.
    match.Kill(2, 3);
    match.Run(2);
    EXPECT_EQ(teams(), (std::vector{2, 2, 1}));
    // A new hero is no juggernaut, and then nobody is.
    match.RunWith([](TestClient& client) {
        WorldPlayer& player = *client.world.Players->FindActive(3);
        // Gives the player the same hero once more, but as a new entity without the juggernaut's
        // effect.
        player.HeroWaitingToSpawn = player.SpawnedHeroTO;
        client.world.FindComponent<LevelPlayersRespawner>()->SpawnPlayerEntity(player, {});
    });
    match.Run(2);
    // Without a juggernaut each player has a team of his own, so everybody is an enemy again.
    EXPECT_EQ(teams(), (std::vector{1, 2, 3}));
    match.Run(30);
    match.Kill(1, 2);
    match.Run(2);
    EXPECT_EQ(teams(), (std::vector{2, 1, 2})) << "the next kill makes the next one";
}

// Who is who's friend changes while their heroes live: with their shots, and for the books.
TEST(Juggernaut, MakesFriendsOfEnemies) {
    TestContent content;
    content.Rules().maxPlayers = 4;
    content.AddEffect("giant");
    content.SetMode<LevelRuleJuggernaut>().juggernautEffect_id = "giant";
    content.Rules().winningScore = 3;
    TestMatch match(content, 4);
    match.Start();  // 1 and 3 against 2 and 4
    // Makes player 2 the juggernaut. Player 4 was in his team until now and is on the side of
    // player 1 from here on.
    match.Kill(3, 2);
    match.Run(2);
    Place(match, 1, FVector::FromWhole(-4, 0));
    Place(match, 4, FVector::FromWhole(-2, 0));  // a friend in the line of fire
    Place(match, 2, FVector());
    match.RunWith([](TestClient& client) {
        // Shooting along x from -4, the shot comes to player 4 at -2 before it comes to player 2
        // at 0. If it still went by the teams at the start, it would hurt player 4.
        client.HeroOf(1).SetFacing(FVector::FromWhole(1, 0));
        client.HeroOf(1).Abilities->UseWeapon(WeaponTypeAssignment::Primary, FVector(), 0);
    });
    match.Run(8);
    EXPECT_EQ(match[0].HeroOf(4).Health(), 100);
    EXPECT_LT(match[0].HeroOf(2).Health(), 100);
    // The juggernaut earns a point a second and needs three, which the frames since his kill and
    // these 45 cover.
    match.Run(45);
    ASSERT_TRUE(match[0].world.HasEnded());
    for (const WorldPlayer* player : match[0].world.Players->ActivePlayers()) {
        // The comparison turns into 1 or 0. Player 4 has to be counted as a loser although he
        // began in the winner's team.
        EXPECT_EQ(player->Stats().Get(PlayerStatKey::RoundsWon), player->Uid() == 2);
        EXPECT_EQ(player->Stats().Get(PlayerStatKey::RoundsLost), player->Uid() != 2);
    }
}

TEST(Juggernaut, HasToLiveForAnybodyToWin) {
    TestContent content;
    content.Rules().maxPlayers = 4;
    content.Rules().endTimeSeconds = 10;
    content.AddEffect("giant");
    content.SetMode<LevelRuleJuggernaut>().juggernautEffect_id = "giant";
    TestMatch match(content, 3);
    match.Start();
    match.Kill(1, 2);
    match.Run(60);
    // A death without a killer leaves nobody to take over, so there is no juggernaut when the time
    // runs out.
    match.Kill(2);
    match.Run(90);
    const GameWorld& world = match[0].world;
    size_t known = 0;
    // Adds up the players in the teams of the result; one who got lost or was listed twice while
    // teams changed would alter the sum.
    for (const auto& team : world.EndResult()->teams) known += team->players.size();
    EXPECT_EQ(known, 3u);
    for (const WorldPlayer* player : world.Players->ActivePlayers()) {
        EXPECT_EQ(player->Stats().Get(PlayerStatKey::RoundsDrew), 1) << player->Uid();
    }
}

// A player who joins later plays against the juggernaut, whatever team he asks for, and a bot
// leaves for him.
TEST(Juggernaut, MeetsWhoJoinsLater) {
    TestContent content;
    content.AddBots();
    content.Rules().maxPlayers = 4;
    content.AddEffect("giant").shield.Make().amount = Value(100);
    content.SetMode<LevelRuleJuggernaut>().juggernautEffect_id = "giant";
    TestMatch match(content, 2);
    match.Run();
    const WorldPlayers& players = *match[0].world.Players;
    // Just the first client's user joins here. The second is connected but stays out until there
    // is a juggernaut.
    match[0].world.IO->UserJoinTeam(TestMatch::MakePlayer(1), 1);
    match.Run();
    match[0].world.IO->UserChooseHero(*players.User()->PlayerTO().characters[0], false);
    match.Run(60);
    ASSERT_EQ(players.ActivePlayers().size(), 5u) << "two people, one of them not in yet";
    match.RunWith([](TestClient& client) {
        const auto& world = client.world;
        for (WorldPlayer* bot : world.Players->EachTeamMember(2)) {
            // A bot may have no hero at the moment, and GetEntity is dereferenced below.
            if (!bot->HasActiveEntity()) continue;
            AbilityOutput output;
            output.damage.Make().damageMin = Value(1000);
            // Returns after the first bot, since one kill is enough to make player 1 the
            // juggernaut. The damage of 1000 is far more than a hero's health of 100.
            return world.AbilityOutputs->DeployDirectOutput(&output, client.HeroOf(1),
                                                            *bot->GetEntity());
        }
    });
    match.Run(2);
    ASSERT_EQ(players.FindActive(1)->Team, 1);
    match[1].world.IO->UserJoinTeam(TestMatch::MakePlayer(2), 1);
    match.Run(3);
    EXPECT_EQ(players.FindActive(2)->Team, 2);
    EXPECT_EQ(players.EachTeamMember(1).size(), 1u);
    // One against three fills the four places. Before, there were three bots beside the two
    // people, so one of them has made room.
    EXPECT_EQ(players.EachTeamMember(2).size(), 3u);
}

TEST(Achievements, AreForWhatAKillWas) {
    InGameAchievementsTemplate rules;
    rules.multipleKillTimeWindow2dp = 300;
    rules.revengeKillAmount = 2;
    rules.revengeStringFormat = "revenge [revengeCount]";
    rules.defenderStringFormat = "defender";
    for (auto* level : {&rules.multipleKillAnnounceLevel, &rules.killStreakAnnounce,
                        &rules.revengeAnnounce, &rules.defenderAnnounce}) {
        *level = InGameAchievementsAnnounceLevel::JustSelf;
    }
    InGameAchievementsMultipleKillTemplate two;
    two.amount = 2;
    two.message = "double";
    rules.multipleKill.emplace_back(std::move(two));
    InGameAchievementsKillStreakTemplate three;
    three.amount = 3;
    three.message = "streak";
    rules.killStreaks.emplace_back(std::move(three));

    // Supplies the two players. The kills are handed to the detector directly, with times from the
    // rows, so no frames have to run between them.
    TestMatch match({}, 2);
    match.Start();
    const WorldPlayer* players[] = {match[0].world.Players->FindActive(1),
                                    match[0].world.Players->FindActive(2)};
    // With a window of 3 seconds, the kills at 1 and 3 make a double. The one at 9 is too late for
    // that but is the third of a streak. Then player 1 answers three deaths, more than the two
    // that revenge needs. The kill at 11 is 2 seconds after the one at 9 and still no double,
    // because the killer died in between.
    struct {
        int second, killer;
        bool defended;
        const char* expected;
    } const rows[] = {
        {1, 0, false, ""},
        {3, 0, false, "double"},
        {9, 0, true, "streak,defender"},
        {10, 1, false, "revenge 3"},
        {11, 0, false, ""},  // one kill to answer is too little, and a
                             // death ended the streak
        {12, 0, false, "double"},
    };
    AchievementDetector detector(rules);
    // One number for the current life of each player. The victim's goes up after each kill, so his
    // next kill comes from a new life.
    int lives[] = {10, 20};
    for (const auto& row : rows) {
        const int victim = 1 - row.killer;
        detector.EntityKilled({FixedNumber::FromInt(row.second), lives[row.killer],
                               players[row.killer], lives[victim], players[victim], row.defended});
        ++lives[victim];
        std::string heard;
        for (const auto& achievement : detector.CalculateAchievements(*players[row.killer])) {
            heard += (heard.empty() ? "" : ",") + achievement.Message;
        }
        EXPECT_EQ(heard, row.expected) << row.second;
        // All announcements are set to JustSelf, so the victim must hear nothing of what the
        // killer achieved.
        EXPECT_TRUE(detector.CalculateAchievements(*players[victim]).empty());
    }
}

}  // namespace
}  // namespace grindle
