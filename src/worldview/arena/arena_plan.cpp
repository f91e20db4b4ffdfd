#include "worldview/arena/arena_plan.h"

#include <algorithm>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include "config/gameplay/layout.h"
#include "engine/render/mesh/triangulate.h"

namespace grindle {
namespace {

using Body = ArenaPlan::Body;

float Units(int hundredths) {
    return static_cast<float>(hundredths) / 100;
}

// The points of a line, none twice in a row: between such two there is no direction.
Outline PointsOf(const PhysicsLineTemplate& line) {
    Outline points;
    for (const auto& edge : line.edges) points.push_back({Units(edge->x2dp), Units(edge->y2dp)});
    points.erase(std::ranges::unique(points).begin(), points.end());
    return points;
}

bool IsBody(PhysicsLayer layer) {
    return layer == PhysicsLayer::Wall || layer == PhysicsLayer::HighWall ||
           layer == PhysicsLayer::ImpassableWall || layer == PhysicsLayer::Obstacle;
}

class Planner {
  public:
    explicit Planner(const std::vector<float>& views) : views_(views) {}

    ArenaPlan Plan(const WorldLayoutTemplate& layout) {
        Outline fence;
        Outline all;
        for (const auto& layer : layout.layers) {
            for (const auto& line : layer->lines) {
                const Outline points = PointsOf(*line);
                all.insert(all.end(), points.begin(), points.end());
                if (layer->layer == PhysicsLayer::ImpassableWall) {
                    fence.insert(fence.end(), points.begin(), points.end());
                }
            }
        }
        for (const glm::vec2 point : all) plan_.half = glm::max(plan_.half, glm::abs(point));
        plan_.floor = HullOf(fence.empty() ? all : fence);
        for (const auto& layer : layout.layers) Add(*layer);
        return std::move(plan_);
    }

  private:
    void Add(const WorldLayoutLayerTemplate& layer) {
        const bool isObstacle = layer.layer == PhysicsLayer::Obstacle;
        const Body::Kind kind = isObstacle ? Body::Kind::Obstacle : Body::Kind::Wall;
        const float height = isObstacle ? kObstacleHeight : kWallHeight;
        for (const auto& circle : layer.circles) {
            const glm::vec2 centre(Units(circle->x2dp), Units(circle->y2dp));
            const float radius = Units(circle->radius2dp);
            if (layer.layer == PhysicsLayer::Fall) plan_.pits.push_back({centre, radius});
            if (!IsBody(layer.layer)) continue;
            AddBlock(kind, RoundOutline(centre, radius), height);
        }
        if (!IsBody(layer.layer)) return;
        for (const auto& line : layer.lines) {
            Outline points = PointsOf(*line);
            if (!line->closed) {
                AddFence(points, Units(line->radius2dp));
            } else if (points.size() >= 3) {
                if (SignedArea(points) < 0) std::ranges::reverse(points);
                AddBlock(kind, points, height);
            }
        }
    }

    void AddBlock(Body::Kind kind, const Outline& outline, float height) {
        plan_.bodies.push_back({kind, outline, height, Grown(outline, kFoot)});
    }

    // A fence is a thick line; its pieces meet in the corners.
    void AddFence(const Outline& points, float radius) {
        if (points.size() < 2) return;
        const size_t pieces = points.size() - 1;
        const bool isRing = points.front() == points.back();
        const auto left = [&](size_t piece) {
            const glm::vec2 along = glm::normalize(points[piece + 1] - points[piece]);
            return glm::vec2(-along.y, along.x);
        };
        const auto aside = [&](size_t point) {
            const size_t before = point > 0 ? point - 1 : isRing ? pieces - 1 : 0;
            const size_t after = point < pieces ? point : isRing ? 0 : pieces - 1;
            return MitreOf(left(before), left(after));
        };
        for (size_t i = 0; i < pieces; ++i) {
            const glm::vec2 from = points[i];
            const glm::vec2 to = points[i + 1];
            const auto thick = [&](float half) -> Outline {
                return {from - aside(i) * half, to - aside(i + 1) * half, to + aside(i + 1) * half,
                        from + aside(i) * half};
            };
            plan_.bodies.push_back({Body::Kind::Fence, thick(radius),
                                    FenceHeight(left(i), (from + to) * 0.5f),
                                    thick(radius + kFoot)});
        }
    }

    // The fence is low where cameras look over it.
    float FenceHeight(glm::vec2 across, glm::vec2 middle) const {
        constexpr float kFar = 1;
        constexpr float kNear = 0.5f;
        const glm::vec2 outwards = glm::dot(across, middle) < 0 ? -across : across;
        const bool isNear = std::ranges::any_of(views_, [&](float view) {
            const float turn = glm::radians(view);
            const glm::vec2 towardsCamera = -glm::vec2(std::sin(turn), std::cos(turn));
            return glm::dot(outwards, towardsCamera) > 0.5f;
        });
        return isNear ? kNear : kFar;
    }

    const std::vector<float>& views_;
    ArenaPlan plan_;
};

}  // namespace

ArenaPlan PlanOf(const WorldLayoutTemplate& layout, const std::vector<float>& views) {
    return Planner(views).Plan(layout);
}

}  // namespace grindle
