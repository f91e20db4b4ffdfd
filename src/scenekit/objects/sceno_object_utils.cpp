#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

namespace {

SceneObject* ObjectOf(const Component* component) {
    return component ? &component->Object() : nullptr;
}

void AddChildren(const SceneObject& object, std::vector<SceneObject*>& all) {
    for (SceneObject* child : object.Children()) {
        all.push_back(child);
        AddChildren(*child, all);
    }
}

}  // namespace

std::vector<SceneObject*> GetChildren(const SceneObject& object) {
    std::vector<SceneObject*> all;
    AddChildren(object, all);
    return all;
}

std::string GetHierarchicalPath(const SceneObject& object) {
    return object.Parent() ? GetHierarchicalPath(*object.Parent()) + "/" + object.name
                           : object.name;
}

void SetParentLocal(SceneObject& child, SceneObject& parent) {
    child.SetParent(&parent, false);
    child.transform.SetLocal({});
}

void HideIfParented(SceneObject* object, SceneObject* alsoMoveToParent) {
    if (!object || !object->Parent()) return;
    object->SetActive(false);
    if (alsoMoveToParent) object->SetParent(alsoMoveToParent);
}

void HideIfParented(Component* component, SceneObject* alsoMoveToParent) {
    HideIfParented(ObjectOf(component), alsoMoveToParent);
}

void DestroyChildren(SceneObject* object, bool removeFromParent) {
    if (!object) return;
    for (size_t i = object->Children().size(); i-- > 0;) {
        SceneObject& child = *object->Children()[i];
        if (removeFromParent) child.SetParent(nullptr);
        child.Destroy();
    }
}

void DestroyChildrenImmediately(SceneObject* object) {
    while (object && !object->Children().empty()) object->Children().back()->DestroyNow();
}

void SetActiveIfExists(SceneObject* object, bool active) {
    if (object) object->SetActive(active);
}

void SetActiveIfExists(Component* component, bool active) {
    SetActiveIfExists(ObjectOf(component), active);
}

void SetChildrenActive(SceneObject& object, bool active) {
    const std::vector<SceneObject*> children(object.Children().begin(), object.Children().end());
    for (SceneObject* child : children) child->SetActive(active);
}

void SetLayerAndChildLayers(SceneObject* object, int layer) {
    if (!object) return;
    object->layer = layer;
    for (SceneObject* child : object->Children()) SetLayerAndChildLayers(child, layer);
}

}  // namespace grindle
