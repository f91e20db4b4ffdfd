/*
 * Checks how a hero's model shows what happens in the match: hiding, disguises, damage, throws,
 * death, walking, casting and emotes. What a test changes in content it changes before Start,
 * because the match and its heroes are made there. Afterwards it acts on the heroes, mostly in the
 * worlds of both players, and lets frames pass. Run moves the match and the picture on together,
 * while engine.RunFrame alone lets time pass without a step of the match. Results are read from
 * the materials, transforms and animator parameters of the models, with player 1 as the friend and
 * player 2 as the enemy.
 */
#include "worldview/views/skin/entity_skin_view.h"

#include "config/gameplay/abilities.h"
#include "config/gameplay/effects.h"
#include "config/gameplay/emotes.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/gameplay_settings.h"
#include "engine/math/rotation.h"
#include "engine/render/stage/camera.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/effects/parkour_movement_effect.h"
#include "simulation/entities/entity_character_input.h"
#include "simulation/entities/entity_position.h"
#include "simulation/entities/entity_visual_hook.h"
#include "worldview/support/drawn_layout.h"
#include "worldview/views/skin/skin_fixture.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {
namespace {

// The cloak has a lifetime of 1, so it is on after the first frame and over after the 17th.
// Meanwhile the friend is drawn with another shader and the enemy's model is switched off, and
// both must recover by themselves.
TEST_F(SkinTest, AnInvisibleEnemyCannotBeSeenAndAFriendCan) {
    AddVisual("cloak").visual->visible = false;
    Start();
    Give(1, "cloak");
    Give(2, "cloak");
    Run(1);
    EXPECT_EQ(BodyOf(1).material->shader, Shader::Hologram);
    EXPECT_FALSE(ModelOf(2).Active());
    Run(16);
    EXPECT_EQ(BodyOf(1).material->shader, Shader::Character);
    EXPECT_TRUE(ModelOf(2).Active());
}

// Blocks show who stands behind them, but never an enemy who hides, nor who falls or dies there.
TEST_F(SkinTest, BlocksShowTheShapesOfThoseBehindThem) {
    AddVisual("cloak").visual->visible = false;
    AddLine(content.Layout(), PhysicsLayer::Obstacle, true,
            {{-600, -100}, {-600, 0}, {600, 0}, {600, -100}});
    Start();
    // With the camera tilted by 50 degrees, a hero at z -3 stands in front of the block and one at
    // 1.1 stands hidden behind it.
    SceneObject& eye = engine.Create("camera", root);
    eye.transform.SetRotation(FromEuler({50, 0, 0}));
    eye.Add<Camera>();
    const auto shapeOf = [&](int playerId) { return BodyOf(playerId).material->shape; };
    const auto placeBoth = [&](double away) {
        for (const int id : {1, 2}) {
            InMatch(id, [&](Entity& hero) {
                // The id serves as the x coordinate, which keeps the two heroes apart.
                hero.Positioning->SetPosition(FVector::FromUnreliable(id, away));
            });
        }
        Run(1);
    };
    placeBoth(-3);
    EXPECT_EQ(shapeOf(1).a, 0);
    placeBoth(1.1);
    EXPECT_EQ(shapeOf(1), scope->Get<WorldScenoHooks>().GetTeamColor(1));
    EXPECT_EQ(shapeOf(2), scope->Get<WorldScenoHooks>().GetTeamColor(2));
    // Under the cloak the friend keeps his shape behind the block, while the enemy's whole model
    // is off and gives nothing away.
    Give(1, "cloak");
    Give(2, "cloak");
    Run(1);
    EXPECT_EQ(shapeOf(1).a, 1);
    EXPECT_FALSE(ModelOf(2).Active());
    // Fetched before the death, so that the last check need not look up the view of a dead hero.
    const SceneObject& model = ModelOf(1);
    InMatch(1, [](Entity& hero) { hero.SetHealth(FixedNumber::Zero); });
    Run(1);
    EXPECT_EQ(model.Get<SkinnedMeshRenderer>()->material->shape.a, 0);
}

TEST_F(SkinTest, ADisguiseHidesTheHeroUntilItEnds) {
    AddVisual("disguise").visual->skin_id = "heroes/bruiser";
    AddVisual("cloak").visual->visible = false;
    Start();
    // Tells whether another model is seen in place of the hero's own. Each call also checks that
    // the own body is enabled exactly when there is no such model.
    const auto isDisguised = [&] {
        const SceneObject* other = SkinViewOf(2).CustomSkin();
        EXPECT_NE(BodyOf(2).Enabled(), other != nullptr);
        return other && other->Active();
    };
    Give(2, "disguise");
    Run(1);
    EXPECT_TRUE(isDisguised());
    // The views are made again here while the effect still runs on the hero. Nobody gives it a
    // second time, so the new view has to find it there.
    scope->Get<WorldView>().Pause()->Release();
    Run(2);
    EXPECT_TRUE(isDisguised()) << "also in a view that was made meanwhile";
    // The cloak comes on top of a disguise that still lasts, and neither model may be seen then.
    // After 17 more frames both effects have run out.
    Give(2, "cloak");
    Run(1);
    EXPECT_FALSE(isDisguised());
    EXPECT_FALSE(ModelOf(2).Active());
    Run(17);
    EXPECT_FALSE(isDisguised());
    EXPECT_TRUE(ModelOf(2).Active());
}

TEST_F(SkinTest, ModelsAreUsedAgainAsTheyWereMade) {
    AddVisual("disguise").visual->skin_id = "heroes/bruiser";
    Start();
    Give(2, "disguise");
    Run(1);
    const SceneObject* before = &ModelOf(2);
    // Counted while the disguise hangs on the model, which is why one child fewer is expected once
    // the model is used again.
    const size_t parts = before->Children().size();
    scope->Get<WorldView>().Pause()->Release();
    Run(20);
    // Both heroes have the same model, so either of them may be given this one.
    const bool isUsedAgain = &ModelOf(1) == before || &ModelOf(2) == before;
    EXPECT_TRUE(isUsedAgain);
    EXPECT_EQ(before->Children().size(), parts - 1);
    // The disguise had disabled the body, and a model that is used again must not keep that state.
    EXPECT_TRUE(BodyOf(1).Running() && BodyOf(2).Running());
}

TEST_F(SkinTest, TheFlashSaysWhoWasHurt) {
    CharacterAnimationTemplate& colours = content.Settings().characterAnimation.Make();
    colours.flashColorOpponent = "FF0000";
    colours.flashColorFriendly = "00FF00";
    colours.flashColorHeal = "0000FF";
    // The sign of the damage makes the difference: 10 hurts and -5 heals.
    for (const auto& [id, damage] : {std::pair("hurt", 10), std::pair("heal", -5)}) {
        content.AddAbility(id).output.Make().damage.Make().damageMin = Value(damage);
    }
    Start();
    // Reports a hit to the hero in both worlds, without a step of the match, and returns the
    // colour that his body shows 0.06 seconds later.
    const auto flashOf = [&](int playerId, const std::string& ability) {
        InMatch(playerId, [&](Entity& hero) {
            // The hero is caster and target at once, and the cast is made in the lifetimes of his
            // own world, so the two worlds share nothing.
            CastData& hit = hero.World->lifetimes.Make<CastData>(
                hero, *match->config->GetAbilityById(ability)->output, hero);
            CastDataTarget& target = hit.Targets[0];
            target.ReceivedDamage = FixedNumber(ability == "hurt" ? 10 : -5);
            hero.Abilities->PostReceiveDamage.Dispatch(hit, target);
        });
        engine.RunFrame(0.06);
        return BodyOf(playerId).material->flashColour;
    };
    // The colours are pure red, green and blue, so one channel tells which was chosen: red for the
    // enemy, green for the friend. The heal is blue although it is the enemy who gets it.
    EXPECT_EQ(flashOf(2, "hurt").r, 1);
    EXPECT_EQ(flashOf(1, "hurt").g, 1);
    engine.RunFrame(0.02);
    EXPECT_NE(ModelOf(1).transform.Local().position, glm::vec3(0)) << "it shakes as well";
    EXPECT_EQ(flashOf(2, "heal").b, 1);
    // By the end the heal is 0.26 seconds old and the hit on player 1 0.34 seconds, so the flash
    // and the shaking must both be over.
    engine.RunFrame(0.1);
    engine.RunFrame(0.1);
    EXPECT_EQ(BodyOf(2).material->flashColour.a, 0);
    EXPECT_EQ(ModelOf(1).transform.Local().position, glm::vec3(0));
}

TEST_F(SkinTest, TheDeadLieThereAndWhoLeavesIsGone) {
    Start();
    // Weak pointers tell whether a view still exists without keeping it alive. The view of the
    // removed hero is gone within two frames, that of the dead one stays at first and is gone
    // after 32.
    const Weak<EntityView> dead = ViewOf(Hero(1));
    const Weak<EntityView> gone = ViewOf(Hero(2));
    InMatch(1, [](Entity& hero) { hero.SetHealth(FixedNumber::Zero); });
    InMatch(2, [](Entity& hero) { hero.MarkForRemoval(); });
    Run(2);
    EXPECT_TRUE(dead);
    EXPECT_FALSE(gone);
    Run(30);
    EXPECT_FALSE(dead);
}

TEST_F(SkinTest, WhoIsKilledIsThrownBackFromTheKiller) {
    Start();
    InMatch(2, [](Entity& hero) {
        hero.SetPosition(FVector::FromWhole(2, 0));
        // With his target where he stands, the victim does not walk away while the view settles.
        hero.SetTargetPosition(hero.Position());
    });
    Run(30);
    const Weak<EntityView> view = ViewOf(Hero(2));
    for (const auto& client : match->clients) {
        Entity& killer = client->HeroOf(1);
        Entity& victim = client->HeroOf(2);
        killer.SetPosition(FVector());
        // The deadly cast is handed over before the health becomes zero, so that the death already
        // has a killer and a direction when it is noticed.
        victim.Abilities->ReceivedDeadlyCastData(client->world.lifetimes.Make<CastData>(
            killer, *match->config->GetAbilityById("shot"), victim.Position()));
        victim.SetHealth(FixedNumber::Zero);
    }
    Run(10);
    ASSERT_TRUE(view);
    // The killer is at x 0 and the victim at 2. He ends at 5, thrown 3 further away, and a forward
    // of -1 means that he still faces the killer.
    EXPECT_NEAR(view->Position().x, 5, 0.01);
    EXPECT_NEAR(view->Object().transform.Forward().x, -1, 0.01);
    EXPECT_EQ(MoveOf(2, "isDead"), 1);
}

TEST_F(SkinTest, WhoIsPushedIntoAPitFalls) {
    Start();
    const Weak<EntityView> view = ViewOf(Hero(2));
    match->RunWith([](TestClient& client) {
        // The second coordinate of the match is z in the scene, so the hero is put at z 7, over
        // the pit, and CheckFall makes him notice it.
        client.HeroOf(2).SetPosition(FVector::FromWhole(0, 7));
        client.HeroOf(2).Positioning->CheckFall();
    });
    Run(10);
    ASSERT_TRUE(view);
    // The fall goes straight down: the height drops below -3 while z stays at 7.
    EXPECT_LT(view->Position().y, -3);
    EXPECT_NEAR(view->Position().z, 7, 0.01);
}

TEST_F(SkinTest, WhoIsThrownFliesAndComesDown) {
    PushPullEffectTemplate& push = content.AddEffect("throw").pushPull.Make();
    // A distance of 6 at speed 6 makes a flight of one second, and 2000 in thousandths is a height
    // of 2. Seven frames of 1/15 second are therefore about half way, near the top, and 22 frames
    // are well past the landing.
    push.distance = Value(6);
    push.speed = Value(6);
    push.movementHeightY3dp = 2000;
    push.animationTrigger = "onUltimateFullBody";
    Start();
    const EffectTemplate& thrown = *match->config->GetEffectById("throw");
    match->RunWith([&](TestClient& client) {
        Entity& hero = client.HeroOf(2);
        hero.Effects->Add(thrown, &client.HeroOf(1), hero.Modifiers, nullptr);
    });
    Run(7);
    EXPECT_GT(ModelOf(2).transform.Position().y, 1);
    EXPECT_EQ(MoveOf(2, "onUltimateFullBody"), 1);
    Run(15);
    EXPECT_EQ(ModelOf(2).transform.Position().y, 0);
    EXPECT_EQ(MoveOf(2, "onUltimateFullBody"), 0);
}

TEST_F(SkinTest, LegsFollowTheWayWhileTheChestAims) {
    auto& hero = static_cast<CharacterEntityTemplate&>(content.Entity(TestContent::kHero));
    hero.supportsUpperbodyMovement = true;
    Start();
    // Sends the hero x to the side while he aims east, and returns how far his view faces east
    // after eight frames.
    const auto walk = [&](float x) {
        InMatch(1, [&](Entity& walker) {
            walker.SetTargetPosition(walker.Position() + FVector::FromUnreliable(x, 0));
        });
        for (int i = 0; i < 8; ++i) {
            Hero(1).ControlInput->SetUserAim(FVector::FromWhole(1, 0), FixedNumber::One);
            Run(1);
        }
        return ViewOf(Hero(1))->Object().transform.Forward().x;
    };
    const auto chest = [&] { return ModelOf(1).FindInChildren("bn_upper")->transform.Forward().x; };
    EXPECT_NEAR(walk(5), 1, 0.01);
    EXPECT_GT(MoveOf(1, "moveForward"), 0.5f);
    // The view still faces east on the way west, so the legs have to run backwards, which shows as
    // a negative moveForward.
    EXPECT_NEAR(walk(-5), 1, 0.01) << "backwards";
    EXPECT_LT(MoveOf(1, "moveForward"), -0.5f);
    EXPECT_GT(chest(), 0.9f);
}

TEST_F(SkinTest, NobodyRunsOnTheSpotAfterTheMatch) {
    Start();
    InMatch(1, [](Entity& hero) {
        hero.SetTargetPosition(hero.Position() + FVector::FromWhole(5, 0));
    });
    Run(5);
    EXPECT_GT(MoveOf(1, "moveForward"), 0.5f);
    // From here the match takes no more steps, so the hero's target stays ahead of him. The view
    // itself has to stop the legs within 1.5 seconds.
    Hero(1).World->End();
    for (int i = 0; i < 30; ++i) engine.RunFrame(0.05);
    EXPECT_EQ(MoveOf(1, "moveForward"), 0);
}

TEST_F(SkinTest, AHeroWhoIsHeldLooksAtWhatHeCastsAt) {
    auto& hero = static_cast<CharacterEntityTemplate&>(content.Entity(TestContent::kHero));
    hero.lockableAnimationStates = {"StandIdle"};
    content.Ability("blast").lookAtTargetType = LookAtTargetType::LookAtPosition;
    Start();
    const AbilityTemplate& blast = *match->config->GetAbilityById("blast");
    // Casts at a place relative to the hero and returns the z of his view's forward after half a
    // second. The match stands still meanwhile, so only the cast can turn him.
    const auto turnFor = [&](FVector to) {
        const Entity& caster = Hero(1);
        CastData& cast =
            caster.World->lifetimes.Make<CastData>(Hero(1), blast, caster.Position() + to);
        Hero(1).Abilities->ProducedAbility.Dispatch(cast);
        for (int i = 0; i < 10; ++i) engine.RunFrame(0.05);
        return ViewOf(caster)->Object().transform.Forward().z;
    };
    EXPECT_NEAR(turnFor(FVector::FromWhole(0, 5)), 1, 0.01);
    EXPECT_NEAR(turnFor(FVector::FromWhole(0, -5)), -1, 0.01);
    // A place 0.9 away on the other side does not turn him. The expected -1 is left from the call
    // before, so the order of these lines matters.
    EXPECT_NEAR(turnFor(FVector::FromTwoDecimal(0, 90)), -1, 0.01) << "too near to matter";
}

TEST_F(SkinTest, JumpsAreShownByTheirLength) {
    EffectTemplate& legs = content.AddEffect("legs");
    ParkourMovementEffectTemplate& jumping = legs.parkourMovement.Make();
    // Each trigger belongs to jumps longer than its distance, and the longest that fits wins. A
    // jump of exactly 3 still shows fire, 4 shows cast and 7 shows jump.
    for (const auto& [distance, trigger] : {std::pair(0, "fire"), {3, "cast"}, {6, "jump"}}) {
        ParkourMovementAnimationThreshold threshold;
        threshold.minDistance = static_cast<float>(distance);
        threshold.animationTrigger = trigger;
        jumping.animationThresholds.emplace_back(std::move(threshold));
    }
    content.Entity(TestContent::kHero).passiveEffects_id = {"legs"};
    Start();
    auto* effect = Hero(1).Effects->FindEffect<ParkourMovementEffect>();
    ASSERT_TRUE(effect);
    // Starts a jump of this length and returns the trigger that was set for it, or nothing.
    const auto shown = [&](int distance) {
        effect->Start.Dispatch(effect->settings,
                               Hero(1).Position() + FVector::FromWhole(distance, 0),
                               FixedNumber::FromInt(10));
        ModelOf(1).Get<Animator>()->SetEnabled(false);  // which would use up the trigger
        engine.RunFrame(0);
        for (const char* trigger : {"fire", "cast", "jump"}) {
            if (MoveOf(1, trigger) == 0) continue;
            // Without this the next call would find the old trigger first, as the loop stops at
            // the first one that is set.
            ModelOf(1).Get<Animator>()->SetBool(trigger, false);
            return std::string(trigger);
        }
        return std::string();
    };
    EXPECT_EQ(shown(3), "fire");
    EXPECT_EQ(shown(4), "cast");
    EXPECT_EQ(shown(7), "jump");
    // The last jump goes 7 at a speed of 10 and so takes 0.7 seconds, the divisor here.
    EXPECT_NEAR(MoveOf(1, "jumpSpeed"), 0.5f / 0.7f, 0.01f);
}

TEST_F(SkinTest, EmotesReachThoseWhomTheyAreFor) {
    content.Settings().defaultEmotePrototype_id = "hud/emote_bubble";
    assets.emplace_back("hud/emote_bubble");
    Start();
    std::vector<std::string> heard;
    engine.audio.observer = [&](const AudioPost& post) { heard.emplace_back(post.event); };
    // A range of 0 sets no limit, as hello shows. The heroes stand between 14 and 16 apart, so the
    // range of 16 reaches the user and that of 14 does not.
    const struct {
        const char* sound;
        bool teamOnly;
        float range;
        int player;
        bool isHeard;
    } cases[] = {
        {"hello", false, 0, 2, true}, {"secret", true, 0, 2, false}, {"friends", true, 0, 1, true},
        {"near", false, 16, 2, true}, {"far", false, 14, 2, false},
    };
    for (const auto& test : cases) {
        EmoteTemplate emote;
        emote.sound = test.sound;
        emote.teamOnly = test.teamOnly;
        emote.range = test.range;
        Hero(test.player).Visual->EmoteDispatch.Dispatch(emote);
        engine.RunFrame(0);
        // The bool counts as 0 or 1, so an emote that is heard must be heard exactly once.
        EXPECT_EQ(std::ranges::count(heard, test.sound), test.isHeard) << test.sound;
    }
}

}  // namespace
}  // namespace grindle
