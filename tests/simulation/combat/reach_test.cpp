// How far shots fly, with the game's data of today.
#include <gtest/gtest.h>

#include "config/gameplay/abilities.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/gameplay/level_rules.h"
#include "config/gameplay/levels.h"
#include "foundation/platform/packed_resources.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_position.h"
#include "simulation/level/world_layout.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "simulation/support/test_match.h"

namespace grindle {
namespace {

class Range {
  public:
    Range() : match_(Game(), "scrapyard", 2, 1) {
        match_.Start();
        match_.Run(15 * 20);
    }
    const GameConfig& Config() { return match_.config.Data(); }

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
    static const GameConfig& Game() {
        static TesselRoot root;
        static const auto game = [] {
            auto read =
                ReadDatabase<GameConfig>(PackedResources().Read("GameConfig").value(), root);
            for (auto& level : read->levels) level->fillAiPercent2dp = 0;
            for (auto& rules : read->levelRules) rules->endTimeSeconds = 0;
            read->GameplaySettings->aiTakeOverAfterInactiveSeconds2dp = 0;
            return read;
        }();
        return *game;
    }
    TestMatch match_;
};

// Who is touched by the end of the line is hit, and nobody well behind it: bots believe it, too.
TEST(Reach, OfAShotIsWhereItsLineEnds) {
    constexpr FixedNumber kBody = FixedNumber::Half;
    Range range;
    for (const auto& shot : range.Config().abilities) {
        const bool isAimed = shot->aimingType == AimingType::Directional && shot->showLaserSight &&
                             shot->laserDistance > 0;
        if (!isAimed || !shot->output || !shot->output->spawnEntity()) continue;
        const FixedNumber line = ValueModifierUtils::GetInitialValue(shot->distance.Get());
        FixedNumber reach = FixedNumber::FromInt(5);
        constexpr FixedNumber kStep = FixedNumber::FromTwoDecimal(5);
        while (range.Hits(*shot, reach + kStep)) reach += kStep;
        EXPECT_NEAR(reach.DoubleValue(), (line + kBody).DoubleValue(), 0.2) << shot->id;
    }
}

}  // namespace
}  // namespace grindle
