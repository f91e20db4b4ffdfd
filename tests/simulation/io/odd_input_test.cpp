// Devices that send odd but well-formed input: whatever it is, all of them play on alike, and
// nobody gains by it. For more than a moment, and with the game's data of today:
//
//     GRINDLE_ODD_MATCHES=500 GRINDLE_ODD_GAME=build/release/resources.pack
//         build/release/tests/simulation_tests --gtest_filter='OddInput.*'
#include <gtest/gtest.h>

#include <random>
#include <set>

#include "config/gameplay/abilities.h"
#include "config/gameplay/emotes.h"
#include "config/meta/cards.h"
#include "foundation/platform/packed_resources.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/core/world_random.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/world_entities.h"
#include "simulation/level/level_rules.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "simulation/support/known_game.h"
#include "simulation/support/test_match.h"

namespace grindle {
namespace {

// Without the variable the known game is read, so an ordinary run needs no built pack.
std::shared_ptr<GameConfig> ReadGame(TesselRoot& root) {
    const char* pack = std::getenv("GRINDLE_ODD_GAME");
    return pack ? ReadDatabase<GameConfig>(PackedResources(pack).Read("GameConfig").value(), root)
                : ReadKnownGame(root);
}

// Plays all clients of a match at random. Act() comes before each match.Run(): it fills the
// outboxes through the User... calls and puts forged messages and the relay's news in match.extra.
// All choices come from one generator with a given seed, so one more draw anywhere changes what
// follows in that match. The match must outlive this object, which keeps a reference to it.
class OddPlayers {
  public:
    OddPlayers(TestMatch& match, unsigned seed) : match_(match), random_(seed) {}

    void Act() {
        for (auto& client : match_.clients) {
            for (int i = Below(4); i > 0; --i) Act(*client);
            // A client marked as away still acts in the next frames, so input also comes from
            // players whom the relay has reported as gone.
            if (Below(200) == 0) LeaveOrReturn(client->playerId);
        }
    }
    // The player owns a hero of each character card in the config, at level 1 to 3. Levels are
    // drawn anew in each call, so someone who comes back may bring other levels than he left with.
    WorldPlayerTO MakePlayer(int id) {
        WorldPlayerTO player = TestMatch::MakePlayer(id);
        player.characters.clear();
        for (const auto& card : match_.config->characterCards) {
            CharacterTO hero;
            hero.card.Make().template_id = card->id;
            hero.card->level = 1 + Below(3);
            player.characters.emplace_back(std::move(hero));
        }
        return player;
    }

  private:
    // Gives 0 to limit - 1. The limit must be above zero, so the lists of heroes and emotes that
    // are drawn from must not be empty.
    int Below(int limit) { return static_cast<int>(random_() % static_cast<unsigned>(limit)); }
    template <class T, size_t N>
    T OneOf(const T (&values)[N]) {
        return values[Below(N)];
    }

    // Numbers are small most of the time, and sometimes as large as a message carries.
    FixedNumber AnyNumber() {
        const int whole = Below(8) > 0 ? Below(40) - 20 : OneOf({0, 2047, -2047, 30'000, -30'000});
        return FixedNumber::FromInt(whole) + FixedNumber(Below(65536));
    }
    FVector AnyWay() { return Below(10) == 0 ? FVector() : FVector(AnyNumber(), AnyNumber()); }
    WeaponTypeAssignment AnyWeapon() {
        using enum WeaponTypeAssignment;
        // Repeating a value makes it likelier: Primary comes up 3 times in 14.
        return OneOf({None, Primary, Primary, Primary, Secondary, Secondary, Tertiary, Quaternary,
                      Ultimate, Ultimate2, StartUltimate, StartUltimate, Ultimate3, AutoAttack});
    }
    int AnyFrame(const GameWorld& world) {
        // Two of the ten are the present frame; the others claim a shot from the past, the future
        // or the ends of the number range.
        return OneOf({0, 1, -1, world.Frame(), world.Frame(), world.Frame() - 5,
                      world.Frame() - 100, world.Frame() + 1000, INT32_MAX, INT32_MIN});
    }

    // A message with right numbers in wrong places.
    FrameMessage AnyMessage(int sender) {
        BufferIO payload;
        for (int i = Below(12); i > 0; --i) {
            // Write() makes proper numbers, so the reader gets past the decoding and has to judge
            // the values themselves. There may be 0 to 11 of them, too few or too many for the
            // message.
            payload.Write(OneOf({0, 1, -1, 2, 8, 67, 300, -300, 1 << 19, 1 << 30, INT32_MIN}));
        }
        return {sender, static_cast<uint8_t>(WorldIO::CODE_JOIN_TEAM + Below(13)),
                payload.GetBytes(0)};
    }

    void Act(TestClient& client) {
        if (Below(20) == 0) match_.extra.push_back(AnyMessage(client.playerId));
        GameWorld& world = client.world;
        WorldIO& io = *world.IO;
        const WorldPlayer* user = world.Players->User();
        if (!user || user->Team < 1) {
            // Without a team the only thing to do is to join. Mostly that is with -1, and one time
            // in six with a number from -1 to 3.
            return io.UserJoinTeam(MakePlayer(client.playerId), Below(6) == 0 ? Below(5) - 1 : -1);
        }
        const FVector here = user->GetEntity() ? user->GetEntity()->Position() : FVector();
        const auto& characters = user->PlayerTO().characters;
        // Without an active entity only cases 0 to 2 can come up. With one, 5 of 16 draws use a
        // weapon and 4 of 16, cases 12 to 15, fall to the default and move the hero.
        switch (Below(user->HasActiveEntity() ? 16 : 3)) {
            case 0:
                return io.UserChooseHero(*characters[Below(static_cast<int>(characters.size()))],
                                         Below(2) == 0);
            case 1:
                return io.UserEmote(
                    *match_.config->emotes[Below(static_cast<int>(match_.config->emotes.size()))]);
            case 2:
                // These rare requests do not return, so they can share a frame with one another
                // and with the team weapon.
                if (Below(10) == 0) io.UserJoinTeam(MakePlayer(client.playerId), Below(5) - 1);
                if (Below(10) == 0) io.UserNodeInteraction(Below(250));
                if (Below(10) == 0) io.UserUseCheat(static_cast<uint32_t>(Below(40)));
                return io.UserTeamWeapon(here + AnyWay());
            case 3:
            case 4:
                return io.UserHeroStartWeapon(AnyWeapon(), AnyWay());
            case 5:
            case 6:
                return io.UserHeroStopWeapon(AnyWeapon(), AnyWay());
            case 7:
            case 8:
            case 9:
            case 10:
            case 11:
                return io.UserHeroUseWeapon(AnyWeapon(), here + AnyWay(), here + AnyWay(),
                                            AnyFrame(world));
            default:
                return io.UserHeroControl(here, AnyWay(), AnyWeapon(), AnyWay());
        }
    }

    // What the relay says when a line is lost and comes back.
    void LeaveOrReturn(int player) {
        // erase() tells whether the player was away: 0 means he was here and now leaves, 1 means
        // he was away and now returns.
        if (away_.erase(player) == 0) {
            away_.insert(player);
            match_.extra.push_back({player, WorldIO::CODE_SERVER_PLAYER_LEFT, {}});
        } else {
            match_.extra.push_back(
                {player, WorldIO::CODE_SERVER_PLAYER_JOIN, MakePlayer(player).ToBytes()});
        }
    }

    TestMatch& match_;
    std::mt19937 random_;
    std::set<int> away_;
};

// Sees to it that nobody gains by what he sends.
class Referee : public Live {
  public:
    // Watching has to begin before heroes appear, since the checks hang on the event for added
    // entities. One world is enough, as the test requires the others to be equal to it.
    explicit Referee(GameWorld& world) : world_(world) {
        world.Entities->Added.Add(Bind<&Referee::OnAdded>(this));
    }

  private:
    // The simulation runs 15 frames a second, so 2 seconds are 30 frames.
    static int InFrames(FixedNumber seconds) { return (seconds * 15).IntValue(); }

    // Counts the uses of each ability by one hero. The limit is on all uses since the first, not
    // on the gap between two, so a single late shot does no harm to the next.
    struct Weapons : Live {
        explicit Weapons(Entity& entity) : hero(entity) {}
        // The first shot may come a quarter of a second early, and as much later than it was sent.
        void OnStarted(const AbilityTemplate& ability) {
            constexpr int kAllowance = 9;
            const FixedNumber cooldown =
                ValueModifierUtils::GetInitialValue(ability.cooldown.Get());
            const int frame = hero.World->Frame();
            auto& [first, uses] = used.try_emplace(&ability, frame, 0).first->second;
            // The first use is compared with zero, and the count goes up afterwards. With a
            // cooldown of 4 seconds the sixth use has 5 before it: 4 * 0.95 * 5 is 19 seconds,
            // about 285 frames, so with the allowance it may come some 276 frames after the first.
            const FixedNumber fastest = cooldown * FixedNumber::FromTwoDecimal(95) * uses++;
            EXPECT_GE(frame - first + kAllowance, InFrames(fastest))
                << ability.id << " by player " << hero.Owner.Uid() << " in frame " << frame;
        }
        Entity& hero;
        std::map<const AbilityTemplate*, std::pair<int, int>> used;  // since when, how often
    };

    void OnAdded(Entity& hero) {
        if (!hero.IsOwnersMainEntity() || hero.Owner.Uid() < 1) return;
        // Held by pointer because the event keeps the address, which must not move when the vector
        // grows.
        weapons_.push_back(std::make_unique<Weapons>(hero));
        hero.Abilities->StartedPreProduceAbility.Add(
            Bind<&Weapons::OnStarted>(weapons_.back().get()));
        const LevelRules& rules = *world_.Rules;
        // Shots are watched in any case; changes of hero only count in active time and where
        // heroes do not revive.
        if (!rules.WithinActiveTime() || rules.Rule().heroReviving) return;
        Player& player = players_[&hero.Owner];
        const Ref<Entity> before = std::exchange(player.hero, &hero);
        // Only a living hero who is still in the world was changed by choice. One who died or is
        // gone may be replaced at once.
        if (!before || before->IsDead() || !Contains(world_.Entities->Entities(), before)) return;
        constexpr int kBetweenChanges = 5 * 15;
        EXPECT_GE(world_.Frame(), player.mayChangeFrom) << "a new hero for " << hero.Owner.Uid();
        // After a change in frame 100 the next may come in frame 175. The first is free, as
        // mayChangeFrom starts at 0.
        player.mayChangeFrom = world_.Frame() + kBetweenChanges;
    }

    GameWorld& world_;
    std::vector<std::unique_ptr<Weapons>> weapons_;
    struct Player {
        Ref<Entity> hero;
        int mayChangeFrom = 0;
    };
    std::map<const WorldPlayer*, Player> players_;
};

TEST(OddInput, LeavesAllWorldsAlikeAndFair) {
    const char* wanted = std::getenv("GRINDLE_ODD_MATCHES");
    const int matches = wanted ? std::atoi(wanted) : 6;
    TesselRoot root;
    const auto game = ReadGame(root);
    root.Register(game, true);
    for (int seed = 1; seed <= matches; ++seed) {
        // The seed also picks the level, so successive matches go round the levels of the game.
        const std::string& level = game->levels[seed % game->levels.size()]->id;
        SCOPED_TRACE(level + " " + std::to_string(seed));
        TestMatch match(*game, level, 3, seed);
        match.setupTO->devMode = seed % 4 == 0;  // which allows cheats
        std::optional<Referee> referee;
        if (!match.setupTO->devMode) referee.emplace(match[0].world);
        OddPlayers players(match, static_cast<unsigned>(seed));
        // At most 200 seconds of play.
        for (int frame = 0; frame < 3000 && !match[0].world.HasEnded(); ++frame) {
            players.Act();
            match.Run();
            if (HasFatalFailure()) return;
        }
        // A player who comes late plays all frames at once.
        TestClient late(match.config, *match.setupTO, 0);
        for (size_t i = 0; i < match.frames.size(); ++i) {
            late.Apply(static_cast<int>(i) + 1, match.frames[i]);
            // Compared after each frame, so the test stops at the first frame that differs and
            // names it.
            ASSERT_EQ(late.world.GetStateHashCode(), match.hashes[i]) << "frame " << i + 1;
        }
        EXPECT_EQ(late.world.Random->State(), match[0].world.Random->State());
    }
}

}  // namespace
}  // namespace grindle
