/*
 * Plays short matches between two heroes and checks when health bars exist, what they show, how
 * large they are and when they go. Content has to be edited before Start, because the match is
 * built from it. After that a test changes the simulation, through RunWith or by writing to its
 * state, and calls Run, which draws frames without stepping the match, so that the overlays can
 * catch up. Time passes for the heroes themselves only with match->Run.
 */
#include "worldview/overlays/health_bar_overlay.h"
#include "config/ui/match.h"

#include "config/gameplay/abilities.h"
#include "config/gameplay/effects_movement.h"
#include "config/gameplay/level_rules.h"
#include "engine/support/test_font.h"
#include "simulation/combat/ability_state.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/entity_position.h"
#include "simulation/players/world_players.h"
#include "worldview/overlays/extra/buff_display_view.h"
#include "worldview/overlays/health_bar_ring.h"
#include "worldview/overlays/overlay_fixture.h"

namespace grindle {
namespace {

class HealthBarTest : public OverlayTest {
  protected:
    // Compares entities by address and gives null for a hero who has no bar in use, which is how
    // the tests see that a bar is gone.
    HealthBarOverlay* BarOf(int playerId) {
        for (HealthBarOverlay* bar : Overlays<HealthBarOverlay>()) {
            if (bar->GetEntity() == &Hero(playerId)) return bar;
        }
        return nullptr;
    }
    // Needs a bar in use, as null is not checked. A size of 0 means that the bar is still assigned
    // to its hero but cannot be seen.
    float SizeOf(int playerId) { return BarOf(playerId)->Object().transform.Local().scale.x; }
};

TEST_F(HealthBarTest, GoesBackToItsPoolWithItsHero) {
    Start();
    ASSERT_TRUE(BarOf(1));
    HealthBarOverlay* bar = BarOf(2);
    ASSERT_TRUE(bar);
    EXPECT_EQ(bar->nameTxts[0]->Text(), "Player 2");
    EXPECT_EQ(BarOf(1)->manaBars.size(), 1u) << "the user sees how far his weapon is";
    EXPECT_EQ(bar->manaBars.size(), 0u);

    match->RunWith(
        [](TestClient& client) { client.HeroOf(2).SetHealth(FixedNumber::FromInt(25)); });
    Run(0.05);
    EXPECT_EQ(bar->healthBars[0]->HealthPercent(), 0.25f);
    match->RunWith([](TestClient& client) { client.HeroOf(2).SetHealth(FixedNumber::Zero); });
    Run(0.05);
    EXPECT_EQ(BarOf(2), nullptr);
    // The old pointer can still be read because the bar is switched off and kept, not destroyed.
    EXPECT_FALSE(bar->Object().Active());
    match->Run(60);  // the hero has come back
    Run(0.1);
    EXPECT_TRUE(BarOf(2));
}

// Where heroes crowd together the user's name can still be read, and nothing flickers.
TEST_F(HealthBarTest, NamesOfOthersGiveWay) {
    engine.ui.font = &TestFont();
    Start();
    camera->lens.height = 40;
    const auto nameOf = [&](int playerId) { return BarOf(playerId)->nameTxts[0]->Shade().a; };
    // Hero 1 stays at the origin and hero 2 goes to x. The places are written straight into the
    // predicted positions, with no step of the match in between.
    const auto runAt = [&](int x, double seconds) {
        for (const int id : {1, 2}) {
            Hero(id).Positioning->ViewPredictedPosition =
                FVector::FromUnreliable(id == 1 ? 0 : x, 0);
        }
        Run(seconds);
    };
    runAt(12, 1);
    EXPECT_EQ(nameOf(2), 1);
    runAt(1, 1);
    EXPECT_EQ(nameOf(2), 0);
    EXPECT_EQ(nameOf(1), 1);
    // A hidden name waits before it returns: 0.2 seconds apart are too few, a further second is
    // enough.
    runAt(12, 0.2);
    EXPECT_EQ(nameOf(2), 0) << "he may be back at once";
    runAt(12, 1);
    EXPECT_EQ(nameOf(2), 1);
}

TEST_F(HealthBarTest, IsSmallerFromFarAway) {
    Start();
    HealthBarOverlay& bar = *BarOf(2);
    // The expected sizes fit 1 / (1 + (height - 20) * 0.05) with the divisor held between 1 and 3.
    // Height 30 gives 1.5; height 10 would give 0.5 and counts as 1; height 90 would give 4.5 and
    // counts as 3.
    bar.baseCamY = 20;
    bar.camYMulti = 0.05f;
    for (const auto& [height, size] :
         {std::pair(10.0f, 1.0f), {30.0f, 1 / 1.5f}, {90.0f, 1 / 3.0f}}) {
        LookAt({0, 0}, height);
        Run(0.05);
        EXPECT_NEAR(SizeOf(2), size, 0.001f) << height;
    }
    camera->SetEnabled(false);
    Run(0.05);
    EXPECT_EQ(SizeOf(2), 0);
}

// An enemy who hides before his view is there must not be given away by his bar.
TEST_F(HealthBarTest, HidesWithAnEnemy) {
    Start();
    // Both locks are taken before the views are remade, so the new bars meet heroes who are
    // already invisible. The user's own bar must show all the same.
    auto hidden = Hero(2).Effects->InvisibilityLock.Lock();
    const auto own = Hero(1).Effects->InvisibilityLock.Lock();
    RemakeViews();
    EXPECT_EQ(SizeOf(2), 0);
    EXPECT_GT(SizeOf(1), 0);
    hidden.Release();
    Run(0.05);
    EXPECT_GT(SizeOf(2), 0);
}

TEST_F(HealthBarTest, StandsAboveTheHeight) {
    content.config.entityClasses[0]->healthBar->offset = 0.5f;
    Start();
    EXPECT_EQ(HealthBarOverlay::GetWorldOffset(Hero(1)), glm::vec3(0, 5, 0));
}

TEST_F(HealthBarTest, TellsHowManyUsesAreCharged) {
    content.Ability("shot").cooldown = Value(4);
    content.Ability("shot").cooldownCharges = Value(2);
    Start();
    HealthBarOverlay& bar = *BarOf(1);
    auto& shot = const_cast<AbilityState&>(*Hero(1).Abilities->CooldownBoundStates()[0]);
    // The bar counts full charges plus the loaded part of the next one. With a cooldown of 4, one
    // charge and 2 left give 1 + (4 - 2) / 4 = 1.5, and one charge with 0 left gives 2.
    const auto shows = [&](int charged, double cooldown) {
        shot.ChargedCount = charged;
        shot.CooldownLeft = FixedNumber::FromUnreliable(cooldown);
        Run(1);
        return bar.manaBars[0]->LastHealthWithShield();
    };
    int heard = 0;
    engine.audio.observer = [&](const AudioPost& post) { heard += post.event == "ability-ready"; };
    EXPECT_NEAR(shows(1, 2), 1.5f, 0.01f);
    EXPECT_FALSE(bar.abilityReadyHolder->ActiveSelf());
    EXPECT_NEAR(shows(1, 0), 2, 0.01f);
    EXPECT_TRUE(bar.abilityReadyHolder->ActiveSelf());
    EXPECT_EQ(heard, 1);
}

// The time that is left runs down without changing its length at each tenth of a second.
TEST_F(HealthBarTest, CountsDownWhatAHeroHasPickedUp) {
    EffectTemplate& boots = content.AddEffect("boots");
    boots.lifeTime = Value(3);
    TestContent::AddComponent<BuffDisplayEffectTemplate>(boots).text = "Boots";
    Start();
    match->RunWith([](TestClient& client) {
        Entity& hero = client.HeroOf(2);
        hero.Effects->Add(*client.setup.Config.GetEffectById("boots"), &hero, hero.Modifiers,
                          nullptr);
    });
    Run(0.05);
    const auto* buff = BarOf(2)->Object().FindFirst<BuffDisplayView>();
    EXPECT_EQ(buff->text->Text(), "Boots");
    for (int i = 0; i < 20; ++i) {
        // Each turn is one step and one frame, since Run(0.02) still draws a whole frame of 0.05.
        // The text must keep five characters, so a round value needs its zeros, as in 2.00s.
        match->Run(1);
        Run(0.02);
        EXPECT_EQ(buff->time->Text().size(), std::string("2.50s").size()) << buff->time->Text();
    }
}

TEST_F(HealthBarTest, MayBeARingAroundTheFeet) {
    content.config.entityClasses[0]->healthBar->useRing = true;
    content.config.uiInGame->worldspace.Make().healthBarRing_id = "hud/health_ring";
    assets.emplace_back("hud/health_ring");
    Start();
    EXPECT_TRUE(Overlays<HealthBarOverlay>().empty());
    std::vector<HealthBarRing*> rings;
    root->FindAll(rings);
    ASSERT_EQ(rings.size(), 2u);
    // Unlike a pooled bar, a ring is destroyed with its hero, which empties this weak reference.
    // Both heroes get the same health below, so it does not matter whose ring this is.
    const Weak<HealthBarRing> ring = rings[1];
    match->RunWith([](TestClient& client) {
        for (int id : {1, 2}) client.HeroOf(id).SetHealth(FixedNumber::FromInt(25));
    });
    Run(0.05);
    EXPECT_EQ(ring->hpRing->FillAmount(), 0.25f);
    match->RunWith([](TestClient& client) {
        for (int id : {1, 2}) client.HeroOf(id).SetHealth(FixedNumber::Zero);
    });
    Run(0.05);
    EXPECT_FALSE(ring);
}

TEST_F(HealthBarTest, RulesMayAddOverlaysForHeroes) {
    // Without a bar of their class, the heroes can have bars only from the rules.
    content.config.entityClasses[0]->healthBar = nullptr;
    content.Rules().uiPerEntityOverlays_id = {"hud/health_bar"};
    Start();
    EXPECT_EQ(Overlays<HealthBarOverlay>().size(), 2u);
    // A user who looks on has no bars, and gets them once he joins.
    for (const int team : {0, 1}) {
        World().Players->ForceSetTeam(*World().Players->User(), team);
        // Only the onlooker's views are remade. Joining team 1 has to bring the bars without that.
        if (team == 0) RemakeViews();
        Run(0.1);
        EXPECT_EQ(BarOf(2) != nullptr, team != 0);
    }
    // A user who loses his place for a while does not see everything twice afterwards.
    const size_t once = Overlays<HealthBarOverlay>().size();
    for (const int team : {0, 1}) {
        World().Players->ForceSetTeam(*World().Players->User(), team);
        Run(0.1);
    }
    EXPECT_EQ(Overlays<HealthBarOverlay>().size(), once);
}

}  // namespace
}  // namespace grindle
