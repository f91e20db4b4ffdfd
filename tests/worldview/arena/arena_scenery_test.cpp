/*
 * Draws blocks into a layout, turns it into a plan and checks which covers and ornaments
 * PlaceOnBlocks puts on them, and where. The models are created outside the arena object, so its
 * children are just the things that were placed.
 */
#include "worldview/arena/arena_scenery.h"

#include <gtest/gtest.h>

#include "engine/frame/engine.h"
#include "worldview/arena/arena_look.h"
#include "worldview/arena/arena_plan.h"
#include "worldview/support/drawn_layout.h"

namespace grindle {
namespace {

// Roofs and cogs lie on blocks, wherever the level editor puts those.
TEST(ArenaSceneryTest, WhatLiesOnBlocksFollowsThem) {
    Engine engine;
    ArenaLook look;
    look.wallCover = &engine.Create("roof");
    look.onWall = &engine.Create("cog");
    look.obstacleCover = &engine.Create("stripes");
    WorldLayoutTemplate layout;
    // A hundred layout units make one world unit. This block runs from 1 to 5 and from 2 to 4, so
    // its middle is 3, 3 and the roof is stretched to 4 by 2, while the cog keeps its shape and
    // takes the shorter side, 2.
    AddLine(layout, PhysicsLayer::Wall, true, {{100, 200}, {100, 400}, {500, 400}, {500, 200}});
    AddLine(layout, PhysicsLayer::Wall, true, {{-300, 0}, {-200, 100}, {-100, 0}});
    AddLine(layout, PhysicsLayer::Obstacle, true, {{0, 0}, {0, 100}, {100, 100}, {100, 0}});
    // A trigger has the same outline as the obstacle but is no block, so nothing may lie on it.
    AddLine(layout, PhysicsLayer::Trigger, true, {{0, 0}, {0, 100}, {100, 100}, {100, 0}});

    SceneObject& arena = engine.Create("arena");
    PlaceOnBlocks(PlanOf(layout, {}), look, arena);

    struct Thing {
        std::string name;
        glm::vec3 place;
        glm::vec3 size;
        bool operator==(const Thing&) const = default;
    };
    std::vector<Thing> things;
    for (const SceneObject* thing : arena.Children()) {
        things.push_back(
            {thing->name, thing->transform.Position(), thing->transform.Local().scale});
    }
    const std::vector<Thing> expected = {
        {"roof", {3, 1.9f, 3}, {4, 1, 2}},
        {"cog", {3, 1.9f, 3}, {2, 2, 2}},
        {"cog", {-2, 1.9f, 0.5f}, {1, 1, 1}},  // a roof would hang over the triangle
        {"stripes", {0.5f, 0.8f, 0.5f}, {1, 1, 1}}};
    EXPECT_TRUE(things == expected);
}

// An arena is the same from both sides: the two blocks that face each other are alike.
TEST(ArenaSceneryTest, EverySecondPairOfBlocksIsOfAnotherKind) {
    Engine engine;
    ArenaLook look;
    look.onWall = &engine.Create("cog");
    look.onOtherWall = &engine.Create("tyres");
    WorldLayoutTemplate layout;
    // Each positive x is followed by its mirror image: the block from 100 to 200 faces the one
    // from -200 to -100. The kind has to change per pair, not per block.
    for (const int x : {100, -200, 500, -600, 900, -1000}) {
        AddLine(layout, PhysicsLayer::Wall, true, {{x, 0}, {x, 100}, {x + 100, 100}, {x + 100, 0}});
    }
    SceneObject& arena = engine.Create("arena");
    PlaceOnBlocks(PlanOf(layout, {}), look, arena);
    std::string kinds;
    for (const SceneObject* thing : arena.Children()) kinds += thing->name + " ";
    EXPECT_EQ(kinds, "cog cog tyres tyres cog cog ");
}

}  // namespace
}  // namespace grindle
