// What a player cannot get past the world's door, whatever he sends.
#include <gtest/gtest.h>

#include "config/gameplay/abilities.h"
#include "config/gameplay/effects.h"
#include "config/gameplay/emotes.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/gear.h"
#include "config/gameplay/modifiers.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/entity_ultimate_charge.h"
#include "simulation/core/game_world_utils.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_position.h"
#include "simulation/entities/entity_visual_hook.h"
#include "simulation/entities/world_entities.h"
#include "simulation/io/players_validation.h"
#include "simulation/io/world_cheats.h"
#include "simulation/level/team_weapon.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "simulation/support/test_match.h"

namespace grindle {
namespace {

// Plays whole matches through TestMatch and checks what the simulated worlds make of bad, late,
// repeated or false messages. Input goes in either through a client's own WorldIO calls or as
// hand-built bytes in match.extra, and match.Run carries it out, so a test queues input, runs
// frames and then reads the state, mostly that of match[0]. Where shots matter, an ability that
// gives 10 shield per use turns the number of accepted uses into a total to compare. The later
// tests send lists of small relay and join messages, frame by frame, to see who ends up with which
// hero, place and account.
constexpr auto kPrimary = WeaponTypeAssignment::Primary;

// Bound to an event, it counts the calls and ignores what comes with them. Count is a template so
// that the same counter fits events with different arguments, such as abilities that start and
// emotes that are shown.
struct Counter : Live {
    template <class Seen>
    void Count(const Seen&) {
        ++count;
    }
    int count = 0;
};

// A message to join, as the sender's own device would write it if it were one that cheats.
FrameMessage JoinMessage(int sender, int team, const WorldPlayerTO& player) {
    // The flag after the team tells what follows: false stands before a whole player with his
    // size, while Asks writes true and then only the account. Order and types have to match what
    // the world reads, as nothing here goes through UserJoinTeam. With -1 as the team, the sender
    // names none and the world finds him one.
    BufferIO payload;
    payload.Write(team);
    payload.Write(false);
    payload.WriteSized(player.ToBytes());
    return {sender, WorldIO::CODE_JOIN_TEAM, payload.GetBytes(0)};
}

FrameMessage CheatMessageBy(int sender, uint32_t command) {
    // Unlike Shot and Chooses, this message has no input number in front: the command is all there
    // is.
    BufferIO payload;
    payload.Write(command);
    return {sender, WorldIO::CODE_PLAYER_USED_CHEAT, payload.GetBytes(0)};
}

// Sender 0 is refused with and without devMode, and sender 1 only without it. The order matters:
// the End by player 1 comes last, because with devMode on it does end the match and nothing could
// be tested after it.
TEST(Door, CommandsAreForDevelopersWithAName) {
    for (const bool devMode : {false, true}) {
        TestMatch match;
        match.setupTO->devMode = devMode;
        match.Start();
        match.extra = {CheatMessageBy(0, WorldCheats::CMD_End)};
        match.Run();
        EXPECT_FALSE(match[0].world.HasEnded());
        match.extra = {CheatMessageBy(1, WorldCheats::CMD_PlayerOverPower)};
        match.Run(2);
        // One line covers both rounds: the speed has to be above 5 with devMode, and must not be
        // without it.
        EXPECT_EQ(match[0].Hero().Positioning->Speed() > FixedNumber::FromInt(5), devMode);
        match.extra = {CheatMessageBy(1, WorldCheats::CMD_End)};
        match.Run();
        EXPECT_EQ(match[0].world.HasEnded(), devMode);
    }
}

// An ability that shows how often it was used: each time adds 10 to the hero's shield.
std::string AddCounted(TestContent& content) {
    // With Self as its only target the ability cannot miss or reach somebody else, whatever
    // direction a test gives. So a total of 20 means two uses, and 0 means that none got through.
    // The caller puts the returned id into the gear slot that it wants to watch.
    AbilityTemplate& ability = content.AddAbility("counted");
    ability.targetTypes = {TargetingType::Self};
    ability.output.Make().shield.Make().amount = Value(10);
    return ability.id;
}

// An ultimate's own slots are no weapons before it is active.
TEST(Door, AnUltimateHasToBeActive) {
    TestContent content;
    content.Gear().ultimateAbility_id = AddCounted(content);
    EntityUltimateConfig ultimate;
    ultimate.duration = Value(5);
    content.Gear().ultimate.emplace_back(std::move(ultimate));
    TestMatch match(content);
    match.Start();
    const auto use = [&](WeaponTypeAssignment weapon) {
        // The last argument is the frame in which the shot is said to have been fired.
        // ShotsAreNotOlderThanTheWeaponWasReady gives a real one there, the other tests give 0.
        match[0].world.IO->UserHeroUseWeapon(weapon, FVector(), FVector(), 0);
        match.Run(2);
    };
    use(WeaponTypeAssignment::Ultimate);
    EXPECT_EQ(match[0].Hero().TotalShield(), 0);
    // The charge is given through RunWith and not to match[0] alone, since a change made in one
    // world only would make it differ from the others.
    match.RunWith([](TestClient& client) { client.HeroOf(1).UltimateCharge->DebugGiveStage(); });
    use(WeaponTypeAssignment::StartUltimate);
    use(WeaponTypeAssignment::Ultimate);
    // Of the two uses of the Ultimate slot only the one after StartUltimate counts. 20 would mean
    // that the early one was kept and carried out later.
    EXPECT_EQ(match[0].Hero().TotalShield(), 10);
}

// An auto-attack strikes by itself, and only for a hero who has learned it.
TEST(Door, NobodyPullsTheTriggerOfAnAutoAttack) {
    TestContent content;
    content.Gear().autoAttackAbility_id = AddCounted(content);
    TestMatch match(content);
    match.Start();
    WorldIO& io = *match[0].world.IO;
    // A single use and a held trigger are separate calls, so the slot has to be refused in both.
    io.UserHeroUseWeapon(WeaponTypeAssignment::AutoAttack, FVector(), FVector(), 0);
    io.UserHeroStartWeapon(WeaponTypeAssignment::AutoAttack, FVector::FromWhole(1, 0));
    match.Run(5);
    EXPECT_EQ(match[0].Hero().TotalShield(), 0);
}

// An ultimate that stands in for another weapon is used through that one, which counts the uses.
TEST(Door, AnUltimateIsNotUsedTwice) {
    TestContent content;
    content.Gear().ultimateAbility_id = AddCounted(content);
    EntityUltimateConfig ultimate;
    // While this ultimate is active, the primary weapon fires the ultimate's ability, twice at
    // most. The Ultimate slot is then only the place where the ability comes from, and must not
    // fire when it is named directly.
    ultimate.replaceWeaponFrom = kPrimary;
    ultimate.replaceWeaponTo = WeaponTypeAssignment::Ultimate;
    ultimate.replaceAbilityCount = Value(2);
    content.Gear().ultimate.emplace_back(std::move(ultimate));
    TestMatch match(content);
    match.Start();
    match.RunWith([](TestClient& client) { client.HeroOf(1).UltimateCharge->DebugGiveStage(); });
    WorldIO& io = *match[0].world.IO;
    io.UserHeroUseWeapon(WeaponTypeAssignment::StartUltimate, FVector(), FVector(), 0);
    for (int i = 0; i < 5; ++i) {
        io.UserHeroUseWeapon(WeaponTypeAssignment::Ultimate, FVector(), FVector(), 0);
    }
    match.Run(2);
    EXPECT_EQ(match[0].Hero().TotalShield(), 0);
    // Five uses are sent but replaceAbilityCount is 2, so the shield ends at 2 * 10 = 20. The five
    // direct uses before must neither have given shield nor have used up these two.
    for (int i = 0; i < 5; ++i) io.UserHeroUseWeapon(kPrimary, FVector(), FVector(), 0);
    match.Run(2);
    EXPECT_EQ(match[0].Hero().TotalShield(), 20);
}

// A hero who faces further than everything else ends the match for all with his next shot.
TEST(Door, DirectionsHaveNoLength) {
    TestMatch match;
    match.Start();
    for (const int part : {512, 1 << 20, (1 << 20) + 1, 1 << 24, 3'068'000, INT_MAX, INT_MIN}) {
        // Paired with 0, 1 and itself, each part makes a direction along an axis, one slightly off
        // it and a diagonal. INT_MIN is in the list because its negative does not fit into an int,
        // so a plain change of sign cannot make it positive.
        for (const int other : {0, 1, part}) {
            BufferIO payload;
            payload.Write(static_cast<uint32_t>(1000));
            payload.Write(static_cast<int>(kPrimary));
            payload.Write(part);
            payload.Write(other);
            match.extra = {{2, WorldIO::CODE_HERO_STOP_WEAPON, payload.GetBytes(0)}};
            match.Run();
            // No part of a direction of length one is greater than one, so it is enough to look at
            // X and Y by themselves. Squaring them here could overflow just when the facing is
            // wrong.
            const FVector facing = match[0].HeroOf(2).Facing();
            EXPECT_LE(FixedMath::Abs(facing.X()), FixedNumber::One) << part;
            EXPECT_LE(FixedMath::Abs(facing.Y()), FixedNumber::One) << part;
        }
    }
}

// Whoever says that each of his shots was long on its way gains nothing by it, also when he waits.
TEST(Door, ShotsAreNotOlderThanTheWeaponWasReady) {
    TestContent content;
    content.Ability("blast").preCast = Value(0.4);
    content.Ability("blast").postCast = Value(0.4);
    for (WeaponTypeAssignment weapon : {kPrimary, WeaponTypeAssignment::Secondary}) {
        const auto countShots = [&](int framesBack, int wait) {
            TestMatch match(content);
            match.Start();
            // These frames pass first so that Frame() - framesBack does not point to a time before
            // the match was started.
            match.Run(framesBack);
            EntityAbilities& abilities = *match[0].Hero().Abilities;
            Counter shots;
            abilities.StartedPreProduceAbility.Add(Bind<&Counter::Count<AbilityTemplate>>(&shots));
            // Here ready counts the frames in a row in which the weapon could be used. With a wait
            // of 3 the shot is held back while ready is 1, 2 and 3, and goes out at 4. The match
            // runs in the loop's own step, so a frame that ends with continue passes as well. 600
            // frames are 40 seconds.
            for (int frame = 0, ready = 0; frame < 600; ++frame, match.Run()) {
                ready = abilities.CanUseWeapon(weapon) ? ready + 1 : 0;
                if (ready <= wait) continue;
                match[0].world.IO->UserHeroUseWeapon(weapon, FVector(), FVector(),
                                                     match[0].world.Frame() - framesBack);
            }
            return shots.count;
        };
        // The measure is a player who fires as soon as he can and claims no delay. The others
        // claim five frames and wait for less than that, exactly that and more.
        const int honest = countShots(0, 0);
        // One shot more than an honest player has is fine, as the first may have waited.
        for (int wait : {0, 3, 5, 8}) EXPECT_LE(countShots(5, wait), honest + 1) << wait;
    }
}

// Three seconds are 45 frames. After 30 of them nothing may have been fired, and after 15 more the
// weapon has to fire. The trigger is pulled just once, before the start, so this also shows that
// holding it early is not forgotten.
TEST(Door, NobodyShootsBeforeTheStart) {
    TestContent content;
    content.Rules().startTimeSeconds = 3;
    content.Gear().primaryAbility_id = AddCounted(content);
    TestMatch match(content);
    match.Start();
    match[0].world.IO->UserHeroStartWeapon(kPrimary, FVector::FromWhole(1, 0));
    match.Run(30);
    EXPECT_EQ(match[0].Hero().TotalShield(), 0);
    match.Run(15);
    EXPECT_GT(match[0].Hero().TotalShield(), 0);
}

// Each new hero is healthy and ready to fire.
TEST(Door, AHeroLivesForAWhile) {
    TestContent content;
    content.Rules().startTimeSeconds = 2;
    content.Rules().canChangeClassAnywhere = true;
    content.AddCard();
    TestMatch match(content);
    match.GiveAllCards();
    match.Start();
    const auto countHeroes = [&](int frames) {
        int heroes = 0;
        const WorldPlayer& player = *match[0].world.Players->User();
        for (const Entity* last = player.GetEntity(); frames > 0; --frames) {
            // The remainder changes between 0 and 1 each frame, so he always asks for the other
            // hero and never for the one that he asked for last.
            const auto next = static_cast<size_t>(frames % 2);
            match[0].world.IO->UserChooseHero(*player.PlayerTO().characters[next], false);
            match.Run();
            // exchange returns the entity of the frame before and stores the present one, so this
            // adds 1 whenever the entity has changed during the frame.
            heroes += std::exchange(last, player.GetEntity()) != player.GetEntity();
        }
        return heroes;
    };
    EXPECT_GT(countHeroes(20), 10) << "there is time before the start";
    // The start comes after two seconds, which is 30 frames: 20 were used for counting and these
    // 10 take the match up to it. In the 150 frames that follow, ten seconds, he asks just as
    // often but may change twice at most.
    match.Run(10);
    EXPECT_LE(countHeroes(150), 2);
}

// The next life comes after the same wait, whatever was chosen for it.
TEST(Door, WhoHasChosenAnotherHeroWaitsToo) {
    TestContent content;
    content.AddCard();
    TestMatch match(content);
    match.GiveAllCards();
    match.Start();
    match.RunWith([](TestClient& client) {
        // At his starting place the choice could be carried out at once. Away from it, it has to
        // wait for his next life, which the check of HeroWaitingToSpawn makes sure of before he is
        // killed. The target is moved too, so that no old one leads him back.
        const FVector away = FVector::FromWhole(0, -5);
        client.HeroOf(1).SetPosition(away);
        client.HeroOf(1).SetTargetPosition(away);
    });
    const WorldPlayer& player = *match[0].world.Players->User();
    const CharacterTO* choice = player.PlayerTO().characters[1].Get();
    match[0].world.IO->UserChooseHero(*choice, false);
    match.Run();
    ASSERT_EQ(player.HeroWaitingToSpawn, choice);
    match.Kill(1, 2);
    match.Run(2);
    // He died as the hero that he had played until then. The one that he has chosen is still to
    // come and must not be taken for the dead one.
    EXPECT_NE(player.DiedHeroTO, choice);
    EXPECT_GT(player.HeroSecondsToRespawn, FixedNumber::One);
    // 2 + 25 = 27 frames after the kill he still has to be dead, and after 10 more he has to be
    // back. This holds the wait between about 1.8 and 2.5 seconds.
    match.Run(25);
    EXPECT_FALSE(player.HasActiveEntity());
    match.Run(10);
    EXPECT_TRUE(player.HasActiveEntity());
    EXPECT_EQ(player.SpawnedHeroTO, choice);
}

// Where the teams have no homes, a hero is changed in the circle where he came back. Who has left
// it cannot heal by stepping on it again.
TEST(Door, WhoHasLeftHisCircleWaitsForHisNextFall) {
    for (const bool hasHomes : {false, true}) {
        SCOPED_TRACE(hasHomes);
        TestContent content;
        // The homes are laid over the spawn points, so in both rounds he starts at the same place
        // and only the rule for changing there differs.
        if (hasHomes) content.Layout().teamAreas = content.Layout().teamSpawnPoints;
        content.AddCard();
        TestMatch match(content);
        match.GiveAllCards();
        match.Start();
        const WorldPlayer& player = *match[0].world.Players->User();
        const FVector home = match[0].Hero().Position();
        // True only if the new hero is there within two frames. A choice that is accepted but has
        // to wait gives false, and stays in HeroWaitingToSpawn.
        const auto choose = [&](size_t card) {
            match[0].world.IO->UserChooseHero(*player.PlayerTO().characters[card], false);
            match.Run(2);
            return player.SpawnedHeroTO == player.PlayerTO().characters[card].Get();
        };
        const auto walkTo = [&](FVector place) {
            match.RunWith([&](TestClient& client) {
                client.HeroOf(1).SetPosition(place);
                client.HeroOf(1).SetTargetPosition(place);
            });
            match.Run();
        };
        EXPECT_TRUE(choose(1));
        match.Run(6 * 15);
        walkTo(FVector::FromWhole(0, -5));
        EXPECT_FALSE(choose(0));
        walkTo(home);
        match.Run(2);
        // The choice of card 0 was made while he was away. With homes it is carried out as soon as
        // he is back in his, so nothing waits any longer. Without homes, stepping on the old
        // circle again changes nothing and the choice goes on waiting.
        EXPECT_EQ(player.HeroWaitingToSpawn == nullptr, hasHomes);
        if (hasHomes) continue;
        // Only a fall helps now. The waiting choice becomes his next life, and as he comes back in
        // a circle, he can change at once again.
        match.Kill(1, 2);
        match.Run(60);
        EXPECT_EQ(player.SpawnedHeroTO, player.PlayerTO().characters[0].Get());
        EXPECT_TRUE(choose(1)) << "he is back in a circle";
    }
}

// What was lost with the connection is sent again, and counts once.
TEST(Door, InputsCountOnce) {
    TestContent content;
    content.Gear().primaryAbility_id = AddCounted(content);
    TestMatch match(content);
    match.Start();
    WorldIO& io = *match[0].world.IO;
    io.UserHeroUseWeapon(kPrimary, FVector(), FVector::FromWhole(3, 0), 0);
    // Taking the outbox before the frame runs is what loses the message: the player's device has
    // sent it, but no world gets it.
    const TestFrame lost = std::exchange(match[0].outbox, {});
    // Hearing from the relay that his own number has joined makes the client send again what has
    // not come back to him. The payload has to be the same to the byte, as it holds the input
    // number by which a second copy is recognized.
    match.extra = {{1, WorldIO::CODE_SERVER_PLAYER_JOIN, {}}};
    match.Run();
    ASSERT_EQ(match[0].outbox.size(), 1u);
    EXPECT_EQ(match[0].outbox[0].payload, lost[0].payload);
    match.Run(20);
    // Now the first copy arrives after all. The shield has to stay at 10, where counting both
    // copies would give 20.
    match.extra = lost;
    match.Run(20);
    EXPECT_EQ(match[0].Hero().TotalShield(), 10);
}

// A player who has sent a huge input number would count on from there, and be heard no more.
TEST(Door, NobodyHasDoneThatMuch) {
    TestContent content;
    content.Gear().primaryAbility_id = AddCounted(content);
    TestMatch match(content);
    match.Start();
    BufferIO payload;
    // If this number were accepted, there would be no higher one for the player's next input, as
    // adding one to it wraps around to 0. The shot below is his own and has to count as if this
    // message had never come.
    payload.Write(UINT32_MAX);
    for (int value : {1, 512, 0}) payload.Write(value);  // slot and facing
    match.extra = {{1, WorldIO::CODE_HERO_STOP_WEAPON, payload.GetBytes(0)}};
    match.Run();
    match[0].world.IO->UserHeroUseWeapon(kPrimary, FVector(), FVector::FromWhole(3, 0), 0);
    match.Run(20);
    EXPECT_EQ(match[0].Hero().TotalShield(), 10);
}

// Whoever plays for the team may fire what stands there for it, and the shot is the same for all.
TEST(Door, TheWeaponOfATeamIsForThatTeam) {
    constexpr uint32_t kCannon = 9;
    TestContent content;
    content.Gear().primaryAbility_id = AddCounted(content);
    auto& kind = content.AddEntity<BasicEntityTemplate>(kCannon);
    // The cannon carries the same gear as the heroes, so its shots show in its own shield and can
    // be counted like theirs.
    kind.defaultGears_id = {content.Gear().id};
    kind.hp = Value(10);
    TestMatch match(content);
    match.Start();
    match.RunWith([](TestClient& client) {
        GameWorld& world = client.world;
        // The last entity of the setup is the kind that was added above. It belongs to the NPC
        // player of team 1 and is made in each world within the same frame, so that the worlds
        // stay equal.
        Entity& cannon = world.entityFactory->Create(world.Setup.Config.entities.back().Get(),
                                                     *world.Players->GetNpcPlayerForTeam(1));
        // TeamWeapon::Find goes by this label, whose number is that of the team. It has to be set
        // before the entity is added.
        cannon.TriggersLabel = "TeamWeapon1";
        world.Entities->Add(cannon);
    });
    const auto shield = [](TestClient& client) {
        return TeamWeapon::Find(client.world, 1)->TotalShield();
    };
    match[1].world.IO->UserTeamWeapon(FVector());  // of the other team
    match.Run(2);
    EXPECT_EQ(shield(match[0]), 0);
    match[0].world.IO->UserTeamWeapon(FVector::FromWhole(5000, 0));
    match.Run(2);
    EXPECT_EQ(shield(match[0]), 10);
    EXPECT_EQ(shield(match[1]), 10);
}

TEST(Door, ChoosingAnUnknownHeroIsAnswered) {
    TestMatch match;
    match.Start();
    CharacterTO unknown;
    unknown.card.Make().template_id = 99;
    // No card of the content has this template. The player's program waits for an answer to its
    // choice, so a refusal has to set No and must not be silent.
    match[0].world.IO->UserChooseHero(unknown, false);
    match.Run();
    EXPECT_EQ(match[0].world.Players->UserChooseEntityResult, YesNoAuto::No);
}

TEST(Door, ADifferentWorldIsReported) {
    TestMatch match;
    match.Start();
    match.Run(5);
    BufferIO payload;
    payload.Write(match[0].world.Frame() - 1);
    // The newest hash belongs to the current frame, so the one before it, at size() - 2, goes with
    // Frame() - 1. Adding 1 makes it wrong for certain, whatever the true value is.
    payload.WriteInt32R(match.hashes[match.hashes.size() - 2] + 1);
    match.extra = {{2, WorldIO::CODE_VALIDATE_HASH, payload.GetBytes(0)}};
    match.Run();
    ASSERT_EQ(match[0].errors.size(), 1u);
    EXPECT_TRUE(match[0].errors[0].starts_with("Out of sync detected at or before frame"));
}

// --- Who is who

TEST(Door, NobodyIsBetterThanTheGameAllows) {
    TestMatch match;
    WorldPlayerTO strong = TestMatch::MakePlayer(3);
    ValueModifier modifier;
    modifier.tag_id = TestContent::kDamageTag;
    modifier.multiply3dp = 50000;
    strong.modifiers.emplace_back(std::move(modifier));
    // The same player is tried in both ways in: as told by the relay under number 3, and as
    // brought by the sender himself under number 4. Neither may get in, so the two who were there
    // stay the only ones.
    match.extra.push_back({3, WorldIO::CODE_SERVER_PLAYER_JOIN, strong.ToBytes()});
    match.extra.push_back(JoinMessage(4, -1, strong));
    match.Run();
    EXPECT_EQ(match[0].world.Players->ActivePlayers().size(), 2u);
}

TEST(Door, NamesAreTidy) {
    TestMatch match;
    WorldPlayerTO loud = TestMatch::MakePlayer(3);
    // The brackets, the equals sign and the line feeds vanish, and the three bytes after LORY, a
    // line separator in UTF-8, become one space. That leaves 14 characters, so 10 of the 200 x fit
    // into a name of 24.
    loud.name = "<size=90>MAL\n\nLORY\xE2\x80\xA8" + std::string(200, 'x');
    match.extra.push_back({3, WorldIO::CODE_SERVER_PLAYER_JOIN, loud.ToBytes()});
    match.Run();
    EXPECT_EQ(match[0].world.Players->FindActive(3)->Name(),
              "size90MALLORY " + std::string(10, 'x'));
}

TEST(Door, EmotesAreSeenFourTimesASecond) {
    TestContent content;
    EmoteTemplate emote;
    emote.id = 1;
    content.config.emotes.emplace_back(std::move(emote));
    TestMatch match(content);
    match.Start();
    Counter seen;
    match[0].HeroOf(2).Visual->EmoteDispatch.Add(Bind<&Counter::Count<EmoteTemplate>>(&seen));
    // All hundred are sent before a single frame runs, so they fall into the same second. They are
    // counted in the other player's world, where they would be a nuisance.
    for (int i = 0; i < 100; ++i) match[1].world.IO->UserEmote(*match.config->emotes[0]);
    match.Run();
    EXPECT_EQ(seen.count, 4);
}

// Reports cost everybody time, so one who sends nothing but nonsense gets a few.
TEST(Door, NonsenseIsReportedAFewTimes) {
    TestMatch match;
    match.Start();
    WorldPlayerTO strong = TestMatch::MakePlayer(2);
    strong.characters[0]->card->level = 1000;
    // Four kinds of nonsense in each of 50 frames make 200 messages, of which at least one and
    // fewer than ten may be reported. The kinds are mixed so that no kind can have a limit of its
    // own that adds up to more.
    for (int i = 0; i < 50; ++i) {
        match.extra = {{2, WorldIO::CODE_CONTROL_HERO, {1}},
                       {2, 250, {}},
                       CheatMessageBy(2, WorldCheats::CMD_Win),
                       JoinMessage(2, 1, strong)};
        match.Run();
    }
    EXPECT_GT(match[0].errors.size(), 0u);
    EXPECT_LT(match[0].errors.size(), 10u);
}

// Sending much nonsense at once does not help. What the relay says about the player still counts.
TEST(Door, WhoTalksNonsenseIsNotHeardForTheRestOfTheFrame) {
    TestContent content;
    EmoteTemplate emote;
    emote.id = 1;
    content.config.emotes.emplace_back(std::move(emote));
    TestMatch match(content);
    match.Start();
    Counter seen[2];
    for (int player : {1, 2}) {
        match[0].HeroOf(player).Visual->EmoteDispatch.Add(
            Bind<&Counter::Count<EmoteTemplate>>(&seen[player - 1]));
    }
    // Returns how many emotes of player 1 and of player 2 were seen in this frame, and sets both
    // counters back for the next call.
    const auto emoteAfter = [&](int nonsense) {
        for (int i = 0; i < nonsense; ++i) {
            match.extra.push_back({2, WorldIO::CODE_CONTROL_HERO, {1}});
        }
        for (auto& client : match.clients) client->world.IO->UserEmote(*match.config->emotes[0]);
        match.Run();
        return std::pair(std::exchange(seen[0].count, 0), std::exchange(seen[1].count, 0));
    };
    // After 300 bad messages player 2 is not heard for this frame, while player 1 is not affected.
    // In the next frame one bad message is not enough to silence him, and nothing is left of the
    // silence before.
    EXPECT_EQ(emoteAfter(300), std::pair(1, 0));
    EXPECT_EQ(emoteAfter(1), std::pair(1, 1));
    for (int i = 0; i < 3; ++i) match.extra.push_back({2, 250, {}});
    // This message bears the number 2 like the nonsense before it, but it is the relay's. If it
    // were dropped with the rest, a player who is gone would stay active.
    match.extra.push_back({2, WorldIO::CODE_SERVER_PLAYER_LEFT, {}});
    match.Run();
    EXPECT_FALSE(match[0].world.Players->FindActive(2));
}

TEST(Door, AFullTeamStaysAsItIs) {
    TestMatch match(TestContent(), 3);
    match.Run();
    // Both ask for team 1 in the same frame, and it has room for one. Messages are taken in their
    // order, so player 1 gets the place and player 3 keeps 0, which means no team.
    for (int id : {1, 3}) match.extra.push_back(JoinMessage(id, 1, TestMatch::MakePlayer(id)));
    match.Run();
    EXPECT_EQ(match[0].world.Players->FindActive(1)->Team, 1);
    EXPECT_EQ(match[0].world.Players->FindActive(3)->Team, 0);
}

// A bot plays for whoever is away.
TEST(Door, WhoIsAwayKeepsHisPlaceForTwentySeconds) {
    TestContent content;
    content.config.GameplaySettings.Make().aiTakeOverOnLeave = true;
    TestMatch match(content);
    match.Start();
    const WorldPlayers& players = *match[0].world.Players;
    players.FindActive(1);
    const int team = players.FindActive(2)->Team;
    // Gives 0 for an account that nobody has as well as for a player without a team. Players who
    // have left are looked up too, because player 2 keeps his team while he is away.
    const auto teamOf = [&](int account) {
        const auto* player = players.FindActiveOrLeftByVarnel("account" + std::to_string(account));
        return player ? player->Team : 0;
    };
    match.extra = {{2, WorldIO::CODE_SERVER_PLAYER_LEFT, {}}};
    match.Run();
    // This request comes in the first frame after player 2 has left, and is refused. The next one
    // comes after 20 * 15 = 300 frames have run, when his place may be given away.
    match.extra = {JoinMessage(3, team, TestMatch::MakePlayer(3))};
    match.Run(20 * 15);
    EXPECT_EQ(teamOf(3), 0);
    EXPECT_EQ(teamOf(2), team);
    match.extra = {JoinMessage(3, -1, TestMatch::MakePlayer(3))};
    match.Run();
    EXPECT_EQ(teamOf(3), team);
    EXPECT_EQ(teamOf(2), 0);
    match.extra = {JoinMessage(4, team, TestMatch::MakePlayer(2))};
    match.Run();
    EXPECT_EQ(teamOf(2), 0) << "the team is full";
}

// Everybody in a match can read and write everybody's account: it belongs to the number that has
// brought it first. Player 2 is the victim, or comes back after his program was killed.
struct Claim {
    const char* what;
    // Each inner list is one frame. Messages in the same list arrive together, which is not the
    // same as one frame after the other: the world may have to act on a return before it hears
    // that the old line is dead.
    std::vector<TestFrame> frames;
    int owner;            // who has the hero of player 2 afterwards
    int number;           // and whose account this number brought, if it has a player
    std::string account;  // empty: it has none
};

// GoogleTest finds this function by the type of its argument and names a failed case with it. It
// has to stay in the namespace of Claim, or the bytes of the struct are printed instead.
void PrintTo(const Claim& claim, std::ostream* out) {
    *out << claim.what;
}

class Claims : public testing::TestWithParam<Claim> {};

FrameMessage Told(int number, int account) {
    return {number, WorldIO::CODE_SERVER_PLAYER_JOIN, TestMatch::MakePlayer(account).ToBytes()};
}
// The relay of a hosted room knows nobody.
FrameMessage Comes(int number) {
    return {number, WorldIO::CODE_SERVER_PLAYER_JOIN, {}};
}
FrameMessage Leaves(int number) {
    return {number, WorldIO::CODE_SERVER_PLAYER_LEFT, {}};
}
FrameMessage Asks(int number, int account) {
    // Only the account is sent, without a player, so this can take up a hero who is already in the
    // match but has nothing to begin a new one with.
    BufferIO payload;
    payload.Write(-1);
    payload.Write(true);
    payload.Write(TestMatch::MakePlayer(account).varnel);
    return {number, WorldIO::CODE_JOIN_TEAM, payload.GetBytes(0)};
}
FrameMessage Brings(int number, int account) {
    // Brings the whole player along. If the account's hero belongs to another number, the sender
    // can begin as somebody new, and the hero stays where he is.
    return JoinMessage(number, -1, TestMatch::MakePlayer(account));
}
FrameMessage BringsNoAccount(int number) {
    WorldPlayerTO player = TestMatch::MakePlayer(number);
    player.varnel.clear();
    return {number, WorldIO::CODE_SERVER_PLAYER_JOIN, player.ToBytes()};
}

TEST_P(Claims, GoByTheRelay) {
    TestContent content;
    content.config.GameplaySettings.Make().aiTakeOverOnLeave = true;
    content.Rules().maxPlayers = 6;
    TestMatch match(content);
    match.Start();
    const WorldPlayers& players = *match[0].world.Players;
    // The pointer is kept through all frames, because a hero who changes hands stays the same
    // WorldPlayer and gets another Uid. Looking him up again by number could find somebody else.
    const WorldPlayer* hers = players.FindActive(2);
    for (const TestFrame& frame : GetParam().frames) {
        match.extra = frame;
        match.Run();
    }
    // Numbers of connected players fit into a byte. A Uid above 255 therefore belongs to nobody on
    // a line, which the table writes as 0.
    EXPECT_EQ(hers->Uid() > 255 ? 0 : hers->Uid(), GetParam().owner);
    const WorldPlayer* player = players.FindActive(GetParam().number);
    EXPECT_EQ(player ? player->Varnel() : "nobody", GetParam().account);
    // Player 1 is the user of this world. Whatever the others claim, and also when he claims
    // something himself, he has to remain who he was.
    EXPECT_EQ(players.User(), players.FindActive(1));
}

// Some names go on from the row above. In "until it does" number 5 asks while 2 still counts as
// present and gets nothing; after Leaves(2) the same request succeeds, so the owner is 5. The rows
// call MakePlayer before main begins, so it must not depend on static data of another source file.
const Claim kClaims[] = {
    {"comes back", {{Leaves(2)}, {Told(2, 2)}}, 2, 2, "account2"},
    {"comes back into a hosted room", {{Leaves(2)}, {Comes(2)}, {Asks(2, 2)}}, 2, 2, "account2"},
    {"comes back with another number", {{Leaves(2)}, {Told(5, 2)}}, 5, 2, "nobody"},
    {"and into a hosted room", {{Leaves(2)}, {Comes(5)}, {Asks(5, 2)}}, 5, 5, "account2"},
    {"is back before the relay has noticed", {{Told(5, 2)}, {Asks(5, 2)}}, 2, 5, "nobody"},
    {"until it does", {{Told(5, 2), Asks(5, 2)}, {Leaves(2)}, {Asks(5, 2)}}, 5, 5, "account2"},
    {"begins as somebody new", {{Told(5, 2), Asks(5, 2)}, {Brings(5, 2)}}, 2, 5, "account2"},
    {"has his own number again",
     {{Leaves(2)}, {Told(5, 2), Asks(5, 2)}, {Told(2, 2)}},
     2,
     5,
     "nobody"},
    {"leaves his number to a newcomer", {{Leaves(2)}, {Told(2, 7)}}, 0, 2, "account7"},
    {"and in a hosted room", {{Leaves(2)}, {Comes(2)}, {Brings(2, 7)}}, 0, 2, "account7"},
    {"finds another with his number",
     {{Leaves(2)}, {Told(2, 7)}, {Told(5, 2)}, {Leaves(2)}, {Told(2, 2)}},
     5,
     2,
     "account7"},
    {"is claimed", {{Comes(5)}, {Asks(5, 2)}}, 2, 5, "nobody"},
    {"is claimed by another player", {{Brings(1, 2), Asks(1, 2)}}, 2, 1, "account1"},
    {"is claimed by him when he is away", {{Leaves(2)}, {Brings(1, 2)}}, 2, 1, "account1"},
    {"is claimed by one without an account", {{BringsNoAccount(5)}, {Brings(5, 2)}}, 2, 5, ""},
};
INSTANTIATE_TEST_SUITE_P(WhoeverHe, Claims, testing::ValuesIn(kClaims));

// Whose number says again and again that it is somebody new keeps one place, and one more for a
// while. All others keep theirs for as long as ever: a hosted room gives a number to the next, and
// nobody can tell that from somebody who has changed his account.
TEST(Door, OneLineDoesNotFillTheMatch) {
    std::vector<TestFrame> often;  // for half a minute, in rooms whose relay knows nobody
    for (int account = 10; account < 40; ++account) {
        often.insert(often.end(), {{Leaves(5)}, {Comes(5)}, {Brings(5, account)}});
        // Three frames with messages and 12 empty ones make 15, one second for each account. The
        // 30 accounts take 450 frames, longer than the twenty seconds for which a place is kept.
        often.resize(often.size() + 12);
    }
    const TestFrame others{Comes(5), Brings(5, 8), Comes(6), Brings(6, 9)};
    // The first list is taken by value, so the long one can be used in several cases without
    // growing.
    const auto after = [](std::vector<TestFrame> first, const std::vector<TestFrame>& then) {
        first.insert(first.end(), then.begin(), then.end());
        return first;
    };
    const struct {
        const char* what;
        std::vector<TestFrame> frames;
        int account;  // has a place afterwards
    } cases[] = {
        {"killed long ago, and back with a new number",
         after({{Leaves(2)}}, after(often, {{Comes(6)}, {Asks(6, 2)}})), 2},
        {"somebody new", after(often, {{Comes(6)}, {Brings(6, 7)}}), 7},
        {"killed, and his number is another's", {{Leaves(2), Comes(2), Brings(2, 7)}, others}, 2},
        {"and then he has it again",
         {{Leaves(2), Comes(2), Brings(2, 7)},
          {Leaves(2), Comes(2), Asks(2, 2)},
          {Leaves(2)},
          others},
         2},
        {"or the relay has said who he is",
         {{Leaves(2), Comes(2), Brings(2, 7)}, {Told(2, 2)}, {Leaves(2)}, others},
         2},
        {"a new account on the same device", {{Leaves(2), Comes(2), Brings(2, 7)}}, 7},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        TestContent content;
        content.config.GameplaySettings.Make().aiTakeOverOnLeave = true;
        // Four places are just enough to make it tight. With players 1 and 2 and the newcomer 7,
        // one place is left for accounts 8 and 9, who ask together, and neither may push out
        // player 2.
        content.Rules().maxPlayers = 4;
        TestMatch match(content);
        match.Start();
        for (const TestFrame& frame : c.frames) {
            match.extra = frame;
            match.Run();
        }
        const auto* player =
            match[0].world.Players->FindActiveOrLeftByVarnel("account" + std::to_string(c.account));
        ASSERT_TRUE(player);
        EXPECT_GT(player->Team, 0);
    }
}

// The player's program has been killed, and knows only what the relay tells of the match so far.
TEST(Door, WhoComesBackWithANewNumberPlaysOn) {
    TestContent content;
    content.config.GameplaySettings.Make().aiTakeOverOnLeave = true;
    content.Gear().primaryAbility_id = AddCounted(content);
    TestMatch match(content);
    match.Start();
    // Reads match[1] anew at each call, so it still works after the client there has been replaced
    // below.
    const auto shoot = [&] {
        match[1].world.IO->UserHeroUseWeapon(kPrimary, FVector(), FVector::FromWhole(3, 0), 0);
        match.Run(20);
    };
    shoot();
    shoot();
    const int shield = match[0].HeroOf(2).TotalShield().IntValue();
    match.clients[1] = std::make_unique<TestClient>(match.config, *match.setupTO, 2);
    TestClient& again = match[1];
    again.world.Players->SetUserNumber(5);
    // Frames are counted from 1, the list from 0. All of them have to be applied in order before
    // the client joins in, or its world would not be that of the others.
    for (size_t i = 0; i < match.frames.size(); ++i) {
        again.Apply(static_cast<int>(i) + 1, match.frames[i]);
    }
    // Going through the old frames may have made the client write messages. They belong to the
    // past and must not be sent now.
    again.outbox.clear();
    match.extra = {Told(5, 2)};
    again.world.IO->UserJoinTeam(TestMatch::MakePlayer(2), -1);
    match.Run();
    EXPECT_FALSE(again.world.Players->IsUserIn()) << "the relay has not noticed yet";
    match.extra = {Leaves(2)};
    match.Run();
    // The refused request is not kept anywhere, so he has to ask again once the relay has reported
    // the old line as dead.
    again.world.IO->UserJoinTeam(TestMatch::MakePlayer(2), -1);
    match.Run();
    ASSERT_TRUE(again.world.Players->IsUserIn());
    shoot();
    // The hero is found under number 5 and still has the shield of the first two shots. The 10 on
    // top show that the new program goes on counting inputs where the killed one stopped; starting
    // over, its shot would be taken for an old one.
    EXPECT_EQ(match[0].HeroOf(5).TotalShield().IntValue(), shield + 10);
}

FrameMessage Shot(int number, uint32_t input) {
    // Written by hand because a client would choose the input number itself. After it come the
    // slot, the two vectors and the frame, in the order of the arguments of UserHeroUseWeapon.
    BufferIO payload;
    payload.Write(input);
    payload.Write(static_cast<int>(kPrimary));
    GameWorldUtils::WritePosition(payload, FVector());
    GameWorldUtils::WritePosition(payload, FVector::FromWhole(3, 0));
    payload.Write(0);
    return {number, WorldIO::CODE_HERO_USE_WEAPON, payload.GetBytes(0)};
}
FrameMessage Chooses(int number, uint32_t input) {
    BufferIO payload;
    // The input number stands first, as in Shot, since choosing a hero is counted too. The hero is
    // the first one of the player made for this number, also when the number plays under another
    // account.
    payload.Write(input);
    payload.WriteSized(TestMatch::MakePlayer(number).characters[0]->ToBytes());
    payload.Write(false);
    return {number, WorldIO::CODE_CHOOSE_HERO, payload.GetBytes(0)};
}

// A player's inputs are counted. Somebody else who plays under his account counts as far as anybody
// can, before he comes or while he is away.
TEST(Door, NobodyUsesUpTheInputsOfAnother) {
    constexpr uint32_t kLast = 1 << 30;
    const struct {
        const char* what;
        int victim;  // his number at the end
        std::vector<TestFrame> frames;
    } cases[] = {
        {"has his number again", 2, {{Leaves(2)}, {Told(5, 2)}, {Shot(5, kLast)}, {Told(2, 2)}}},
        {"has another one",
         6,
         {{Leaves(2)}, {Told(5, 2)}, {Shot(5, kLast)}, {Leaves(5)}, {Told(6, 2)}}},
        {"comes later",
         7,
         {{Told(5, 7)}, {Brings(5, 7)}, {Chooses(5, 1)}, {}, {Shot(5, kLast)}, {Brings(7, 7)}}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        TestContent content;
        content.config.GameplaySettings.Make().aiTakeOverOnLeave = true;
        content.Rules().maxPlayers = 6;
        content.Gear().primaryAbility_id = AddCounted(content);
        TestMatch match(content);
        match.Start();
        // Account 7 is not in the match yet, so its client takes the place of the second one and
        // catches up. In the other cases the second client is the victim already, and keeps what
        // it knows.
        if (c.victim == 7) {
            match.clients[1] = std::make_unique<TestClient>(match.config, *match.setupTO, 7);
            for (size_t i = 0; i < match.frames.size(); ++i) {
                match[1].Apply(static_cast<int>(i) + 1, match.frames[i]);
            }
            match[1].outbox.clear();
        }
        // Taken only now, as replacing the client above destroys the world that an earlier
        // reference would point into.
        WorldIO& io = *match[1].world.IO;
        for (const TestFrame& frame : c.frames) {
            match.extra = frame;
            // Three frames pass for each list, so an empty list is simply a wait. In "comes later"
            // it gives number 5 time to get his hero before he shoots.
            match.Run(3);
        }
        match[1].world.Players->SetUserNumber(c.victim);
        ASSERT_TRUE(match[1].world.Players->IsUserIn());
        // A newcomer has no hero until he chooses one. This choice is a counted input as well, so
        // it would already fail if the other's numbers were held against him.
        io.UserChooseHero(*match[1].world.Players->User()->PlayerTO().characters[0], false);
        match.Run(5);
        ASSERT_TRUE(match[0].world.Players->FindActive(c.victim)->HasActiveEntity());
        const int shield = match[0].HeroOf(c.victim).TotalShield().IntValue();
        io.UserHeroUseWeapon(kPrimary, FVector(), FVector::FromWhole(3, 0), 0);
        match.Run(20);
        EXPECT_EQ(match[0].HeroOf(c.victim).TotalShield().IntValue(), shield + 10);
    }
}

// Players' numbers are bytes, and in a hosted room the relay does not say whose they are now.
TEST(Door, WhoGetsTheNumberOfSomebodyElseDoesNotPlayHisHero) {
    TestContent content;
    content.config.GameplaySettings.Make().aiTakeOverOnLeave = true;
    content.Rules().maxPlayers = 6;
    TestMatch match(content);
    match.Start();
    // The program of player 2 is gone before his number is given away, so nothing that it might
    // still send can mix with what the newcomer does.
    match.clients.pop_back();
    match.extra = {Leaves(2), Comes(2)};
    match.Run();
    match.clients.push_back(std::make_unique<TestClient>(match.config, *match.setupTO, 7));
    WorldPlayers& players = *match[1].world.Players;
    // The number is set before the old frames are applied. The newcomer thus sees number 2 join,
    // play and leave, and must not take any of that for his own.
    players.SetUserNumber(2);
    for (size_t i = 0; i < match.frames.size(); ++i) {
        match[1].Apply(static_cast<int>(i) + 1, match.frames[i]);
    }
    EXPECT_FALSE(players.IsUserIn());
    EXPECT_EQ(players.UserTeam(), 0);
    match[1].outbox.clear();
    // Nobody with account 7 has been in this match, so there is no hero to take up again and he
    // has to come in as a new player.
    match[1].world.IO->UserJoinTeam(TestMatch::MakePlayer(7), -1, true);
    match.Run();
    ASSERT_TRUE(players.IsUserIn());
    EXPECT_EQ(players.User()->Varnel(), TestMatch::MakePlayer(7).varnel);
    EXPECT_GT(players.UserTeam(), 0);
}

// Every new record of a player would be kept until the match ends.
TEST(Door, OnlyWhoWasAwayBringsANewRecord) {
    TestMatch match;
    match.Start();
    const WorldPlayer& player = *match[0].world.Players->FindActive(2);
    // The address is compared, not the content: a record that was replaced by an equal one would
    // look the same but still be one more to keep.
    const WorldPlayerTO* record = &player.PlayerTO();
    WorldPlayerTO changed = TestMatch::MakePlayer(2);
    changed.playerLevel = 7;
    match.extra = {JoinMessage(2, -1, changed)};
    match.Run();
    EXPECT_EQ(&player.PlayerTO(), record);
    match.extra = {Leaves(2), Told(2, 2)};
    match.Run();
    EXPECT_EQ(&player.PlayerTO(), record) << "the same again";
    // He was away and his record differs, so it is taken over this time. Only then may the level
    // be 7; the same change sent while he was playing had no effect.
    match.extra = {Leaves(2), {2, WorldIO::CODE_SERVER_PLAYER_JOIN, changed.ToBytes()}};
    match.Run();
    EXPECT_EQ(player.PlayerTO().playerLevel, 7);
}

}  // namespace
}  // namespace grindle
