#pragma once

#include "engine/render/stage/mesh_drawable.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

// A hero wears the colour in which the user sees his team.
inline void PaintClothes(const SceneObject* model, Colour colour) {
    auto* clothes = model ? model->Get<SkinnedMeshRenderer>() : nullptr;
    if (clothes) clothes->OwnMaterial().colour = colour;
}

// What hides a hero shows his shape in this colour, or nothing where that is transparent.
inline void ShowShape(const SceneObject* model, Colour colour) {
    auto* body = model ? model->Get<SkinnedMeshRenderer>() : nullptr;
    if (body && body->material->shape != colour) body->OwnMaterial().shape = colour;
}

}  // namespace grindle
