/*
 * Follows effects and shots from the simulation to what the user sees of them. Each test first
 * changes the content and, where needed, the prototypes, then calls Start, gives effects or casts
 * shots, runs some steps and looks for active objects under the views, the root or the pool. Casts
 * are started in the worlds of the clients as tasks, while the checks look at the one scene that
 * the user sees. Counts depend on how many steps have run since an effect was given, so the
 * numbers passed to Run belong to the lifetimes set in the content.
 */
#include "config/gameplay/effects.h"
#include "app/pools/sceno_object_pooling.h"
#include "config/gameplay/abilities.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/gameplay/gear.h"
#include "config/gameplay/visuals.h"
#include "engine/render/stage/mesh_drawable.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/core/world_tasks.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/entity_position.h"
#include "simulation/entities/world_entities.h"
#include "worldview/views/ability_vfx.h"
#include "worldview/views/projectile_view.h"
#include "worldview/views/view_fixture.h"

namespace grindle {
namespace {

class EffectsTest : public ViewTest {
  protected:
    // This runs before Start, so "burn" is part of the content for the whole fixture.
    EffectsTest() { AddShown("burn", "effects/burning"); }

    // Returns the template itself, not a copy, so that a test can go on to change its strategy,
    // bone or filter before Start. The lifetime of 1 is what the step counts below are measured
    // against.
    EffectTemplate& AddShown(const std::string& id, const std::string& prototype) {
        EffectTemplate& effect = content.AddEffect(id);
        effect.lifeTime = Value(1);
        VfxGroup group;
        group.vfx_id = prototype;
        effect.vfxs.emplace_back(std::move(group));
        return effect;
    }
    // How many effects show on somebody.
    int EffectsOn(int playerId) {
        int count = 0;
        // Inactive objects are left out, as a pooled effect that has gone to sleep no longer
        // shows. The condition adds 0 or 1 for each object.
        for (const SceneObject* child : GetChildren(ViewOf(Hero(playerId))->Object())) {
            count += child->Active() && child->Get<PooledParticle>();
        }
        return count;
    }
    // The co_return makes this a coroutine, which is what Tasks->Start takes, so the cast happens
    // inside a task of the client's world. Hero and shot are held by reference and must outlive
    // the routine. The target lies 10 units from the hero along the first axis.
    static Routine Shoot(Entity& hero, const AbilityTemplate& shot) {
        hero.Abilities->Cast(shot, hero.Position() + FVector::FromUnreliable(10, 0), &hero,
                             hero.Modifiers);
        co_return;
    }
};

TEST_F(EffectsTest, ShowOnceWhileTheyLast) {
    Start();
    EXPECT_EQ(EffectsOn(2), 0);
    Give(2, "burn");
    Run(8);
    // The second is given while the first still lasts. One picture stands for both, and it has to
    // stay when the first runs out, because the second still needs it.
    Give(2, "burn");
    Run(2);
    EXPECT_EQ(EffectsOn(2), 1);
    Run(8);  // the first one is over
    EXPECT_EQ(EffectsOn(2), 1);
    Run(25);  // all are, and the last flames went out
    EXPECT_EQ(EffectsOn(2), 0);
}

TEST_F(EffectsTest, ShowOnceMoreEachTimeWhereTheyCanStack) {
    // Two settings are needed for a second picture: the effect must add to itself instead of
    // replacing, and the prototype must allow stacking. The prototype is changed before Start,
    // ahead of the copies that the test counts.
    AddShown("stacking", "effects/hit").conflictStrategy = EffectConflictStrategy::Add;
    prototypes.Find("effects/hit")->Get<AbilityVfx>()->canStack = true;
    Start();
    Give(2, "stacking");
    Run(8);
    Give(2, "stacking");
    Run(2);
    EXPECT_EQ(EffectsOn(2), 2);
    Run(12);
    EXPECT_EQ(EffectsOn(2), 0) << "all end with the first";
}

TEST_F(EffectsTest, WaitForTheModelThatTheyHangOn) {
    // Nothing in the model is called "crest" at first, so the effect lasts in the simulation while
    // nothing is shown.
    AddShown("halo", "effects/burning").vfxs[0]->attachToBone = "crest";
    Start();
    Give(2, "halo");
    Run(2);
    EXPECT_EQ(EffectsOn(2), 0);
    // The bone appears after the effect was given. Two steps later the effect must hang on it, not
    // merely somewhere on the hero, hence the look at the children of the crest.
    const SceneObject& crest = engine.Create("crest", &ViewOf(Hero(2))->Object());
    Run(2);
    EXPECT_EQ(EffectsOn(2), 1);
    EXPECT_EQ(crest.Children().size(), 1u);
    Run(35);
    EXPECT_EQ(EffectsOn(2), 0);
}

TEST_F(EffectsTest, ShowToThoseWhoMaySeeThem) {
    // The counts are what the user, player 1, sees on his own hero and on the enemy, hero 2, when
    // both have the effect. An empty filter hides nothing. OtherFriendly fits neither hero: one is
    // the user himself and the other an enemy.
    struct Case {
        std::vector<TargetingType> filter;
        int onUser;
        int onEnemy;
    };
    const std::vector<Case> cases = {
        {{}, 1, 1},
        {{TargetingType::Self}, 1, 0},
        {{TargetingType::Enemy}, 0, 1},
        {{TargetingType::OtherFriendly}, 0, 0},
    };
    // All cases share one match, so their effects must exist in the content before Start, each
    // under its own id.
    for (size_t i = 0; i < cases.size(); ++i) {
        auto& filter =
            AddShown("case" + std::to_string(i), "effects/slowed").vfxs[0]->visibilityFilter;
        filter.assign(cases[i].filter.begin(), cases[i].filter.end());
    }
    Start();
    for (size_t i = 0; i < cases.size(); ++i) {
        Give(1, "case" + std::to_string(i));
        Give(2, "case" + std::to_string(i));
        Run(2);
        EXPECT_EQ(EffectsOn(1), cases[i].onUser) << i;
        EXPECT_EQ(EffectsOn(2), cases[i].onEnemy) << i;
        // Lets the effects of this case run out, or they would be counted in the next one.
        Run(35);
    }
}

TEST_F(EffectsTest, ShotsFlyInAnArcAndHitFromTheirSide) {
    auto& bolt = static_cast<ProjectileEntityTemplate&>(content.Entity(TestContent::kBolt));
    bolt.alongPathOutput->vfxOnTarget_id = "effects/hit";
    Start();
    for (const int player : {1, 2}) {
        InMatch(player, [&](Entity& hero) {
            hero.SetPosition(FVector::FromUnreliable(player == 1 ? -5 : 4, 0));
            // The target is set to where the hero now stands, so that he does not walk off and
            // spoil the distances.
            hero.SetTargetPosition(hero.Position());
        });
    }
    Run(1);
    // The shot is started in the world of each client, with that client's own hero, so that the
    // simulations stay alike.
    for (const auto& client : match->clients) {
        client->world.Tasks->Start(Shoot(client->HeroOf(1), *match->config->GetAbilityById("shot")),
                                   nullptr);
    }
    float highest = 0;
    // Stays empty until a hit has been seen, which sets a missing hit apart from one at the
    // origin. The place is taken again in each step in which the effect is active.
    std::optional<glm::vec3> hit;
    for (int i = 0; i < 15; ++i) {
        Run(1);
        for (const SceneObject* object : GetChildren(*root)) {
            if (!object->Active()) continue;
            const glm::vec3 place = object->transform.Position();
            if (object->Get<ProjectileView>()) highest = std::max(highest, place.y);
            if (object->name == "hitVfx") hit = place;
        }
    }
    EXPECT_NEAR(highest, 0.85 + 1.8, 0.1);  // as the prototype says, at full range
    ASSERT_TRUE(hit);
    // The shot starts at -5 and aims 10 further, at 5, but meets hero 2 at 4. The hit shows at
    // 3.5, on the side from which the shot came, not at his centre.
    EXPECT_NEAR(hit->x, 3.5, 0.01);
}

TEST_F(EffectsTest, TheFlashOfAShotIsWhereItGoesAlsoWhileTheLegsRunElsewhere) {
    VfxGroup group;
    group.vfx_id = "effects/muzzle";
    content.Ability("shot")
        .vfxsByCount.emplace_back(VfxsByTargetCount())
        .Make()
        .vfxs.emplace_back(std::move(group));
    assets.emplace_back("effects/muzzle");
    Start();
    InMatch(1, [](Entity& hero) {
        // The hero runs along the second axis while Shoot aims along the first, so a flash placed
        // by the direction of the legs would show in z instead of x.
        hero.SetTargetPosition(hero.Position() + FVector::FromUnreliable(0, 9));
    });
    Run(3);
    match->RunWith([&](TestClient& client) {
        client.world.Tasks->Start(Shoot(client.HeroOf(1), *match->config->GetAbilityById("shot")),
                                  nullptr);
    });
    Run(1);
    const EntityView* hero = ViewOf(Hero(1));
    const SceneObject* flash = hero->Object().FindInChildren("muzzleVfx");
    ASSERT_TRUE(flash);
    const glm::vec3 way = flash->transform.Position() - hero->Position();
    EXPECT_GT(way.x, 0.9f);
    EXPECT_NEAR(way.z, 0, 0.5f);
}

TEST_F(EffectsTest, WhoAimsWhatHeHasNotIsJustSeenToStand) {
    // Must precede Start. The gear then has an ultimate to aim that names no ability, and the view
    // has to cope with this for two steps and still be there.
    content.Gear().ultimate.emplace_back(EntityUltimateConfig());  // without an ability
    Start();
    InMatch(2, [](Entity& hero) {
        hero.Abilities->SetActiveAimingWeapon(WeaponTypeAssignment::Ultimate);
    });
    Run(2);
    EXPECT_TRUE(ViewOf(Hero(2)));
}

TEST_F(EffectsTest, NothingOfTheMatchOutlivesIt) {
    AddShown("growth", "effects/overgrowth");
    assets.emplace_back("effects/overgrowth");
    Start();
    Give(2, "growth");
    Run(2);
    // Recognised by its child, as the object may hang anywhere. What is checked is the place:
    // neither on the hero nor at the top of the scene.
    const auto isGrowth = [](const SceneObject* object) {
        return object->Active() && object->FindPath("targetPositionVfx");
    };
    const auto topObjects = engine.scenes.Current().Objects();
    EXPECT_EQ(EffectsOn(2), 0) << "it stays where it began";
    EXPECT_EQ(std::ranges::count_if(topObjects, isGrowth), 0);
}

TEST_F(EffectsTest, NoShotHangsInTheAirAfterTheMatch) {
    Start();
    match->RunWith([&](TestClient& client) {
        client.world.Tasks->Start(Shoot(client.HeroOf(1), *match->config->GetAbilityById("shot")),
                                  nullptr);
    });
    Run(2);
    // Searches anew at each call, since the view found before may be gone. The check before the
    // end proves that there was a shot to remove.
    const auto isSeen = [&] { return root->FindFirst<ProjectileView>() != nullptr; };
    EXPECT_TRUE(isSeen());
    (*match)[0].world.End();
    // Only frames are run from here on, as the world of this client has ended; the view must go
    // without further steps of the simulation.
    for (int i = 0; i < 3; ++i) engine.RunFrame(0.05);
    EXPECT_FALSE(isSeen());
}

TEST_F(EffectsTest, AShotIsSeenToBurstThoughItIsGoneByThen) {
    AbilityTemplate& burst = content.AddAbility("burst");
    VfxGroup group;
    group.vfx_id = "effects/burning";
    // Detached, the burst does not hang on the bolt, which is gone when it shows. That is why the
    // test looks below the pool and not below a projectile.
    group.detachFromParentEntity = true;
    burst.vfxsByCount.emplace_back(VfxsByTargetCount()).Make().vfxs.emplace_back(std::move(group));
    auto& bolt = static_cast<ProjectileEntityTemplate&>(content.Entity(TestContent::kBolt));
    bolt.abilityAtEnd_id = "burst";
    Start();
    match->RunWith([&](TestClient& client) {
        client.world.Tasks->Start(Shoot(client.HeroOf(1), *match->config->GetAbilityById("shot")),
                                  nullptr);
    });
    bool isSeen = false;
    for (int i = 0; i < 25; ++i) {
        Run(1);
        for (const SceneObject* object : GetChildren(scope->Get<ScenoObjectPooling>().Object())) {
            // One sighting in any of the 25 steps is enough, because the burst ends again before
            // the loop does.
            isSeen |= object->Active() && object->FindPath("flames");
        }
    }
    EXPECT_TRUE(isSeen);
}

}  // namespace
}  // namespace grindle
