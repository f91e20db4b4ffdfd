#pragma once

#include <memory>
#include <vector>

#include "simulation/spatial/circle_shape.h"
#include "simulation/spatial/line_shape.h"

namespace grindle {

struct WorldLayoutTemplate;

// The flat collision world of one match: the level's shapes and the bodies that move among them.
// Shapes are asked from the last added to the first, and that order decides between equals.
class PhysicsWorld {
  public:
    // Adds a shape that stays the caller's, who removes it before it ends.
    void AddShape(Shape& shape);
    void RemoveShape(Shape& shape);

    int FindNextUid() const;
    int EnsureUidExists(Shape& shape);

    // Whether anything of these layers overlaps the circle.
    bool TestCircle(FVector position, FixedNumber radius, int layerMask) const;
    // Finds the shape of these layers that the moving circle meets first.
    bool TestCircleRay(const RayCast& ray, RayCastResult& result, int layerMask,
                       const Shape* ignore = nullptr) const;

    // Adds the level's shapes, which this world then owns.
    void AddFromConfig(const WorldLayoutTemplate& layout);

    // The first shape with that uid, if it is a T.
    template <class T>
    T* FindShapeFromId(int uid) const {
        for (const Member& member : members_) {
            if (member.shape->uid == uid) return dynamic_cast<T*>(member.shape);
        }
        return nullptr;
    }
    // The shapes with these uids; uids that name no T are left out.
    template <class T, class Ids>
    std::vector<T*> FindShapesFromIds(const Ids& uids) const {
        std::vector<T*> found;
        for (int uid : uids) {
            if (T* shape = FindShapeFromId<T>(uid)) found.push_back(shape);
        }
        return found;
    }

  private:
    struct Member {
        QuickBound territory;
        Shape* shape;
    };
    std::vector<Member> members_;
    std::vector<std::unique_ptr<Shape>> owned_;
};

}  // namespace grindle
