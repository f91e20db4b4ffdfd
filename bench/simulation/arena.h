#pragma once

#include <memory>
#include <vector>

#include "simulation/spatial/physics_layers.h"
#include "simulation/spatial/physics_world.h"

namespace grindle {

constexpr int kBodies = 12;

// An arena of the usual size: an outer wall, 40 blocks inside it, places that only scripts ask for,
// and the bodies of a fight.
class Arena {
  public:
    Arena() {
        AddBox(-30, -20, 60, 40, false);
        for (int column = 0; column < 8; ++column) {
            for (int row = 0; row < 5; ++row) {
                AddBox(-26 + column * 7, -17 + row * 8, 2 + row % 2, 2 + column % 3, true);
            }
        }
        for (int i = 0; i < 20; ++i) {
            Add(std::make_unique<CircleShape>(FVector::FromWhole(i * 3 - 28, 0), FixedNumber::Two),
                BitMaskUtils::GetMask(PhysicsLayer::Trigger));
        }
        for (int i = 0; i < kBodies; ++i) {
            Add(std::make_unique<CircleShape>(FVector::FromWhole(i * 4 - 23, i % 4 * 8 - 12),
                                              FixedNumber::Half),
                BitMaskUtils::GetMask(PhysicsLayer::Entity));
            bodies.push_back(static_cast<CircleShape*>(shapes_.back().get()));
        }
    }

    PhysicsWorld world;
    std::vector<CircleShape*> bodies;

  private:
    void AddBox(int x, int y, int width, int height, bool closed) {
        std::vector<FVector> points = {FVector::FromWhole(x, y), FVector::FromWhole(x, y + height),
                                       FVector::FromWhole(x + width, y + height),
                                       FVector::FromWhole(x + width, y)};
        // The level's edge is a line around the players, not an area.
        if (!closed) points.push_back(points[0]);
        Add(std::make_unique<LineShape>(FixedNumber::Quarter, std::move(points), closed),
            BitMaskUtils::GetMask(PhysicsLayer::Wall));
    }
    void Add(std::unique_ptr<Shape> shape, int mask) {
        shape->layerMask = mask;
        world.AddShape(*shape);
        shapes_.push_back(std::move(shape));
    }

    std::vector<std::unique_ptr<Shape>> shapes_;
};

}  // namespace grindle
