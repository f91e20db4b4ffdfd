/*
 * Runs small view components in a bare engine, without a match, and checks where they stand after
 * known stretches of time. They turn, follow, play, show or fill as frames pass, so the lengths of
 * the frames decide the expected values. Components that are set up on a sleeping object have
 * their fields before they wake. The pooling test also follows one object through release and
 * reuse.
 */
#include <gtest/gtest.h>

#include <glm/geometric.hpp>

#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "scenekit/pools/pooled_reference.h"
#include "scenekit/pools/sceno_object_pool.h"
#include "worldview/views/parts/pooled_parts.h"
#include "worldview/views/parts/rotators.h"
#include "worldview/views/parts/ui_parts.h"

namespace grindle {
namespace {

class PartsTest : public testing::Test {
  protected:
    // Where the object looks, in whole degrees.
    static int TurnOf(const SceneObject& object) {
        // Rounded, not cut off, so an angle of 109.99 counts as 110.
        return static_cast<int>(std::lround(ToEuler(object.transform.Rotation()).y));
    }
    Engine engine;
    SceneObject& parent = engine.Create("parent");
    SceneObject& object = engine.Create("object", &parent);
};

TEST_F(PartsTest, ObjectsTurnSwingAndFollow) {
    parent.transform.SetLocalRotation(FromEuler({0, 90, 0}));
    object.Add<ConstantRotate>().Rotation = {0, 40, 0};
    SceneObject& swinging = engine.Create("swinging", &parent);
    // Kept asleep until its fields are set, so that the swing begins with the right angle and in
    // local space.
    swinging.SetActive(false);
    auto& swing = swinging.Add<SinRotate>();
    swing.Rotation = {0, 30, 0};
    swing.Local = true;
    swinging.SetActive(true);
    SceneObject& frozen = engine.Create("frozen", &object);
    frozen.Add<FreezeRotation>().rotation = FromEuler({0, 10, 0});
    SceneObject& follower = engine.Create("follower");
    follower.SetActive(false);
    auto& match = follower.Add<MatchTransfrom>();
    match.target = &object;
    match.matchRotation = true;
    follower.SetActive(true);

    engine.RunFrame(0.5);
    // Half a second at 40 degrees a second is 20, on top of the 90 of the parent. The frozen child
    // ignores both and keeps 10 in the world.
    EXPECT_EQ(TurnOf(object), 110);
    EXPECT_EQ(TurnOf(frozen), 10);
    EXPECT_EQ(TurnOf(follower), 110);
    engine.RunFrame(1.0708);  // a quarter of its way round
    // In all 1.5708 s have passed, a quarter of a full circle in radians, where the sine is 1: the
    // whole 30 degrees on top of the parent's 90.
    EXPECT_EQ(TurnOf(swinging), 120);
    object.DestroyNow();
    engine.RunFrame(0.1);
    // The target had turned 1.5708 times 40, about 63 degrees, on top of 90 when it was destroyed.
    EXPECT_EQ(TurnOf(follower), 153) << "stays where the other was last";
}

TEST_F(PartsTest, AnEffectEndsWithAnother) {
    SceneObject prototype("effect");
    auto& effect = prototype.Add<CustomPooledParticle>();
    effect.AutoRelease = false;
    // Both lists get a system that bursts with 5 particles. The first plays from the start and is
    // emptied by Stop; the second is silent until then.
    for (auto* systems : {&effect.InstantClears, &effect.SpawnOnStop}) {
        auto* part = new SceneObject("part");
        part->SetParent(&prototype);
        auto& particles = part->Add<ParticleSystem>();
        particles.style.burst = 5;
        systems->push_back(&particles);
    }
    auto& pool = engine.Create("pool").Add<ScenoObjectPool>();
    auto* shown = pool.TryGetC(&effect, glm::vec3(0), glm::quat(1, 0, 0, 0));
    // Reads the systems of the copy from the pool, not of the prototype, after a frame in which
    // they can burst or clear.
    const auto counts = [&] {
        engine.RunFrame(0.1);
        return std::pair(shown->InstantClears[0]->Count(), shown->SpawnOnStop[0]->Count());
    };
    EXPECT_EQ(counts(), std::pair(size_t{5}, size_t{0}));
    // Stands for this one use of the object. It turns empty on release and stays so when the pool
    // hands out the same object again, which a plain pointer could not tell.
    const PooledReference reference = shown->Object().Get<PooledScenoObject>();
    shown->Stop();
    EXPECT_EQ(counts(), std::pair(size_t{0}, size_t{5}));
    // With AutoRelease off, the object still stays out of the pool after Stop until the last burst
    // has died away.
    EXPECT_TRUE(reference.Target());
    engine.RunFrame(1);
    engine.RunFrame(1);
    EXPECT_FALSE(reference.Target()) << "all is over";
    ASSERT_EQ(pool.TryGetC(&effect, glm::vec3(0), glm::quat(1, 0, 0, 0)), shown);
    EXPECT_FALSE(reference.Target()) << "it belongs to somebody else now";
    // The second use must begin like the first, with nothing left over from the stop.
    EXPECT_EQ(counts(), std::pair(size_t{5}, size_t{0}));
}

TEST_F(PartsTest, ObjectsAreShownOneAfterTheOther) {
    parent.SetActive(false);
    auto& sequencer = parent.Add<ScreenSequencer>();
    for (int i = 0; i < 3; ++i) {
        sequencer.sequencedObjects.push_back(&engine.Create("screen", &parent));
    }
    sequencer.lifeTimes = {2, 3, 1};
    parent.SetActive(true);
    std::string shown;
    for (int half = 0; half < 14; ++half) {
        // The short first frame puts the samples at 0.25, 0.75 and so on, away from the moments of
        // change. Lifetimes of 2, 3 and 1 s thus give 4, 6 and 2 samples, and the last two show
        // that it does not begin again.
        engine.RunFrame(half == 0 ? 0.25 : 0.5);
        char which = '-';
        for (int i = 0; i < 3; ++i) {
            if (sequencer.sequencedObjects[i]->Active()) which = static_cast<char>('0' + i);
        }
        shown += which;
    }
    EXPECT_EQ(shown, "000011111122--");
}

TEST_F(PartsTest, ImagesFillUp) {
    auto& image = object.Add<UiImage>();
    auto& fill = object.Add<UIImageFillAnimation>();
    fill.fromValue = 0;
    fill.toValue = 0.8f;
    // A frame without length shows the first value before any time has passed.
    engine.RunFrame(0);
    EXPECT_EQ(image.FillAmount(), 0);
    engine.RunFrame(0.5);
    // After half a second it is three quarters of the way, 0.6 of 0.8, so it fills quickly at
    // first. A second later it rests at 0.8 and goes no further.
    EXPECT_FLOAT_EQ(image.FillAmount(), 0.6f);
    engine.RunFrame(1);
    EXPECT_EQ(image.FillAmount(), 0.8f);
}

}  // namespace
}  // namespace grindle
