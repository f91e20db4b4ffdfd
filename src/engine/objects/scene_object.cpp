#include "engine/objects/scene_object.h"

#include <algorithm>
#include <atomic>

#include "engine/frame/engine.h"
#include "foundation/core/errors.h"

namespace grindle {

// Components end from the last to the first, as later ones may need earlier ones.
SceneObject::~SceneObject() {
    for (SceneObject* child : children_) delete child;
    while (!components_.empty()) {
        delete components_.back();
        components_.pop_back();
    }
}

int32_t SceneObject::Id() const {
    static std::atomic<int32_t> last{0};
    if (!id_) id_ = ++last;
    return id_;
}

std::string SceneObject::ToString() const {
    return name + " (SceneObject)";
}

Scene* SceneObject::GetScene() const {
    return parent_ ? parent_->GetScene() : scene_;
}

List<SceneObject*>* SceneObject::Siblings() const {
    if (parent_) return &parent_->children_;
    return scene_ ? &scene_->objects_ : nullptr;
}

void SceneObject::LeavePlace() {
    if (List<SceneObject*>* siblings = Siblings()) std::erase(*siblings, this);
    parent_ = nullptr;
    scene_ = nullptr;
}

void SceneObject::TakePlace(SceneObject* parent, Scene* scene, bool keepWorldPose) {
    parent_ = parent;
    scene_ = parent ? nullptr : scene;
    if (List<SceneObject*>* siblings = Siblings()) siblings->push_back(this);
    transform.SetParent(parent ? &parent->transform : nullptr, keepWorldPose);
}

void SceneObject::SetParent(SceneObject* parent, bool keepWorldPose) {
    if (parent == parent_) return;
    if (parent && (parent->IsWithin(*this) || parent->engine_ != engine_)) {
        throw InvalidOperationError(ToString() + " cannot move into " + parent->ToString() + ".");
    }
    Scene* const scene = GetScene();
    LeavePlace();
    TakePlace(parent, scene, keepWorldPose);
    if (engine_) engine_->life.Moved(*this);
}

void SceneObject::MoveTo(Scene& scene) {
    SetParent(nullptr);
    LeavePlace();
    TakePlace(nullptr, &scene, true);
}

size_t SceneObject::SiblingIndex() const {
    const List<SceneObject*>* siblings = Siblings();
    if (!siblings) return 0;
    return static_cast<size_t>(std::find(siblings->begin(), siblings->end(), this) -
                               siblings->begin());
}

void SceneObject::SetSiblingIndex(size_t index) {
    List<SceneObject*>* siblings = Siblings();
    if (!siblings) return;
    std::erase(*siblings, this);
    index = std::min(index, siblings->size());
    siblings->insert(siblings->begin() + static_cast<ptrdiff_t>(index), this);
    if (engine_) engine_->life.Moved(*this);
}

bool SceneObject::IsWithin(const SceneObject& other) const {
    return this == &other || (parent_ && parent_->IsWithin(other));
}

SceneObject* SceneObject::FindInChildren(std::string_view wanted) const {
    for (SceneObject* child : children_) {
        if (child->name == wanted) return child;
        if (SceneObject* found = child->FindInChildren(wanted)) return found;
    }
    return nullptr;
}

SceneObject* SceneObject::FindPath(std::string_view path) const {
    const size_t slash = path.find('/');
    for (SceneObject* child : children_) {
        if (child->name != path.substr(0, slash)) continue;
        if (slash == path.npos) return child;
        if (SceneObject* found = child->FindPath(path.substr(slash + 1))) return found;
    }
    return nullptr;
}

void SceneObject::SetActive(bool active) {
    if (active == activeSelf_) return;
    activeSelf_ = active;
    if (engine_) engine_->life.UpdateActivity(*this);
}

void SceneObject::Destroy() {
    engine_->life.Destroy(*this);
}

void SceneObject::DestroyAfter(double seconds) {
    engine_->life.DestroyAfter(*this, seconds);
}

void SceneObject::DestroyNow() {
    engine_->life.DestroyNow(*this);
}

Component& SceneObject::Add(const ComponentClass& componentClass) {
    Component& component = *componentClass.make();
    component.object_ = this;
    component.class_ = &componentClass;
    components_.push_back(&component);
    if (engine_) engine_->life.Enter(component);
    return component;
}

}  // namespace grindle
