#pragma once

#include <string>
#include <vector>

#include "engine/objects/scene_object.h"

// Small things that views, screens and pools do with scene objects. Where a pointer is taken, null
// means that there is nothing to do.

namespace grindle {

// The component of that class, which is added when the object has none.
template <class T>
T& AddMissingComponent(SceneObject& object) {
    T* present = object.Get<T>();
    return present ? *present : object.Add<T>();
}

// The first component among the parents, the nearest first; or, inclusive, on the object itself.
template <class T>
T* GetComponentInParents(const SceneObject& object, bool inclusive) {
    const SceneObject* at = inclusive ? &object : object.Parent();
    for (; at; at = at->Parent()) {
        if (T* found = at->Get<T>()) return found;
    }
    return nullptr;
}

// Everything below the object: each child before its own children.
std::vector<SceneObject*> GetChildren(const SceneObject& object);
// The object's name and those above it, from the top down: "Level/Hero/Bar".
std::string GetHierarchicalPath(const SceneObject& object);

// Puts the child right at its parent's place, in its size.
void SetParentLocal(SceneObject& child, SceneObject& parent);
// Templates for rows and buttons are often authored where their copies will be. They are hidden,
// and moved away when there is somewhere else to keep them; those that are authored apart are not
// touched.
void HideIfParented(SceneObject* object, SceneObject* alsoMoveToParent = nullptr);
void HideIfParented(Component* component, SceneObject* alsoMoveToParent = nullptr);

// Children end with the frame. Removed from their parent, they do not count as its own until then.
void DestroyChildren(SceneObject* object, bool removeFromParent = false);
void DestroyChildrenImmediately(SceneObject* object);

void SetActiveIfExists(SceneObject* object, bool active);
void SetActiveIfExists(Component* component, bool active);
void SetChildrenActive(SceneObject& object, bool active);
template <class T>
void SetAllActive(bool active, const std::vector<T*>& all) {
    for (T* each : all) SetActiveIfExists(each, active);
}

void SetLayerAndChildLayers(SceneObject* object, int layer);

}  // namespace grindle
