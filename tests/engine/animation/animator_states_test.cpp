/*
 * Runs an AnimatorStates through a controller written as JSON and compares the state of both
 * layers and the pose of two bones after each step. The steps share one animator, so each begins
 * where the last one ended and their order cannot be changed. The second test gives the controller
 * faulty JSON and checks the messages that its constructor throws.
 */
#include "engine/animation/animator_states.h"

#include <gtest/gtest.h>

#include "engine/math/rotation.h"
#include "foundation/core/errors.h"

namespace grindle {
namespace {

// A body that stands, runs, is hit and dies, and arms that aim over it.
constexpr const char* kHero = R"({
  "parameters": {"pace": 0.0, "combo": 2, "dead": false, "aiming": true, "hit": "trigger"},
  "clips": {
    "run": {"length": 2, "loop": true, "linear": true, "bones": {
        "leg": {"turn": [[0, 0, 0, 0], [1, 80, 0, 0]]}, "arm": {"move": [[0, 1, 0, 0]]}}},
    "fall": {"length": 1, "bones": {"leg": {"turn": [[0, 0, 0, 0], [1, 0, 90, 0]]}}},
    "aim": {"length": 1, "bones": {"arm": {"move": [[0, 5, 0, 0]]}}}
  },
  "layers": [{
    "start": "Stand",
    "states": {
      "Stand": {"to": [{"state": "Run", "when": "pace > 0.1, !dead", "fade": 0}]},
      "Run": {"clip": "run", "speed": "pace",
              "to": [{"state": "Stand", "when": "pace < 0.1", "fade": 0.5}]},
      "Hit": {"clip": "fall", "to": [{"state": "Stand", "after": 0.5, "fade": 0}]},
      "Dead": {"clip": "fall"}},
    "any": [{"state": "Dead", "when": "dead", "fade": 0}, {"state": "Hit", "when": "hit", "fade": 0}]
  }, {
    "start": "Rest",
    "states": {
      "Rest": {"to": [{"state": "Aim", "when": "aiming, combo = 2", "fade": 0}]},
      "Aim": {"clip": "aim", "to": [{"state": "Rest", "when": "!aiming", "fade": 1}]}}
  }]
})";

TEST(AnimatorStates, GoesThroughItsStates) {
    AnimatorStates animator;
    // This value is lost when the controller comes, which brings its own starting values.
    // Otherwise the first step below would find the body in Dead.
    animator.SetBool("dead", true);
    animator.Advance(1);
    EXPECT_EQ(animator.State(0), 0u) << "nothing happens without a controller";

    animator.SetController(std::make_shared<AnimatorController>(kHero));
    // A row sets one parameter, lets time pass and names what must show then. To let time pass
    // without a change, a row sets a parameter to the value it already has.
    const struct Step {
        const char* name;
        const char* parameter;
        float value;
        // With 0 seconds a change of state is still made, and the pose shows the first moment of
        // it.
        float seconds;
        const char* body;
        const char* arms;
        // Run takes its speed from pace: 0.25 seconds at 2 are half a second of the clip, and half
        // of 80 degrees is 40. The fall is not linear but eased: a quarter of the way gives 3/16 -
        // 2/64 = 0.15625, times 90 is 14.0625.
        glm::vec3 leg;  // turned
        // While Aim fades out over one second, the arm goes from 5 to the 1 of the run below it.
        // After a quarter that is 5 - 0.25 * 4 = 4.
        float arm;      // moved
    } steps[] = {
        {"the arms aim", "unknown", 1, 0.1f, "Stand", "Aim", {0, 0, 0}, 5},
        {"runs", "pace", 2, 0, "Run", "Aim", {0, 0, 0}, 5},
        {"twice as fast", "pace", 2, 0.25f, "Run", "Aim", {40, 0, 0}, 5},
        {"the arms come down over the run", "aiming", 0, 0, "Run", "Rest", {40, 0, 0}, 5},
        {"slowly", "aiming", 0, 0.25f, "Run", "Rest", {80, 0, 0}, 4},
        {"to what the run shows", "aiming", 0, 1, "Run", "Rest", {80, 0, 0}, 1},
        {"stops softly", "pace", 0, 0, "Stand", "Rest", {80, 0, 0}, 1},
        {"halfway", "pace", 0, 0.25f, "Stand", "Rest", {40, 0, 0}, 0.5f},
        {"is hit", "hit", 1, 0, "Hit", "Rest", {0, 0, 0}, 0},
        {"and again", "hit", 1, 0.4f, "Hit", "Rest", {0, 0, 0}, 0},
        {"falls half over", "pace", 0, 0.25f, "Hit", "Rest", {0, 14.0625f, 0}, 0},
        {"gets up", "pace", 0, 0.25f, "Stand", "Rest", {0, 0, 0}, 0},
        {"dies", "dead", 1, 0, "Dead", "Rest", {0, 0, 0}, 0},
        {"once", "dead", 1, 9, "Dead", "Rest", {0, 90, 0}, 0},
    };
    // A second hit begins Hit anew, after the time of that step has passed, so its 0.4 seconds do
    // not count for the new fall. The lasting flag dead does not begin Dead anew, so the body lies
    // at 90 degrees after nine seconds.
    for (const Step& step : steps) {
        SCOPED_TRACE(step.name);
        // Flags and triggers are set as numbers too, with 1 for true or fired. A name that the
        // controller does not know is ignored.
        animator.SetFloat(step.parameter, step.value);
        animator.Advance(step.seconds);
        EXPECT_EQ(animator.State(0), NameHash(step.body));
        EXPECT_EQ(animator.State(1), NameHash(step.arms));
        const SkeletonPose& pose = animator.Shown();
        // Bone 0 is the leg and bone 1 the arm, in the order in which the controller first names
        // them.
        const glm::vec3 leg = ToEuler(pose[0].turn);
        EXPECT_NEAR(leg.x, step.leg.x, 0.01f);
        EXPECT_NEAR(leg.y, step.leg.y, 0.01f);
        EXPECT_NEAR(pose[1].move.x, step.arm, 0.01f);
    }
}

TEST(AnimatorStates, SaysWhatIsWrongInAController) {
    // Each controller has one mistake, and the whole message must match. The third and fifth name
    // no start, which is not an error by itself.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"layers": [{"start": "A"}]})", "there is no state A"},
        {R"({"layers": [{"start": "A", "states": {"A": {"clip": "run"}}}]})",
         "there is no clip run"},
        {R"({"layers": [{"states": {"A": {"to": [{"state": "A", "when": "x"}]}}}]})",
         "there is no parameter x"},
        {R"({"parameters": {"x": 1}, "layers": [{"states": {"A": {"to": [
            {"state": "A", "when": "x > y"}]}}}]})",
         "'x > y' compares with no number"},
        {R"({"layers": [{"states": {"A": {"to": [{"state": "A"}]}}}]})",
         "a way has neither when nor after"},
        {R"({"clips": {"a": {"bones": {"b": {"turn": [[1, 2]]}}}}})",
         "a key is a time and three numbers"},
    };
    for (const auto& [json, message] : cases) {
        try {
            AnimatorController controller(json);
            // Reached only when nothing was thrown, and prints the JSON that was accepted.
            ADD_FAILURE() << json;
        } catch (const Error& error) {
            EXPECT_STREQ(error.what(), message);
        }
    }
}

}  // namespace
}  // namespace grindle
