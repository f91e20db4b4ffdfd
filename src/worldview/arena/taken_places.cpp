#include "worldview/arena/taken_places.h"

#include <algorithm>
#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "engine/objects/scene_object.h"
#include "engine/render/stage/mesh_drawable.h"
#include "worldview/arena/outline.h"

namespace grindle {

TakenPlaces::TakenPlaces(const SceneObject& parent) {
    std::vector<MeshRenderer*> things;
    parent.FindAll(things);
    for (const MeshRenderer* drawn : things) {
        if (!drawn->mesh) continue;
        Outline corners;
        for (const float x : {drawn->mesh->Min().x, drawn->mesh->Max().x}) {
            for (const float z : {drawn->mesh->Min().z, drawn->mesh->Max().z}) {
                const glm::vec3 corner = drawn->Object().transform.PointToWorld({x, 0, z});
                corners.push_back({corner.x, corner.z});
            }
        }
        Add(BoundsOf(corners));
    }
}

bool TakenPlaces::IsFree(glm::vec2 place, float radius) const {
    return std::ranges::none_of(areas_, [&](const Rect& area) {
        return glm::distance(place, glm::clamp(place, area.min, area.max)) < radius;
    });
}

}  // namespace grindle
