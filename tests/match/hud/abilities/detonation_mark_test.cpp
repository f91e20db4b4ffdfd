/*
 * Checks a mark on a target that tells whether the user's aimed ability would reach it. Hero 1 is
 * given the fuse, and hero 2 an effect whose visual is the mark. The test then aims with hero 1 at
 * two distances and looks which half of the mark is active.
 */
#include "config/gameplay/abilities.h"
#include "config/gameplay/effects.h"
#include "config/gameplay/effects_movement.h"
#include "config/gameplay/gear.h"
#include "config/gameplay/visuals.h"
#include "match/hud/abilities/user_target_detonation_highlight_view.h"
#include "match/match_components.h"
#include "simulation/entities/entity_character_input.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "worldview/views/view_fixture.h"

namespace grindle {
namespace {

class DetonationMarkTest : public ViewTest {
  protected:
    // Registered before any test calls Start, so that the prototypes know the components when the
    // mark is built.
    DetonationMarkTest() { RegisterMatchComponents(prototypes); }
};

// Bright only where the ability that is aimed would reach.
TEST_F(DetonationMarkTest, TellsWhetherTheAimIsNear) {
    content.AddAbility("boom").distance = Value(4);
    content.Gear().primaryAbility_id = "boom";
    EffectTemplate fuse;
    fuse.id = "fuse";
    auto& detonation = fuse.proximityDetonation.Make();
    // Both ids name the ability of the primary weapon, which ties the fuse to the weapon that is
    // aimed below.
    detonation.landingAbility_id = detonation.aimAbility_id = "boom";
    content.config.effects.emplace_back(std::move(fuse));
    EffectTemplate mine;
    mine.id = "mine";
    mine.vfxs.emplace_back().Make().vfx_id = "effects/detonation_mark";
    content.config.effects.emplace_back(std::move(mine));
    assets.emplace_back("effects/detonation_mark");
    Start();
    Give(1, "fuse");
    Give(2, "mine");
    InMatch(2, [](Entity& target) {
        // Both heroes are put on one spot, so the aiming distance is also the distance from the
        // aim to the target. Against the reach of 4, an aim at 3 is near and one at 9 is not.
        target.SetPosition(target.World->Players->FindActive(1)->GetEntity()->Position());
    });
    Run(3);
    const auto* mark = ViewOf(Hero(2))->Object().FindFirst<UserTargetDetonationHighlightView>();
    ASSERT_TRUE(mark);
    EXPECT_TRUE(mark->notInRange->ActiveSelf());
    EntityCharacterInput& input = *Hero(1).ControlInput;
    input.ActiveAimingWeapon = WeaponTypeAssignment::Primary;
    input.SetUserAim(FVector::FromWhole(1, 0), FixedNumber::FromInt(60));
    for (const auto& [distance, isNear] : {std::pair{3, true}, {9, false}}) {
        input.AimingDistance = FixedNumber::FromInt(distance);
        engine.RunFrame(0.05);
        EXPECT_EQ(mark->inRange->ActiveSelf(), isNear) << distance;
    }
}

}  // namespace
}  // namespace grindle
