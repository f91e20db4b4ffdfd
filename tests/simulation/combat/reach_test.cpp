// What weapons do with the game's data of today.
#include <gtest/gtest.h>

#include "config/gameplay/abilities.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/gameplay/level_rules.h"
#include "config/gameplay/levels.h"
#include "foundation/platform/packed_resources.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_position.h"
#include "simulation/level/world_layout.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "simulation/support/test_match.h"

namespace grindle {
namespace {

// The game's data of today, without bots and an end.
const GameConfig& TodaysGame() {
    // Declared before the game, which is read with it, so it is also destroyed later. Both are
    // static: the data is read once and shared by the tests here, which is why it is handed out as
    // const.
    static TesselRoot root;
    static const auto game = [] {
        auto read = ReadDatabase<GameConfig>(PackedResources().Read("GameConfig").value(), root);
        for (auto& level : read->levels) level->fillAiPercent2dp = 0;
        for (auto& rules : read->levelRules) rules->endTimeSeconds = 0;
        // Zero turns the takeover off. The tests leave their heroes standing without input for
        // many seconds, and a bot that took over would walk them away.
        read->GameplaySettings->aiTakeOverAfterInactiveSeconds2dp = 0;
        return read;
    }();
    return *game;
}

class Range {
  public:
    Range() : match_(TodaysGame(), "scrapyard", 2, 1) {
        match_.Start();
        // Twenty seconds, so that the heroes are in play and no longer protected when the first
        // shot falls.
        match_.Run(15 * 20);
    }
    const GameConfig& Config() { return match_.config.Data(); }

    // Puts the heroes on a line along x, the given distance apart, casts the shot at the other one
    // and steps the match until it has had time to arrive. Both are healed first because the same
    // match serves many calls, and an old wound would count as a hit. A shot that needs more than
    // 20 steps counts as a miss.
    bool Hits(const AbilityTemplate& shot, FixedNumber distance) {
        constexpr int kFlight = 20;
        match_.RunWith([&](TestClient& client) {
            Entity& shooter = client.HeroOf(1);
            Entity& other = client.HeroOf(2);
            const FVector from(FixedNumber::FromInt(-6), FixedNumber::Zero);
            const FVector to = from + FVector(distance, FixedNumber::Zero);
            for (Entity* hero : {&shooter, &other}) hero->FillHealth();
            shooter.SetPosition(from);
            shooter.SetTargetPosition(from);
            other.SetPosition(to);
            other.SetTargetPosition(to);
            shooter.Abilities->Cast(shot, to, &shooter, shooter.Modifiers);
        });
        match_.Run(kFlight);
        const Entity& other = match_[0].HeroOf(2);
        return other.Health() < other.MaxHealth();
    }

  private:
    TestMatch match_;
};

// A shot hits whoever the end of its line touches, and nobody well behind: bots believe it, too.
TEST(Reach, OfAShotIsWhereItsLineEnds) {
    constexpr FixedNumber kBody = FixedNumber::Half;
    Range range;
    for (const auto& shot : range.Config().abilities) {
        const bool isAimed = shot->aimingType == AimingType::Directional && shot->showLaserSight &&
                             shot->laserDistance > 0;
        if (!isAimed || !shot->output || !shot->output->spawnEntity()) continue;
        const FixedNumber line = ValueModifierUtils::GetInitialValue(shot->distance.Get());
        // Moves the target away in steps of 0.05 until a shot misses; reach is then the last
        // distance that hit. For a line of 7 the expected end is 7.5, after 50 hits. The search
        // does not go below 5, so a shorter shot would leave reach at 5.
        FixedNumber reach = FixedNumber::FromInt(5);
        constexpr FixedNumber kStep = FixedNumber::FromTwoDecimal(5);
        while (range.Hits(*shot, reach + kStep)) reach += kStep;
        EXPECT_NEAR(reach.DoubleValue(), (line + kBody).DoubleValue(), 0.2) << shot->id;
    }
}

// The lightning of Sela's lantern strikes by itself.
TEST(Cloak, OutlastsTheLightningOfSelasLantern) {
    constexpr size_t kStormLantern = 7;
    TestMatch match(TodaysGame(), "scrapyard", 2, 1);
    // The cards have to be there before the match starts, since the hero is chosen from the
    // player's own cards below.
    match.GiveAllCards();
    match.Start();
    match.Run(15 * 3);
    const auto& cards = match[0].world.Players->User()->PlayerTO().characters;
    const auto lantern = std::ranges::find(
        cards, kStormLantern, [](const auto& each) { return each->card->template_id; });
    match[0].world.IO->UserChooseHero(**lantern, false);
    match.Run(15 * 15);  // and nobody is protected any more
    match.RunWith([&](TestClient& client) {
        Entity& sela = client.HeroOf(1);
        // Target positions are set along with the positions, so that both heroes stay where they
        // are put, 2 apart.
        client.HeroOf(2).SetPosition(FVector::FromWhole(0, 2));
        client.HeroOf(2).SetTargetPosition(FVector::FromWhole(0, 2));
        sela.SetPosition(FVector());
        sela.SetTargetPosition(FVector());
        sela.Effects->Add(*client.world.Setup.Config.GetEffectById("cloak"), &sela, sela.Modifiers,
                          nullptr);
    });
    match.Run(15 * 9);
    EXPECT_TRUE(match[0].HeroOf(1).Effects->InvisibilityLock.IsLocked());
    // Without this wound the check above would prove little: the cloak has to last although the
    // lightning did strike.
    EXPECT_LT(match[0].HeroOf(2).Health(), match[0].HeroOf(2).MaxHealth());
}

}  // namespace
}  // namespace grindle
