/*
 * Sends messages to simulated matches as they would come over the line and checks what the worlds
 * make of them. The User... calls put messages in a client's outbox, while match.extra takes
 * forged ones with a sender and code of the test's choice; match.Run() then plays them in a frame.
 * The tests pin the bytes and the hash of one message, send damaged payloads, and send readable
 * requests that the rules must refuse or limit.
 */
#include "simulation/io/frame_messages.h"
#include "config/gameplay/level_nodes_triggers.h"

#include <gtest/gtest.h>

#include "config/gameplay/level_nodes_actions.h"
#include "config/gameplay/level_rules.h"
#include "config/gameplay/levels.h"
#include "config/meta/cards.h"
#include "simulation/entities/entity.h"
#include "simulation/io/world_cheats.h"
#include "simulation/level/level_scores.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "simulation/support/test_match.h"

namespace grindle {
namespace {

constexpr auto kPrimary = WeaponTypeAssignment::Primary;

// Bytes and hash are written out as fixed values, so a change of the format shows even when writer
// and reader still agree with each other.
TEST(FrameMessages, HaveTheKnownBytesAndHash) {
    TestMatch match;
    match[0].world.IO->UserHeroUseWeapon(kPrimary, FVector(), FVector::FromWhole(3, 4), 7);
    const std::vector<uint8_t> known{0x01, 0x02, 0x00, 0x00, 0x80, 0x03, 0x80, 0x04, 0x0E};
    EXPECT_EQ(match[0].outbox.back().code, WorldIO::CODE_HERO_USE_WEAPON);
    EXPECT_EQ(match[0].outbox.back().payload, known);

    TestClient client(match.config, *match.setupTO, 0);
    ApplyFrame(*client.world.IO, 1, {{3, WorldIO::CODE_HERO_USE_WEAPON, known}});
    EXPECT_EQ(client.world.IO->FrameMessagesProcessedHash(), 2612);
    client.world.IO->OnFrameStart(2, {});
    // The hash is read after frame 2 has been opened by hand, so the 195 below is what this one
    // message adds, without the start of the frame.
    const int before = client.world.IO->FrameMessagesProcessedHash();
    BufferIO payload(known);
    client.world.IO->OnFrameMessage(3, WorldIO::CODE_HERO_USE_WEAPON, payload);
    EXPECT_EQ(client.world.IO->FrameMessagesProcessedHash(), before + 195);
}

// One right message of each kind, as the user's device sends it.
TestFrame EveryMessage(TestClient& client) {
    WorldIO& io = *client.world.IO;
    const WorldPlayerTO& player = client.world.Players->User()->PlayerTO();
    const FVector ahead = FVector::FromWhole(1, 0);
    io.UserJoinTeam(player, 1);
    io.UserChooseHero(*player.characters[0], true);
    io.UserHeroControl(FVector(), ahead, kPrimary, ahead);
    io.UserHeroUseWeapon(kPrimary, FVector(), ahead, 7);
    io.UserHeroStartWeapon(kPrimary, ahead);
    io.UserHeroStopWeapon(kPrimary, ahead);
    io.UserSendStateHash(5, 123456);
    io.UserActivity();
    io.UserUseCheat(WorldCheats::CMD_Win);
    io.UserNodeInteraction(3);
    // Emptying the outbox keeps these right messages from also going out with the next Run().
    TestFrame messages = std::exchange(client.outbox, {});
    messages.push_back({1, WorldIO::CODE_EMOTE_INGAME, {1, 2}});
    messages.push_back({1, WorldIO::CODE_SERVER_PLAYER_LEFT, {}});
    messages.push_back({1, WorldIO::CODE_SERVER_PLAYER_JOIN, TestMatch::MakePlayer(9).ToBytes()});
    return messages;
}

// Whatever messages come, nothing throws, and all worlds stay the same.
TEST(FrameMessages, MayBeBroken) {
    TestContent content;
    // Two messages a frame make a long match, and it must not end on time before the last check.
    content.Rules().endTimeSeconds = 10'000;
    TestMatch match(content);
    match.Start();
    for (const FrameMessage& right : EveryMessage(match[0])) {
        SCOPED_TRACE(static_cast<int>(right.code));
        for (int sender : {1, 2, 9, 255, 0}) {
            // Two broken messages at a time: after more of them a player is not read in that frame.
            const auto add = [&](std::vector<uint8_t> payload) {
                match.extra.push_back({sender, right.code, std::move(payload)});
                if (match.extra.size() == 2) match.Run();
            };
            // A payload of n bytes gives 5n + 3 messages for a sender. The two bytes of the emote
            // give 3 lengths (the whole message among them), 8 changed ones and 2 long ones, 13 in
            // all. The last one finds no partner, stays in extra and goes out with Run(2).
            const std::vector<uint8_t>& whole = right.payload;
            for (size_t length = 0; length <= whole.size(); ++length) {
                add({whole.begin(), whole.begin() + static_cast<std::ptrdiff_t>(length)});
            }
            for (size_t i = 0; i < whole.size(); ++i) {
                // The two ends of a byte's range and both sides of its highest bit.
                for (uint8_t byte : {0x00, 0x7F, 0x80, 0xFF}) {
                    std::vector<uint8_t> changed = whole;
                    changed[i] = byte;
                    add(std::move(changed));
                }
            }
            std::vector<uint8_t> longer = whole;
            longer.resize(5000, 0xFF);
            add(std::move(longer));
            add(std::vector<uint8_t>(12, 0xFF));
            match.Run(2);
            // A fatal failure inside a called function leaves only that function, so the test must
            // ask for it to stop as well.
            if (HasFatalFailure()) return;
        }
    }
    for (int code = 0; code < 256; ++code) {
        match.extra.push_back({2, static_cast<uint8_t>(code), {1, 2, 3, 4}});
        match.Run();
    }
    match.Run(10);
    EXPECT_FALSE(match[0].world.HasEnded());
}

TEST(FrameMessages, DoOnlyWhatTheSenderMay) {
    TestContent content;
    CharacterCardTemplate notOwned = *content.config.characterCards[0];
    notOwned.id = 2;
    // The card exists in the config, so an unknown id cannot be the reason why the hero is
    // refused.
    content.config.characterCards.emplace_back(std::move(notOwned));
    TestMatch match(content);
    match.Start();
    WorldIO& io = *match[0].world.IO;
    WorldPlayer& player = *match[0].world.Players->FindActive(1);

    io.UserJoinTeam(player.PlayerTO(), 99);
    CharacterTO hero;
    hero.card.Make().template_id = 2;
    io.UserChooseHero(hero, true);
    io.UserUseCheat(WorldCheats::CMD_Win);
    match.Run();
    EXPECT_EQ(player.Team, 1);
    EXPECT_EQ(player.HeroWaitingToSpawn, nullptr);
    // The attempt is remembered although the win is not carried out.
    EXPECT_TRUE(player.UsedCheat);
    EXPECT_FALSE(match[0].world.HasEnded());

    const FVector far = FVector::FromWhole(2000, -2000);
    io.UserHeroControl(FVector(), far, kPrimary, far);
    match.Run();
    const FVector reach = player.GetEntity()->TargetPosition() - player.GetEntity()->Position();
    EXPECT_LE(FixedMath::Abs(reach.X()), 257);
    EXPECT_LE(FixedMath::Abs(reach.Y()), 257);

    match.extra.push_back({2, WorldIO::CODE_SERVER_PLAYER_LEFT, {}});
    match.Run(2);
    EXPECT_EQ(match[0].world.Players->FindActive(2), nullptr);
}

TEST(FrameMessages, TouchOnlyWhatTheLevelShows) {
    TestContent content;
    for (int uid : {50, 51}) {
        auto& score = content.AddNode<LvlActTeamScoreTemplate>(uid);
        score.team = 1;
        // Points equal to the uid let the final score tell which node ran.
        score.score = uid;
    }
    content.AddNode<LvlActEndLevelTemplate>(52);
    content.AddNode<LvlActSpawnPrototypeTemplate>(53).actionOnRemove.Make().triggers = {51};
    // The script is a scene beside the arena, which has a node with the same uid.
    LevelSceneTemplate script;
    script.id = "script";
    // The swap must come before the next AddNode: it moves the nodes made so far into the script,
    // so the second 51 lands in the arena and not beside the first.
    std::swap(script.layout.Make().nodes, content.Layout().nodes);
    auto& ofArena = content.AddNode<LvlActTeamScoreTemplate>(51);
    ofArena.team = 1;
    ofArena.score = 1000;
    content.config.levelScenes.emplace_back(std::move(script));
    content.config.levels[0]->additiveScenes_id = {"script"};
    TestMatch match(content);
    match.Start();
    for (int uid : {50, 51, 52, 53, 0, -1, 99}) match[0].world.IO->UserNodeInteraction(uid);
    match.Run();
    // Only 51 of the script ran, the one that the removal of 53 triggers. Node 50 would have
    // brought 50 points, the 51 of the arena 1000, and 52 would have ended the match.
    EXPECT_EQ(match[0].world.Scores->GetTeamScore(1), 51);
    EXPECT_FALSE(match[0].world.HasEnded());
}

}  // namespace
}  // namespace grindle
