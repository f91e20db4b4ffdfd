/*
 * Puts clips on the bones of a small hierarchy and reads the transforms back. What a clip says is
 * added to the pose in which a bone rests. Animator does this in every frame, after the updates
 * and before the late updates, while ClipPlayer plays one clip to its end or samples it at a given
 * time.
 */
#include "engine/animation/animator.h"

#include <gtest/gtest.h>

#include "engine/animation/clip_player.h"
#include "engine/frame/engine.h"
#include "engine/math/rotation.h"

namespace grindle {
namespace {

// The arm turns evenly by 80 degrees about z within a second and is held one unit higher. As it
// rests at 10 degrees, the angle to expect at time t is 10 + 80 * t.
constexpr const char* kWave = R"({
  "clips": {
    "wave": {"length": 1, "linear": true, "bones": {
        "arm": {"turn": [[0, 0, 0, 0], [1, 0, 0, 80]], "move": [[0, 0, 1, 0]]}}},
    "drop": {"length": 1, "bones": {"arm": {"move": [[0, 0, -1, 0]]}}}},
  "layers": [{"start": "Wave", "states": {"Wave": {"clip": "wave"}}}]
})";

// What a late update sees of a bone, and what it does to it.
struct Twist : Component {
    float seen = 0;
    // It reads the angle before overwriting it, so seen is what the animator has left. Its own
    // rotation has no part about z.
    void OnLateUpdate() override {
        Transform& transform = Object().transform;
        seen = ToEuler(transform.Local().rotation).z;
        transform.SetLocalRotation(FromEuler({0, 90, 0}));
    }
};

struct AnimatorTest : testing::Test {
    AnimatorTest() {
        // The resting pose must be set before an animator is added. None of its values is neutral,
        // so a clip that replaced them instead of adding to them would show.
        arm.transform.SetLocal({{1, 2, 3}, FromEuler({0, 0, 10}), glm::vec3(2)});
        controller = std::make_shared<AnimatorController>(kWave);
    }
    Engine engine;
    SceneObject& hero = engine.Create("hero");
    SceneObject& body = engine.Create("body", &hero);
    SceneObject& arm = engine.Create("arm", &body);
    std::shared_ptr<const AnimatorController> controller;
};

TEST_F(AnimatorTest, WritesBonesBetweenTheUpdates) {
    auto& animator = hero.Add<Animator>();
    auto& twist = arm.Add<Twist>();
    animator.SetController(controller);
    // A quarter of a second gives 10 + 80 * 0.25 = 30 degrees.
    engine.RunFrame(0.25);
    EXPECT_NEAR(twist.seen, 30, 0.01f) << "from where the bone rests";
    EXPECT_EQ(arm.transform.Local().position, glm::vec3(1, 3, 3));
    EXPECT_NEAR(ToEuler(arm.transform.Local().rotation).y, 90, 0.01f) << "the late update wins";
    // Time stands still for as long as stop holds the request.
    auto stop = engine.time.RequestScale(0);
    for (int i = 0; i < 2; ++i) engine.RunFrame(1);
    // The late update has turned the bone away in each frame, so seeing 30 again means that the
    // animator writes the pose even when no time passes.
    EXPECT_NEAR(twist.seen, 30, 0.01f) << "time stands still";

    // Puts the bones back to where they rest, at once and without a frame.
    animator.Rebind();
    EXPECT_EQ(arm.transform.Local().position, glm::vec3(1, 2, 3));
    animator.SetEnabled(false);
    stop = nullptr;
    // The second frame sees what the late update left in the first, since nothing writes the bone
    // in between.
    for (int i = 0; i < 2; ++i) engine.RunFrame(0.5);
    EXPECT_NEAR(twist.seen, 0, 0.01f) << "nobody animates";
}

TEST_F(AnimatorTest, PlaysSingleClips) {
    auto& player = hero.Add<ClipPlayer>();
    // Playing fails without clips and, below, for a name that is not among them. Without a name it
    // takes wave.
    EXPECT_FALSE(player.Play());
    player.SetClips(controller);
    EXPECT_FALSE(player.Play("dance"));
    EXPECT_TRUE(player.Play());
    engine.RunFrame(0.5);
    EXPECT_NEAR(ToEuler(arm.transform.Local().rotation).z, 50, 0.01f);
    // This goes half a second past the end. The player stops and leaves the bone at the last key,
    // 10 + 80 degrees.
    engine.RunFrame(1);
    EXPECT_FALSE(player.IsPlaying());
    EXPECT_NEAR(ToEuler(arm.transform.Local().rotation).z, 90, 0.01f);
    // Works without a frame and starts from the resting height of 2, not from the 3 that wave has
    // left, so y becomes 1.
    player.Sample(*controller->FindClip("drop"), 0);
    EXPECT_EQ(arm.transform.Local().position, glm::vec3(1, 1, 3));
}

}  // namespace
}  // namespace grindle
