/*
 * Tests factors that are held by tokens, and effects that act after a delay or when their
 * particles are gone. Step moves an engine on in frames of 0.05 s, and the tests look shortly
 * before and shortly after the moment at which something is due.
 */
#include "uikit/effects/timed_effects.h"

#include <gtest/gtest.h>

#include "engine/animation/animator.h"
#include "engine/frame/engine.h"
#include "engine/render/stage/particle_system.h"
#include "uikit/effects/floats_stack.h"

namespace grindle {
namespace {

void Step(Engine& engine, double seconds) {
    // The small slack keeps rounding errors in the sum from adding a frame: 0.4 s are 8 frames.
    for (double passed = 0; passed < seconds - 0.001; passed += 0.05) engine.RunFrame(0.05);
}

TEST(FloatsStack, MultipliesByWhatIsHeld) {
    FloatsStack speed(2);
    LockToken three = speed.Multiply(3);
    const LockToken half = speed.Multiply(0.5f);
    // 2 * 3 * 0.5 = 3. When the factor 3 is released, 2 * 0.5 = 1 is left, and a second release of
    // the same token changes nothing.
    EXPECT_EQ(speed.Value(), 3);
    three.Release();
    three.Release();
    EXPECT_EQ(speed.Value(), 1);
}

TEST(TimedEffects, HappenOnceTheirTimeHasCome) {
    Engine engine;
    SceneObject& parent = engine.Create("parent");
    SceneObject& effect = engine.Create("effect", &parent);
    auto& animator = effect.Add<Animator>();
    animator.SetController(
        std::make_shared<AnimatorController>(R"({"parameters": {"speed": 0.0}})"));
    auto& trigger = effect.Add<TriggerAnimationAfterTime>();
    trigger.anim = &animator;
    trigger.afterTime = 0.5f;
    trigger.animationFloat = "speed";
    trigger.animationFloatValue = 2;
    effect.Add<UnParentAfterDelay>();
    // The trigger is due at 0.5 s, between the looks at 0.4 and 0.6.
    Step(engine, 0.4);
    EXPECT_EQ(animator.Get(NameHash("speed")), 0);
    Step(engine, 0.2);
    EXPECT_EQ(animator.Get(NameHash("speed")), 2);
    // Switching off and on starts the delay anew. Otherwise 0.6 + 0.9 = 1.5 s would have passed by
    // the next look, and the effect would have left its parent.
    effect.SetActive(false);
    effect.SetActive(true);
    Step(engine, 0.9);
    EXPECT_EQ(effect.Parent(), &parent) << "its time began again";
    Step(engine, 0.2);
    EXPECT_EQ(effect.Parent(), nullptr);
}

TEST(TimedEffects, EndWithTheirLastParticle) {
    Engine engine;
    for (const bool destroy : {false, true}) {
        SceneObject& effect = engine.Create("effect");
        // The burst lives for 0.5 s, so it is still there at 0.4 and over by 0.8.
        effect.Add<ParticleSystem>().style = {.duration = 0.1f, .burst = 5, .lifetime = 0.5f};
        effect.Add<ParticleDestroyOnComplete>().destroy = destroy;
        const Weak<SceneObject> there(&effect);
        Step(engine, 0.4);
        EXPECT_TRUE(there && there->Active());
        Step(engine, 0.4);
        // Without destroy the object stays but is switched off, and with it the weak pointer
        // becomes empty.
        EXPECT_EQ(there.Get() != nullptr, !destroy);
        if (there) {
            EXPECT_FALSE(there->Active());
        }
    }
}

}  // namespace
}  // namespace grindle
