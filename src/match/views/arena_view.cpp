/*
 * Builds the mesh of an arena from its layout, whose flat x and y become x and z, with heights
 * along y. ArenaBuilder measures the layout first, then adds blocks and pits, the shadows at their
 * feet, the floor and at last the ground. Thin layers lie a few thousandths to hundredths apart in
 * height, so that the right one shows. Colour is a state of the mesh builder: each step paints
 * before it adds shapes.
 */
#include "match/views/arena_view.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <numeric>
#include <optional>

#include "config/gameplay/layout.h"
#include "engine/render/mesh/mesh_builder.h"
#include "match/views/arena_look.h"

namespace grindle {
namespace {

using Outline = std::vector<glm::vec2>;

// Layouts count in hundredths: 1250 becomes 12.5.
glm::vec2 Point(int x2dp, int y2dp) {
    return {static_cast<float>(x2dp) / 100, static_cast<float>(y2dp) / 100};
}
Outline PointsOf(const PhysicsLineTemplate& line) {
    Outline points;
    for (const auto& edge : line.edges) points.push_back(Point(edge->x2dp, edge->y2dp));
    return points;
}
float RadiusOf(int radius2dp) {
    return static_cast<float>(radius2dp) / 100;
}

// By that much in both directions.
Outline Grown(Outline outline, float by) {
    const glm::vec2 sum = std::accumulate(outline.begin(), outline.end(), glm::vec2(0));
    const glm::vec2 centre = sum / static_cast<float>(outline.size());
    // Each coordinate moves away from the centre on its own: a block from (2, 2) to (4, 6), grown
    // by 0.3, reaches from (1.7, 1.7) to (4.3, 6.3). A coordinate level with the centre stays.
    for (glm::vec2& point : outline) point += glm::sign(point - centre) * by;
    return outline;
}

struct Style {
    Colour colour;
    float height;
    float bevel;
};

// An empty answer means that nothing stands up in this layer. BuildShadows asks here too, so a
// layer that gains a style also gets shadows around its closed lines.
std::optional<Style> StyleOf(PhysicsLayer layer, const ArenaLook& look) {
    switch (layer) {
        case PhysicsLayer::Wall:
        case PhysicsLayer::HighWall:
        case PhysicsLayer::ImpassableWall:
            return Style{look.wall, kWallHeight, 0.12f};
        case PhysicsLayer::Obstacle:
            return Style{look.obstacle, kObstacleHeight, 0.08f};
        default:
            return {};
    }
}

// From the top down: what is hidden is not painted.
class ArenaBuilder {
  public:
    explicit ArenaBuilder(const ArenaLook& look) : look_(look) {}

    std::shared_ptr<const Mesh> Build(const WorldLayoutTemplate& layout) {
        // Has to come first: corners, floor and ground are all measured by it.
        half_ = HalfSizeOf(layout);
        for (const auto& layer : layout.layers) {
            if (const auto style = StyleOf(layer->layer, look_)) {
                if (layer->layer == PhysicsLayer::ImpassableWall) CoverCorners(*layer);
                BuildBlocks(*layer, *style);
            } else if (layer->layer == PhysicsLayer::Fall) {
                BuildPits(*layer);
            }
        }
        BuildShadows(layout);
        BuildFloor();
        BuildGround();
        return mesh_.Build();
    }

  private:
    // With a margin around the walls.
    void BuildGround() {
        mesh_.Paint(look_.ground);
        // The middle is at -0.75 and the height 1, so the top lies at -0.25, where the scenery
        // stands. It goes 45 beyond the walls on each side.
        mesh_.Box({0, -0.75f, 0}, {half_.x * 2 + 90, 1, half_.y * 2 + 90}, 0.2f);
    }

    // Around the feet of what stands on the floor: the inner part is the darker one.
    void BuildShadows(const WorldLayoutTemplate& layout) {
        struct Step {
            float width;
            float shade;
            float height;
        };
        // The narrow ring lies 0.003 above the wide one. At the same height the two would flicker
        // where they overlap.
        for (const Step& step : {Step{0.14f, 0.8f, 0.006f}, Step{0.3f, 0.9f, 0.003f}}) {
            mesh_.Paint(look_.otherFloor.Shaded(step.shade));
            for (const auto& layer : layout.layers) {
                const bool isWall = layer->layer == PhysicsLayer::ImpassableWall;
                if (isWall || !StyleOf(layer->layer, look_)) continue;
                for (const auto& line : layer->lines) {
                    // Fences are open lines and get no shadow.
                    if (!line->closed) continue;
                    const Outline foot = Grown(PointsOf(*line), step.width);
                    BuildSolid(foot, {{}, step.height, 0});
                }
            }
        }
    }

    // Tiles in two shades.
    void BuildFloor() {
        constexpr float kTile = 4;
        // Rounded up, so the tiles reach the walls: a half size of 10 gives 3 columns to each
        // side, and the outermost are cut from 4 to 2 by the clamping below.
        const auto columns = static_cast<int>(std::ceil(half_.x / kTile));
        const auto rows = static_cast<int>(std::ceil(half_.y / kTile));
        for (int x = -columns; x < columns; ++x) {
            for (int z = -rows; z < rows; ++z) {
                const glm::vec2 from = glm::max(glm::vec2(x, z) * kTile, -half_);
                const glm::vec2 to = glm::min(glm::vec2(x + 1, z + 1) * kTile, half_);
                const glm::vec2 centre = (from + to) * 0.5f;
                // Left of the middle the remainder can be -1, so the test is for not 0 rather than
                // for 1.
                const bool isDark = (x + z) % 2 != 0;
                mesh_.Paint(isDark ? look_.otherFloor : look_.floor);
                mesh_.Box({centre.x, -0.13f, centre.y}, {to.x - from.x, 0.26f, to.y - from.y});
            }
        }
    }

    // What lies behind walls that cut a corner off is no floor.
    void CoverCorners(const WorldLayoutLayerTemplate& layer) {
        mesh_.Paint(look_.ground);
        for (const auto& line : layer.lines) {
            const Outline points = PointsOf(*line);
            for (size_t i = 0; i + 1 < points.size(); ++i) {
                const glm::vec2 a = points[i];
                const glm::vec2 b = points[i + 1];
                // Pieces that run almost along an axis cut nothing off; only slanted ones do.
                if (std::abs(a.x - b.x) < 0.5f || std::abs(a.y - b.y) < 0.5f) continue;
                // The signs of the sum tell which corner is meant: from (8, 10) to (10, 8) in a
                // half size of 10 it is (10.2, 10.2), just outside the floor.
                const glm::vec2 corner = glm::sign(a + b) * (half_ + 0.2f);
                // The triangle reaches from below the top of the ground to 0.03, above the floor
                // and its shadows, and so hides both.
                BuildSolid({a, corner, b}, {look_.ground, 0.03f, 0}, -0.3f);
            }
        }
    }

    void BuildBlocks(const WorldLayoutLayerTemplate& layer, const Style& style) {
        mesh_.Paint(style.colour);
        for (const auto& circle : layer.circles) {
            const glm::vec2 at = Point(circle->x2dp, circle->y2dp);
            const float radius = RadiusOf(circle->radius2dp);
            mesh_.Cylinder({at.x, 0, at.y}, {at.x, style.height, at.y}, radius, radius,
                           style.bevel);
        }
        for (const auto& line : layer.lines) {
            if (line->closed) {
                BuildSolid(PointsOf(*line), style);
            } else {
                BuildFence(PointsOf(*line), RadiusOf(line->radius2dp), style);
            }
        }
    }

    // The outline has to run the way that walls are built.
    void BuildSolid(Outline outline, const Style& style, float bottom = 0) {
        float area = 0;
        for (size_t i = 0; i < outline.size(); ++i) {
            const glm::vec2 a = outline[i];
            const glm::vec2 b = outline[(i + 1) % outline.size()];
            // Adds up to twice the area, with a sign for the direction. The square (0, 0), (0, 1),
            // (1, 1), (1, 0) gives -2 and is turned round.
            area += a.x * b.y - a.y * b.x;
        }
        if (area < 0) std::reverse(outline.begin(), outline.end());
        mesh_.Wall(outline, bottom, style.height, style.bevel);
    }

    // A low one: cameras look over it.
    void BuildFence(const Outline& points, float radius, const Style& style) {
        constexpr float kHeight = 1;
        for (size_t i = 0; i + 1 < points.size(); ++i) {
            const glm::vec2 along = points[i + 1] - points[i];
            // Points that coincide have no direction, and normalizing would divide by zero.
            if (glm::length(along) < 0.01f) continue;
            const glm::vec2 way = glm::normalize(along);
            const glm::vec2 side = glm::vec2(-way.y, way.x) * radius;
            // Both ends go on by the radius, so that neighbouring pieces overlap at a bend. From
            // (0, 0) to (4, 0) with a radius of 0.2 the piece covers -0.2 to 4.2, and 0.2 to each
            // side.
            const glm::vec2 from = points[i] - way * radius;
            const glm::vec2 to = points[i + 1] + way * radius;
            BuildSolid({from - side, from + side, to + side, to - side},
                       {style.colour, kHeight, style.bevel});
        }
    }

    void BuildPits(const WorldLayoutLayerTemplate& layer) {
        for (const auto& circle : layer.circles) {
            const glm::vec2 at = Point(circle->x2dp, circle->y2dp);
            const float radius = RadiusOf(circle->radius2dp);
            // Three discs, the smallest on top: for a radius of 2 a dark middle of 1.6, the pit
            // itself and a rim of 2.18. Each lies 0.012 above the next, and the lowest is still
            // above the shadows.
            mesh_.Paint(look_.pit.Shaded(0.7f));
            mesh_.Disc({at.x, 0.036f, at.y}, radius * 0.8f);
            mesh_.Paint(look_.pit);
            mesh_.Disc({at.x, 0.024f, at.y}, radius);
            mesh_.Paint(look_.wall);
            mesh_.Disc({at.x, 0.012f, at.y}, radius + 0.18f);
        }
    }

    const ArenaLook& look_;
    MeshBuilder mesh_;
    glm::vec2 half_{0};
};

}  // namespace

glm::vec2 HalfSizeOf(const WorldLayoutTemplate& layout) {
    glm::vec2 half(0);
    for (const auto& layer : layout.layers) {
        for (const auto& line : layer->lines) {
            // The largest distance on each axis, whichever the side: (-12, 3) and (5, 8) give (12,
            // 8). Circles do not count, and a layout without lines gives 0.
            for (const glm::vec2 point : PointsOf(*line)) half = glm::max(half, glm::abs(point));
        }
    }
    return half;
}

std::shared_ptr<const Mesh> BuildArena(const WorldLayoutTemplate& layout, const ArenaLook& look) {
    return ArenaBuilder(look).Build(layout);
}

}  // namespace grindle
