/*
 * Runs the ranger prototype's animator through engine frames and checks how a lasting bool and a
 * single trigger share it: Cheer or Wave holds, Bow takes over until it has ended, then the
 * lasting state returns.
 */
#include <gtest/gtest.h>

#include "engine/animation/animator.h"
#include "engine/frame/engine.h"
#include "engine/prototypes/prototypes.h"
#include "foundation/platform/packed_resources.h"
#include "match/match_components.h"

namespace grindle {
namespace {

// What winners do all the time gives way to what somebody asks for, until that has ended.
TEST(WinnersMovesTest, CheerOnAfterAnEmote) {
    const PackedResources resources;
    Prototypes prototypes(resources);
    RegisterMatchComponents(prototypes);
    Engine engine;
    SceneObject& hero = engine.Instantiate(*prototypes.Find("heroes/ranger"));
    Animator& moves = *hero.FindFirst<Animator>(SceneObject::Search::All);
    const auto stateAfter = [&](float seconds) {
        // Time is counted down in frames of 0.05 seconds, so 0.7f is about 14 frames. A float
        // gathers rounding errors, so the expected states must not hang on one single frame.
        for (; seconds > 0; seconds -= 0.05f) engine.RunFrame(0.05);
        return moves.State(2);
    };
    for (const auto& [always, state] : {std::pair("isCheering", "Cheer"), {"isWaving", "Wave"}}) {
        moves.SetBool(always, true);
        EXPECT_EQ(stateAfter(0.7f), NameHash(state));
        moves.SetTrigger("bow");
        EXPECT_EQ(stateAfter(1.4f), NameHash("Bow")) << "to its end";
        EXPECT_EQ(stateAfter(0.4f), NameHash(state));
        EXPECT_EQ(stateAfter(2), NameHash(state)) << "on and on";
        moves.SetBool(always, false);
        // Without the bool the animator gets two seconds to settle, since the next round uses the
        // same one.
        stateAfter(2);
    }
}

}  // namespace
}  // namespace grindle
