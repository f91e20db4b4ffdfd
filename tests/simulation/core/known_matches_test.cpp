#include <gtest/gtest.h>

#include "config/gameplay/levels.h"
#include "simulation/entities/entity.h"
#include "simulation/level/level_scores.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "simulation/support/known_game.h"
#include "simulation/support/test_match.h"

namespace grindle {
namespace {

// A person who walks in circles about the middle and uses all that his hero has.
void Act(TestClient& client, int frame) {
    constexpr WeaponTypeAssignment kSlots[] = {
        WeaponTypeAssignment::Primary, WeaponTypeAssignment::Primary,
        WeaponTypeAssignment::Secondary, WeaponTypeAssignment::StartUltimate};
    const WorldPlayer* user = client.world.Players->User();
    if (!user || user->Team < 1) return;
    WorldIO& io = *client.world.IO;
    if (!user->HasActiveEntity()) {
        const auto& characters = user->PlayerTO().characters;
        if (frame % 60 == 1) io.UserChooseHero(*characters[frame / 60 % characters.size()], false);
        return;
    }
    const FVector here = user->GetEntity()->Position();
    const FVector goal = FVector::FromDegrees(FixedNumber::FromInt(frame % 360)) * 6;
    const FVector aim = (FVector() - here).Normalized();
    const bool aims = frame % 20 < 8;
    io.UserHeroControl(here, here + (goal - here).Normalized() * 3,
                       aims ? WeaponTypeAssignment::Primary : WeaponTypeAssignment::None, aim);
    if (frame % 8 == 0) io.UserHeroUseWeapon(kSlots[frame / 8 % 4], here, here + aim * 5, frame);
}

std::string Play(const GameConfig& game, const std::string& level) {
    constexpr int kMostFrames = 6000;
    TestMatch match(game, level, 2, 7);
    match.Run();
    for (auto& client : match.clients) {
        client->world.IO->UserJoinTeam(TestMatch::MakePlayer(client->playerId), client->playerId);
    }
    const GameWorld& world = match[0].world;
    for (int frame = 1; !world.HasEnded() && frame < kMostFrames; ++frame) {
        for (auto& client : match.clients) Act(*client, frame);
        match.Run();
        if (testing::Test::HasFatalFailure()) break;
    }
    return level + " " + std::to_string(world.Frame()) + " " +
           std::to_string(world.Scores->GetTeamScore(1)) + ":" +
           std::to_string(world.Scores->GetTeamScore(2)) + " " +
           GameWorld::CreateWorldHashString(world.GetStateHashCode());
}

// Two people and four bots in every mode. Programs with other results cannot play together: who
// changes a rule raises WorldSetup::VERSION, and enters both here.
TEST(KnownMatches, EndAsTheyDidInThisVersion) {
    TesselRoot root;
    const auto game = ReadKnownGame(root);
    root.Register(game, true);
    std::vector<std::string> results{WorldSetup::VERSION};
    for (const char* level : {"scrapyard", "clockworks", "long-rail", "millpond", "ring"}) {
        results.push_back(Play(*game, level));
    }
    const std::vector<std::string> expected{"0.5.1",
                                            "scrapyard 2533 20:18 13C4.D23",
                                            "clockworks 3691 108:228 1DFCF.483",
                                            "long-rail 1374 2:0 B4DBE.DD5",
                                            "millpond 1886 3:1 C5B45.B42",
                                            "ring 1752 100:0 7C062.FB4"};
    EXPECT_EQ(results, expected);
}

}  // namespace
}  // namespace grindle
