/*
 * Checks how EntitySkinViewAnimator turns game state into animator parameters and bone turns,
 * using a small controller written as JSON. The driver sits on the view, the animator on the model
 * below it and the chest bone below that, so a turn of the view reaches the chest as well. Most
 * parameters are read back right after a call, while state changes, turns and pace need a frame.
 */
#include "gameui/heroes/entity_skin_view_animator.h"

#include <gtest/gtest.h>

#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "gameui/heroes/animation_adder.h"

namespace grindle {
namespace {

// The tests count on these numbers: attack lasts 2 and blink 0.05, wave turns bn_upper by 10 about
// x and 5 about y, and Held is entered without a fade.
constexpr const char* kMoves = R"({
  "parameters": {"isAiming": false, "isHeld": false, "isInGacha": false, "isMainMenu": true, "onHit": "trigger",
                 "attackSpeed": 1.0, "blinkSpeed": 1.0, "moveForward": 0.0},
  "clips": {"attack": {"length": 2}, "blink": {"length": 0.05}, "wave": {"bones": {"bn_upper": {"turn": [[0, 10, 5, 0]]}}}},
  "layers": [
    {"start": "Stand", "states": {
        "Stand": {"clip": "wave", "to": [{"state": "Held", "when": "isHeld", "fade": 0}]}, "Held": {}}},
    {"start": "Empty", "states": {"Empty": {"to": [{"state": "Aiming", "when": "isAiming"}]}, "Aiming": {}}},
    {"start": "Empty", "states": {"Empty": {}}}
  ]
})";

struct SkinAnimatorTest : testing::Test {
    SkinAnimatorTest() {
        moves.SetController(std::make_shared<AnimatorController>(kMoves));
        driver.SetAnimator(moves);
    }
    float Get(std::string_view parameter) const { return moves.Get(NameHash(parameter)); }

    Engine engine;
    SceneObject& view = engine.Create("view");
    SceneObject& model = engine.Create("model", &view);
    SceneObject& chest = engine.Create("bn_upper", &model);
    Animator& moves = model.Add<Animator>();
    EntitySkinViewAnimator& driver = view.Add<EntitySkinViewAnimator>();
};

TEST_F(SkinAnimatorTest, ClipsTakeAsLongAsWhatTheyShow) {
    driver.AddVariableSpeedAnimation("attack", "attackSpeed");
    driver.AddVariableSpeedAnimation("blink", "blinkSpeed");
    // The speed is clip length over wanted seconds, with 10 as the most: 2 / 0.5 is 4, 2 / 0.1
    // would be 20 and gives 10, and zero seconds give 10 too.
    for (const auto& [seconds, speed] : {std::pair(0.5f, 4.0f), {0.1f, 10.0f}, {0.0f, 10.0f}}) {
        driver.SetVariableSpeed("attack", seconds);
        EXPECT_EQ(Get("attackSpeed"), speed) << seconds;
    }
    // Plain division would make it 0.05 / 0.1, which is 0.5; the short clip counts as 0.1 long.
    driver.SetAllVariableSpeed(0.1f);
    EXPECT_EQ(Get("blinkSpeed"), 1) << "no clip counts as shorter";
}

TEST_F(SkinAnimatorTest, TheChestTurnsToTheAimAndKeepsItsNod) {
    driver.SetConfigSettings({.supportsUpperbodyMovement = true});
    view.transform.SetRotation(FromEuler({0, 30, 0}));
    driver.SetUpperBodyRotation(FromEuler({0, 90, 0}));
    const auto turn = [&] {
        engine.RunFrame(0.1);
        const glm::vec3 angles = ToEuler(chest.transform.Rotation());
        EXPECT_NEAR(angles.x, 10, 0.01f);
        return angles.y;
    };
    // The view's 30 and the clip's 5 add up to 35; aiming replaces that sum by 90, and death
    // brings it back.
    EXPECT_NEAR(turn(), 35, 0.01f) << "as the clip has it";
    driver.SetWantsToAim(true);
    EXPECT_NEAR(turn(), 90, 0.01f);
    driver.SetDead(true);
    EXPECT_NEAR(turn(), 35, 0.01f);
    EXPECT_NEAR(ToEuler(view.transform.Rotation()).y, 30, 0.01f);
    driver.SetConfigSettings({});
    driver.SetUpperBodyRotation(FromEuler({0, 90, 0}));
    EXPECT_NEAR(ToEuler(view.transform.Rotation()).y, 90, 0.01f) << "who is stiff turns as a whole";
}

TEST_F(SkinAnimatorTest, HitsDoNotDisturbWhatHoldsTheBody) {
    driver.SetConfigSettings({.lockableAnimationStates = {"Held"}});
    driver.SetHit();
    EXPECT_EQ(Get("onHit"), 1);
    // Handing over the animator again clears a hit that still waits.
    driver.SetAnimator(moves);
    EXPECT_EQ(Get("onHit"), 0);
    moves.SetBool("isHeld", true);
    engine.RunFrame(0.1);
    EXPECT_TRUE(driver.WantsToLockRotation());
    driver.SetHit();
    EXPECT_EQ(Get("onHit"), 0);
}

TEST_F(SkinAnimatorTest, ShowsOnePoseAtATimeAndPaceSmoothly) {
    driver.SetPoseMode(EntitySkinViewAnimator::PoseMode::GACHA);
    EXPECT_EQ(Get("isInGacha"), 1);
    EXPECT_EQ(Get("isMainMenu"), 0);
    driver.SetMoveTowardsForwards(2);
    driver.SetMovementSpeed(1);
    // At 2 per second, 0.25 seconds bring it from 0 to 0.5. A rate of 0 means no easing, so the
    // next change arrives in one frame.
    engine.RunFrame(0.25);
    EXPECT_EQ(Get("moveForward"), 0.5f);
    driver.SetMoveTowardsForwards(0);
    driver.SetMovementSpeed(-1);
    engine.RunFrame(0.01);
    EXPECT_EQ(Get("moveForward"), -1);
}

TEST_F(SkinAnimatorTest, AWeaponHoldsAPoseOnlyForItsPicture) {
    SceneObject& weapon = engine.Create("weapon");
    auto& adder = weapon.Add<AnimationAdder>();
    adder.overrideController = moves.Controller();
    adder.pose = EntitySkinViewAnimator::PoseMode::GACHA;
    // While the weapon is inactive the pose is held back, and it appears on activation without a
    // frame.
    weapon.SetActive(false);
    adder.SetupPose();
    const auto pose = [&] { return weapon.Get<Animator>()->Get(NameHash("isInGacha")); };
    EXPECT_EQ(pose(), 0);
    weapon.SetActive(true);
    EXPECT_EQ(pose(), 1);
    adder.OnPoolSleep();
    engine.RunFrame(0.1);
    EXPECT_FALSE(weapon.Get<Animator>() || weapon.Get<EntitySkinViewAnimator>());
}

}  // namespace
}  // namespace grindle
