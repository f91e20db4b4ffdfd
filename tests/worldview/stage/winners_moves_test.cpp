#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "app/config/config.h"
#include "config/gameplay/level_rules.h"
#include "config/root/game_config.h"
#include "engine/animation/animator.h"
#include "engine/frame/engine.h"
#include "engine/prototypes/prototypes.h"
#include "foundation/platform/packed_resources.h"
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
    for (const auto& [always, state] : {std::pair("isCheering", "Cheer"), {"isWaving", "Wave"}}) {
        moves.SetBool(always, true);
        EXPECT_EQ(stateAfter(0.7f), NameHash(state));
        moves.SetTrigger("bow");
        EXPECT_EQ(stateAfter(1.4f), NameHash("Bow")) << "to its end";
        EXPECT_EQ(stateAfter(0.4f), NameHash(state));
        EXPECT_EQ(stateAfter(2), NameHash(state)) << "on and on";
        moves.SetBool(always, false);
        stateAfter(2);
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
        most = std::max(most, static_cast<size_t>(std::max(rules->maxPlayers - 1, 0)));
    }
    const auto& places =
        prototypes.Find("match/winners")->Get<RoundEndCharacters>()->CharacterPositions;
    EXPECT_GE(places.size(), most);
    std::set<std::pair<float, float>> spots;
    for (const SceneObject* place : places) {
        const glm::vec3 spot = place->transform.Local().position;
        spots.emplace(spot.x, spot.z);
    }
    EXPECT_EQ(spots.size(), places.size());
}

}  // namespace
}  // namespace grindle
