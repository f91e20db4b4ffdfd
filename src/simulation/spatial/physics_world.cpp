/*
 * Answers whether a circle, standing or moving, meets a shape of the wanted layers. Both queries
 * sift the members by stored territory and layer mask before they ask the shape itself, which does
 * the exact geometry. members_ points to the shapes of callers and level alike, while owned_ keeps
 * alive those built from the layout.
 */
#include "simulation/spatial/physics_world.h"

#include <algorithm>

#include "config/gameplay/layout.h"
#include "simulation/spatial/physics_layers.h"

namespace grindle {

// The territory is read once, here, so a shape that moves must stay inside the box it reported
// when it was added.
void PhysicsWorld::AddShape(Shape& shape) {
    members_.push_back({QuickBound(shape.Territory()), &shape});
    shape.World = this;
}

void PhysicsWorld::RemoveShape(Shape& shape) {
    const auto found = std::ranges::find(members_, &shape, &Member::shape);
    // Erasing keeps the order of the rest, which decides between equals. A shape that came from
    // the layout stays alive in owned_.
    if (found != members_.end()) members_.erase(found);
}

int PhysicsWorld::FindNextUid() const {
    int largest = 0;
    for (const Member& member : members_) largest = std::max(largest, member.shape->uid);
    // Members with the uids 3 and 7 give 8; an empty world gives 1.
    return largest + 1;
}

int PhysicsWorld::EnsureUidExists(Shape& shape) {
    if (shape.uid == 0) shape.uid = FindNextUid();
    return shape.uid;
}

bool PhysicsWorld::TestCircle(FVector position, FixedNumber radius, int layerMask) const {
    // The box is slightly grown, so that shapes that are only touched are asked, too.
    const AABound bound(position, radius + FixedNumber(5));
    const QuickBound quick(bound);
    for (auto member = members_.rbegin(); member != members_.rend(); ++member) {
        const Shape* shape = member->shape;
        if (member->territory.MayIntersect(quick) && (shape->layerMask & layerMask) &&
            shape->Test(bound) && shape->TestCircle(position, radius)) {
            return true;
        }
    }
    return false;
}

bool PhysicsWorld::TestCircleRay(const RayCast& ray, RayCastResult& result, int layerMask,
                                 const Shape* ignore) const {
    result = {};
    const QuickBound quick(ray.bound);
    for (auto member = members_.rbegin(); member != members_.rend(); ++member) {
        const Shape* shape = member->shape;
        if (member->territory.MayIntersect(quick) && (shape->layerMask & layerMask) &&
            shape != ignore) {
            // A hit does not end the loop, as a later shape may be nearer or overlap the start.
            // Among equals the record stands, so the shape added last wins.
            shape->TestCircleRay(ray, result);
        }
    }
    return result.Success;
}

void PhysicsWorld::AddFromConfig(const WorldLayoutTemplate& layout) {
    const auto add = [this](std::unique_ptr<Shape> shape, int mask, int uid) {
        shape->layerMask = mask;
        shape->uid = uid;
        AddShape(*shape);
        // Moving the pointer does not move the shape, so the address in members_ stays valid.
        owned_.push_back(std::move(shape));
    };
    for (const auto& layer : layout.layers) {
        const int mask = BitMaskUtils::GetMask(layer->layer);
        for (const auto& circle : layer->circles) {
            auto shape =
                std::make_unique<CircleShape>(FVector::FromTwoDecimal(circle->x2dp, circle->y2dp),
                                              FixedNumber::FromTwoDecimal(circle->radius2dp));
            shape->TriggerRotation = FixedNumber::FromTwoDecimal(circle->triggerRotation2dp);
            add(std::move(shape), mask, circle->uid);
        }
        for (const auto& line : layer->lines) {
            std::vector<FVector> points;
            for (const auto& edge : line->edges) {
                points.push_back(FVector::FromTwoDecimal(edge->x2dp, edge->y2dp));
            }
            const FixedNumber radius = FixedNumber::FromTwoDecimal(line->radius2dp);
            add(std::make_unique<LineShape>(radius, std::move(points), line->closed), mask,
                line->uid);
        }
    }
}

}  // namespace grindle
