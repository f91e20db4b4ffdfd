// Marks that only the user sees: on whom his hero hunts, and when he can do something again.
#include "config/gameplay/abilities.h"
#include "config/gameplay/effects.h"
#include "config/gameplay/effects_movement.h"
#include "config/gameplay/effects_weapons.h"
#include "config/gameplay/gear.h"
#include "config/gameplay/visuals.h"
#include "gameui/root/root_ui.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/entities/entity_character_input.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "worldview/views/marks/cooldown_display_vfx.h"
#include "worldview/views/marks/targetted_auto_attack_view.h"
#include "worldview/views/view_fixture.h"

namespace grindle {
namespace {

// Both kinds of mark need a WorldSpaceUI, which is bound while the scene starts and injected
// afterwards, when the scope can supply what it asks for. The tests then compare what is shown
// before and after some steps.
class MarksTest : public ViewTest {
  protected:
    // Gives one player a hunt whose attack uses the primary weapon and puts the "hunted" effect,
    // with its picture, on the prey. All content must be in place before StartScene.
    void StartHunt(int hunter) {
        AbilityTemplate& strike = content.AddAbility("strike");
        strike.targetTypes = {TargetingType::Enemy};
        strike.distance = Value(5);
        content.Gear().primaryAbility_id = strike.id;
        EffectTemplate hunted;
        hunted.id = "hunted";
        hunted.lifeTime = Value(4);
        hunted.vfxs.emplace_back().Make().vfx_id = "effects/hunted";
        EffectTemplate hunt;
        hunt.id = "hunt";
        auto& attack = hunt.targettedAutoAttack.Make();
        attack.weapon = WeaponTypeAssignment::Primary;
        // The id is copied here, before hunted is moved into the content below; after the move it
        // could no longer be relied on.
        attack.trackerEffect_id = hunted.id;
        content.config.effects.emplace_back(std::move(hunted));
        content.config.effects.emplace_back(std::move(hunt));
        assets.emplace_back("effects/hunted");
        StartScene(2, [&] { scope->BindInstance(engine.Create("floor").Add<WorldSpaceUI>()); });
        scope->Inject(scope->Get<WorldSpaceUI>().Object());
        Run(2);
        // With two players, 3 - hunter is the other one: 2 for 1 and 1 for 2. The prey is put
        // where the hunter stands, so the distance of 0 is well within the 5 of the strike.
        InMatch(3 - hunter, [&](Entity& prey) {
            prey.SetPosition(prey.World->Players->FindActive(hunter)->GetEntity()->Position());
        });
        Give(hunter, "hunt");
        Run(4);
    }
    const UiImage* Ring() {
        // Null when no ring exists, which is what the second test expects.
        auto* ring = scope->Get<WorldSpaceUI>().Object().FindFirst<WorldSpaceEffectLifeUIRing>();
        return ring ? ring->ring : nullptr;
    }
};

TEST_F(MarksTest, OnlyTheHunterSeesHowLongHisMarkLasts) {
    StartHunt(1);
    const UiImage* ring = Ring();
    ASSERT_TRUE(ring);
    // The test asks for a change of the fill but not for its direction.
    const float before = ring->FillAmount();
    Run(20);
    EXPECT_NE(ring->FillAmount(), before);
}

TEST_F(MarksTest, SomebodyElsesMarkHasNoRing) {
    // Now the user's own hero is the prey. The mark belongs to the other player, so no ring may
    // appear.
    StartHunt(2);
    EXPECT_FALSE(Ring());
}

TEST_F(MarksTest, ACooldownIsShownWhileItRuns) {
    content.AddAbility("slow").cooldown = Value(2);
    content.Gear().primaryAbility_id = "slow";
    StartScene(2, [&] { scope->BindInstance(engine.Create("floor").Add<WorldSpaceUI>()); });
    scope->Inject(scope->Get<WorldSpaceUI>().Object());
    Run(2);
    SceneObject& object = engine.Create("cooldown", root);
    auto& display = object.Add<CooldownDisplayVfx>();
    display.onCooldown = &engine.Create("waits", &object);
    scope->Inject(object);
    // Comes after Inject, and needs the hero's view to exist, hence the steps that were run
    // before.
    display.Init(*ViewOf(Hero(1)));
    Run(1);
    EXPECT_FALSE(display.onCooldown->ActiveSelf());
    match->RunWith([](TestClient& client) {
        // The weapon is used in each client's world, which starts the cooldown of 2. The object is
        // hidden before, seen two steps later and hidden again after 40 more, when the cooldown
        // has passed.
        client.HeroOf(1).Abilities->UseWeapon(WeaponTypeAssignment::Primary, FVector(), 0);
    });
    Run(2);
    EXPECT_TRUE(display.onCooldown->ActiveSelf());
    Run(40);
    EXPECT_FALSE(display.onCooldown->ActiveSelf());
}

}  // namespace
}  // namespace grindle
