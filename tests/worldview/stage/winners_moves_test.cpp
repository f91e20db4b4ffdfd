/*
 * Checks the winners of a round against the game's own packed prototypes and records: how their
 * moves follow each other, whether their faces laugh, and whether there is room for all of them.
 * Components are registered before a prototype is looked up, as the prototypes are built from
 * them. The animation tests then set parameters on an animator, run frames of 0.05 seconds and
 * read back the state or the place of a bone.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "app/config/config.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/level_rules.h"
#include "config/root/game_config.h"
#include "engine/animation/animator.h"
#include "engine/frame/engine.h"
#include "engine/prototypes/prototypes.h"
#include "engine/render/stage/mesh_drawable.h"
#include "foundation/platform/packed_resources.h"
#include "gameui/gameui_components.h"
#include "gameui/heroes/close_up.h"
#include "worldview/stage/round_end_characters.h"
#include "worldview/worldview_components.h"

namespace grindle {
namespace {

// The cheering of winners gives way to what somebody asks for, until that has ended.
TEST(WinnersMovesTest, CheerOnAfterAnEmote) {
    const PackedResources resources;
    Prototypes prototypes(resources);
    RegisterWorldViewComponents(prototypes);
    Engine engine;
    SceneObject& hero = engine.Instantiate(*prototypes.Find("heroes/ranger"));
    Animator& moves = *hero.FindFirst<Animator>(SceneObject::Search::All);
    const auto stateAfter = [&](float seconds) {
        for (; seconds > 0; seconds -= 0.05f) engine.RunFrame(0.05);
        return moves.State(2);
    };
    // Each lasting move is a flag that stays set, while the bow is a trigger that fires once. The
    // bow must still run after 1.4 seconds and be over by 1.8, with the flag's state back without
    // being set again.
    for (const auto& [always, state] : {std::pair("isCheering", "Cheer"), {"isWaving", "Wave"}}) {
        moves.SetBool(always, true);
        EXPECT_EQ(stateAfter(0.7f), NameHash(state));
        moves.SetTrigger("bow");
        EXPECT_EQ(stateAfter(1.4f), NameHash("Bow")) << "to its end";
        EXPECT_EQ(stateAfter(0.4f), NameHash(state));
        EXPECT_EQ(stateAfter(2), NameHash(state)) << "on and on";
        moves.SetBool(always, false);
        // Gives the animator time to leave this state, so that the next turn does not start from
        // it.
        stateAfter(2);
    }
}

// Each hero has a face, which laughs while he cheers and not before.
TEST(WinnersMovesTest, TheyLaugh) {
    const PackedResources resources;
    Config data(resources);
    Prototypes prototypes(resources);
    RegisterWorldViewComponents(prototypes);
    RegisterGameUiComponents(prototypes);
    Engine engine;
    for (const auto& entity : data.Game.Data().entities) {
        if (!dynamic_cast<const CharacterEntityTemplate*>(entity.Get())) continue;
        SCOPED_TRACE(entity->name);
        const auto* closeUp = prototypes.Find(entity->prototype_id)->Get<CloseUp>();
        ASSERT_TRUE(closeUp);
        const SceneObject& hero = engine.Instantiate(*closeUp->body);
        const auto& bones = hero.Get<SkinnedMeshRenderer>()->mesh->Bones();
        // The mesh itself must list both bones; moving an object that the mesh is not bound to
        // would change nothing in the picture.
        EXPECT_TRUE(std::ranges::count(bones, "bn_eyes"));
        EXPECT_TRUE(std::ranges::count(bones, "bn_laugh"));
        const Transform& mouth = hero.FindInChildren("bn_laugh")->transform;
        // Lets half a second pass, then tells how far the mouth has come forward. At 0 it is
        // hidden in the head, and cheering has to push it out beyond 0.1.
        const auto forward = [&] {
            for (int i = 0; i < 10; ++i) engine.RunFrame(0.05);
            return mouth.Local().position.z;
        };
        EXPECT_EQ(forward(), 0) << "inside of the head";
        hero.Get<Animator>()->SetBool("isCheering", true);
        EXPECT_GT(forward(), 0.1f);
    }
}

// Winners are up to five, who play against one.
TEST(WinnersMovesTest, NobodyStandsInAnother) {
    const PackedResources resources;
    Config data(resources);
    Prototypes prototypes(resources);
    RegisterWorldViewComponents(prototypes);
    size_t most = 0;
    for (const auto& rules : data.Game.Data().levelRules) {
        // The lower bound of 0 comes before the cast: with maxPlayers at 0, the -1 would turn into
        // a huge unsigned number. Six players give five winners.
        most = std::max(most, static_cast<size_t>(std::max(rules->maxPlayers - 1, 0)));
    }
    const auto& places =
        prototypes.Find("match/winners")->Get<RoundEndCharacters>()->CharacterPositions;
    EXPECT_GE(places.size(), most);
    std::set<std::pair<float, float>> spots;
    for (const SceneObject* place : places) {
        const glm::vec3 spot = place->transform.Local().position;
        // Height is left out, as two winners at the same x and z would overlap at different
        // heights too. The set drops repeated spots, so equal sizes mean that no two are the same.
        spots.emplace(spot.x, spot.z);
    }
    EXPECT_EQ(spots.size(), places.size());
}

}  // namespace
}  // namespace grindle
