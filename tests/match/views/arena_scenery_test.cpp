/*
 * Lays out a few blocks, lets PlaceOnBlocks decorate them and compares the children it creates
 * with an exact list of names, places and sizes. The order of the list counts too: block by block,
 * and the cover before what lies on it.
 */
#include "match/views/arena_scenery.h"

#include <gtest/gtest.h>

#include "config/gameplay/layout.h"
#include "engine/frame/engine.h"
#include "match/views/arena_look.h"

namespace grindle {
namespace {

// Points are in hundredths of a world unit, so 500 becomes 5. The layout's y becomes the world's
// z.
void AddBlock(WorldLayoutTemplate& layout, PhysicsLayer kind,
              const std::vector<glm::ivec2>& points) {
    auto& layer = layout.layers.emplace_back().Make();
    layer.layer = kind;
    auto& line = layer.lines.emplace_back().Make();
    line.closed = true;
    for (const glm::ivec2 point : points) {
        auto& edge = line.edges.emplace_back().Make();
        edge.x2dp = point.x;
        edge.y2dp = point.y;
    }
}

// Wherever the level editor puts them.
TEST(ArenaSceneryTest, WhatLiesOnBlocksFollowsThem) {
    Engine engine;
    ArenaLook look;
    look.wallCover = &engine.Create("roof");
    look.onWall = &engine.Create("cog");
    look.obstacleCover = &engine.Create("stripes");
    WorldLayoutTemplate layout;
    AddBlock(layout, PhysicsLayer::Wall, {{100, 200}, {100, 400}, {500, 400}, {500, 200}});
    AddBlock(layout, PhysicsLayer::Wall, {{-300, 0}, {-200, 100}, {-100, 0}});
    AddBlock(layout, PhysicsLayer::Obstacle, {{0, 0}, {0, 100}, {100, 100}, {100, 0}});
    AddBlock(layout, PhysicsLayer::Trigger, {{0, 0}, {0, 100}, {100, 100}, {100, 0}});

    SceneObject& arena = engine.Create("arena");
    PlaceOnBlocks(layout, look, arena);

    // The first wall spans 1 to 5 by 2 to 4, so its middle is (3, 3) and its roof is scaled 4 by
    // 2, while the cog takes the shorter side, 2, in all directions. The triangle's cog lies at z
    // 0.5, the middle of its bounds. The trigger block gets nothing.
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

}  // namespace
}  // namespace grindle
