/*
 * Checks the grid of tiles made from a physics world and a list of places to start from. Tiles lie
 * 2 apart, the offset is the centre of tile (0, 0), and tiles are stored row by row. The tests
 * change the world first and then call Generate, which passes it on together with the places.
 */
#include "simulation/spatial/path_tiles.h"

#include <gtest/gtest.h>

#include "simulation/spatial/physics_layers.h"
#include "simulation/spatial/physics_world.h"

namespace grindle {
namespace {

// A walled arena whose walkable centres run from (-10, -6) to (10, 6), with a pit in the middle.
class PathTilesTest : public testing::Test {
  protected:
    PathTilesTest() {
        wall.layerMask = BitMaskUtils::GetMask(PhysicsLayer::Wall);
        pit.layerMask = BitMaskUtils::GetMask(PhysicsLayer::Fall);
        world.AddShape(wall);
        world.AddShape(pit);
    }
    // The first point is repeated to draw the fourth side while the line itself stays open. A
    // closed line would also count its inside as solid, and no ground would be left.
    static LineShape Box(int x, int y) {
        return LineShape(
            FixedNumber::Quarter,
            {FVector::FromWhole(-x, -y), FVector::FromWhole(-x, y), FVector::FromWhole(x, y),
             FVector::FromWhole(x, -y), FVector::FromWhole(-x, -y)},
            false);
    }
    TileGrid Generate(std::vector<FVector> places) const {
        return GenerateTiles(world, places, FixedNumber::Two);
    }

    PhysicsWorld world;
    LineShape wall = Box(12, 8);
    CircleShape pit{FVector(), FixedNumber::Half};
};

TEST_F(PathTilesTest, CoverTheGroundThatCanBeReached) {
    // A place half a tile off goes to the even one, as positions do when paths are looked for.
    const TileGrid grid = Generate({FVector::FromWhole(1, 3), FVector::FromWhole(12, 0)});
    // From -10 to 10 in steps of 2 makes 11 columns, and from -6 to 6 makes 7 rows.
    ASSERT_EQ(grid.width, 11);
    ASSERT_EQ(grid.height, 7);
    EXPECT_EQ(grid.offset, FVector::FromWhole(-10, -6));
    const auto at = [&](int x, int y) { return grid.tiles[static_cast<size_t>(x + y * 11)]; };
    EXPECT_EQ(at(10, 6).WorldPosition, FVector::FromWhole(10, 6));
    EXPECT_EQ(at(10, 6).tileX, 10);

    // Tile (5, 3) lies at -10 + 5 * 2 = 0 and -6 + 3 * 2 = 0, right on the pit.
    EXPECT_EQ(at(5, 3).Blockers, 1) << "the pit";
    EXPECT_EQ(at(4, 2).Blockers, 0);
    EXPECT_EQ(at(4, 2).Cost, 150) << "beside the pit, across a corner";
    EXPECT_EQ(at(3, 2).Cost, 100) << "open ground";
    EXPECT_EQ(at(0, 3).Cost, 150) << "beside the wall";
}

TEST_F(PathTilesTest, AreFewWhereNobodyCanStand) {
    EXPECT_EQ(Generate({}).width, 0);
    const TileGrid grid = Generate({FVector()});
    ASSERT_EQ(grid.tiles.size(), 1u);
    EXPECT_EQ(grid.tiles[0].Blockers, 1);
}

TEST_F(PathTilesTest, EndNotFarBeyondThePlacesOfAnOpenLevel) {
    world.RemoveShape(wall);
    const TileGrid grid = Generate({FVector::FromWhole(4, 0)});
    // Without the wall the tiles reach 50 to each side of the place at x = 4, from -46 to 54.
    EXPECT_EQ(grid.width, 51);
    EXPECT_EQ(grid.offset, FVector::FromWhole(-46, -50));
}

}  // namespace
}  // namespace grindle
