/*
 * Copies a tree of objects in three walks over the original: first the objects and components,
 * then their authored fields, then a clean-up. Between the walks, copy_ in each original leads to
 * its counterpart, which is how references are redirected.
 */
#include "engine/objects/field_values.h"
#include "engine/objects/scene_object.h"

namespace grindle {

// A reference inside the tree leads to the copy; one to an object outside it, or null, comes back
// unchanged.
SceneObject* CopyOf(SceneObject* original) {
    return original && original->copy_ ? original->copy_ : original;
}

Component* CopyOf(Component* original) {
    return original && original->copy_ ? original->copy_ : original;
}

std::unique_ptr<SceneObject> SceneObject::Copy() const {
    std::unique_ptr<SceneObject> copy = CopyObjects();
    CopyFields();
    ForgetCopies();
    return copy;
}

std::unique_ptr<SceneObject> SceneObject::CopyObjects() const {
    auto copy = std::make_unique<SceneObject>(name);
    copy->layer = layer;
    copy->transform.SetLocal(transform.Local());
    copy->activeSelf_ = activeSelf_;
    copy->components_.reserve(components_.size());
    for (const Component* component : components_) {
        component->copy_ = &copy->Add(component->Class());
        // Set directly, since SetEnabled would also tell the engine.
        component->copy_->enabled_ = component->enabled_;
    }
    copy->children_.reserve(children_.size());
    for (const SceneObject* child : children_) {
        child->CopyObjects().release()->TakePlace(copy.get(), nullptr, false);
    }
    copy_ = copy.get();
    return copy;
}

// Fields are copied once all objects are there to be referred to.
void SceneObject::CopyFields() const {
    for (Component* component : components_) {
        for (const AuthoredField<Component>& field : component->Class().fields) {
            field.type->copy(field.address(*component), field.address(*component->copy_));
        }
    }
    for (const SceneObject* child : children_) child->CopyFields();
}

// A pointer left behind would redirect references in later copies to this copy, even after its
// end.
void SceneObject::ForgetCopies() const {
    copy_ = nullptr;
    for (const Component* component : components_) component->copy_ = nullptr;
    for (const SceneObject* child : children_) child->ForgetCopies();
}

}  // namespace grindle
