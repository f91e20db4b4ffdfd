#include "engine/objects/life_cycle.h"

#include "engine/container/container.h"
#include "engine/frame/engine.h"

namespace grindle {

namespace {

template <class Change>
void ForEachObject(SceneObject& tree, Change change) {
    change(tree);
    for (SceneObject* child : tree.Children()) ForEachObject(*child, change);
}

}  // namespace

void LifeCycle::Collect(const SceneObject& tree) {
    walk_.insert(walk_.end(), tree.components_.begin(), tree.components_.end());
    for (const SceneObject* child : tree.children_) Collect(*child);
}

template <class Visit>
void LifeCycle::ForEachComponent(const SceneObject& tree, Visit visit) {
    const size_t first = walk_.size();
    Collect(tree);
    for (size_t i = first, end = walk_.size(); i < end; ++i) {
        if (!walk_[i]->destroyed_) visit(*walk_[i]);
    }
    walk_.resize(first);
}

template <class Hook>
bool LifeCycle::Call(Component& component, Hook hook) {
    try {
        hook(component);
        return true;
    } catch (...) {
        engine_.Report(component.ToString(), std::current_exception());
        return false;
    }
}

void LifeCycle::Enter(std::span<SceneObject* const> trees, Container* container) {
    for (SceneObject* tree : trees) {
        // A tree that a hook adds to one that is itself on its way is injected like that one.
        const SceneObject* parent = tree->parent_;
        const bool joins = parent && parent->entry_ != Entry::Entered;
        const Weak<Container> scope = joins && !container ? parent->container_ : container;
        ForEachObject(*tree, [&](SceneObject& object) {
            object.engine_ = &engine_;
            object.container_ = scope;
            object.entry_ = Entry::Created;
        });
    }
    for (SceneObject* tree : trees) {
        ForEachComponent(*tree, [&](Component& component) { Create(component); });
    }
    for (SceneObject* tree : trees) UpdateActivity(*tree);
    for (SceneObject* tree : trees) FinishEntry(*tree);
}

// A tree comes as far as its parent has: that takes it along from there.
void LifeCycle::FinishEntry(SceneObject& tree) {
    const Entry limit = tree.parent_ ? tree.parent_->entry_ : Entry::Entered;
    if (limit == Entry::Created) return;
    const auto reach = [&](Entry entry) {
        ForEachObject(tree, [=](SceneObject& object) {
            if (object.entry_ < entry) object.entry_ = entry;
        });
    };
    reach(Entry::Injecting);
    ForEachComponent(tree, [&](Component& component) {
        CallInject(component, component.object_->container_.Get());
    });
    reach(Entry::Injected);
    ForEachComponent(tree, [&](Component& component) { TellInjected(component); });
    if (limit != Entry::Entered) return;
    reach(Entry::Entered);
    ForEachComponent(tree, [&](Component& component) { Enable(component); });
}

void LifeCycle::Enter(Component& component) {
    const SceneObject& object = *component.object_;
    if (object.entry_ >= Entry::Created) Create(component);
    Wake(component);
    if (object.entry_ >= Entry::Injecting) CallInject(component, object.container_.Get());
    if (object.entry_ >= Entry::Injected) TellInjected(component);
    Enable(component);
}

void LifeCycle::Moved(SceneObject& object) {
    UpdateActivity(object);
    if (object.entry_ != Entry::Entered) FinishEntry(object);
    ForEachComponent(
        object, [&](Component& component) { Call(component, [](Component& c) { c.OnMoved(); }); });
}

void LifeCycle::Inject(SceneObject& tree, Container& container) {
    ForEachObject(tree, [&](SceneObject& object) {
        if (!object.container_) object.container_ = &container;
    });
    ForEachComponent(tree, [&](Component& component) {
        CallInject(component, component.object_->container_.Get());
    });
    ForEachComponent(tree, [&](Component& component) { TellInjected(component); });
}

void LifeCycle::Inject(Component& component, Container& container) {
    CallInject(component, &container);
    TellInjected(component);
}

void LifeCycle::UpdateActivity(SceneObject& object) {
    const bool wasActive = object.active_;
    SetActive(object, object.parent_ ? object.parent_->active_ : !object.destroyed_);
    if (object.active_ == wasActive) return;
    if (object.active_) {
        ForEachComponent(object, [&](Component& component) { Wake(component); });
        ForEachComponent(object, [&](Component& component) { Enable(component); });
    } else {
        ForEachComponent(object, [&](Component& component) { Disable(component); });
    }
}

void LifeCycle::SetActive(SceneObject& object, bool parentActive) {
    const bool active = parentActive && object.activeSelf_;
    if (active == object.active_) return;
    object.active_ = active;
    for (SceneObject* child : object.children_) SetActive(*child, active);
}

void LifeCycle::UpdateRunning(Component& component) {
    component.enabled_ ? Enable(component) : Disable(component);
}

void LifeCycle::Create(Component& component) {
    Call(component, [](Component& c) { c.OnCreate(); });
}

void LifeCycle::Wake(Component& component) {
    if (component.awake_ || !component.object_->active_) return;
    component.awake_ = true;
    Call(component, [](Component& c) { c.OnWake(); });
}

void LifeCycle::CallInject(Component& component, Container* container) {
    if (component.injected_ || !container) return;
    component.injected_ = true;
    if (Call(component, [=](Component& c) { c.Inject(*container); })) return;
    // A component without its services could only do harm.
    component.knowsInjected_ = true;
    component.SetEnabled(false);
}

void LifeCycle::TellInjected(Component& component) {
    if (!component.injected_ || component.knowsInjected_) return;
    component.knowsInjected_ = true;
    Call(component, [](Component& c) { c.OnInjected(); });
}

void LifeCycle::Enable(Component& component) {
    const SceneObject& object = *component.object_;
    if (component.running_ || !component.enabled_) return;
    if (!object.active_ || object.entry_ != Entry::Entered) return;
    component.running_ = true;
    component.started_ ? JoinUpdates(component) : starts_.Add(component);
    Call(component, [](Component& c) { c.OnEnable(); });
}

void LifeCycle::Disable(Component& component) {
    if (component.running_) {
        component.running_ = false;
        starts_.Remove(component);
        updates_.Remove(component);
        lateUpdates_.Remove(component);
        Call(component, [](Component& c) { c.OnDisable(); });
    }
    if (!component.object_->active_) component.StopRoutines();
}

void LifeCycle::JoinUpdates(Component& component) {
    if (component.class_->updates) updates_.Add(component);
    if (component.class_->updatesLate) lateUpdates_.Add(component);
}

void LifeCycle::Start() {
    starts_.TakeAll([&](Component& component) {
        component.started_ = true;
        JoinUpdates(component);
        Call(component, [](Component& c) { c.OnStart(); });
    });
}

void LifeCycle::Update() {
    updates_.Run(
        [&](Component& component) { Call(component, [](Component& c) { c.OnUpdate(); }); });
}

void LifeCycle::LateUpdate() {
    lateUpdates_.Run(
        [&](Component& component) { Call(component, [](Component& c) { c.OnLateUpdate(); }); });
}

// Objects that are destroyed already may be freed before the next frame looks at them.
void LifeCycle::Destroy(SceneObject& object) {
    if (!object.destroyed_) doomed_.push_back(&object);
}

void LifeCycle::Destroy(Component& component) {
    if (!component.destroyed_) doomedComponents_.push_back(&component);
}

void LifeCycle::DestroyAfter(SceneObject& object, double seconds) {
    late_.push_back({&object, engine_.time.game + seconds});
}

void LifeCycle::DestroyDoomed() {
    std::erase_if(late_, [&](const Late& late) {
        if (engine_.time.game < late.time) return !late.object;
        if (SceneObject* object = late.object.Get()) doomed_.push_back(object);
        return true;
    });
    for (size_t i = 0; i < doomedComponents_.size(); ++i) DestroyNow(*doomedComponents_[i]);
    doomedComponents_.clear();
    for (size_t i = 0; i < doomed_.size(); ++i) DestroyNow(*doomed_[i]);
    doomed_.clear();
}

void LifeCycle::DestroyNow(SceneObject& object) {
    if (object.destroyed_) return;
    object.destroyed_ = true;
    SetActive(object, false);
    ForEachComponent(object, [&](Component& component) { Disable(component); });
    ForEachComponent(object, [&](Component& component) {
        // A farewell may have moved a part elsewhere, where it lives on.
        if (component.object_->IsWithin(object)) Farewell(component);
    });
    object.LeavePlace();
    ForEachObject(object, [&](SceneObject& each) {
        for (Component* component : each.components_) EndLife(*component);
        each.destroyed_ = true;
        each.EndLife();
    });
    destroyed_.push_back(&object);
}

void LifeCycle::DestroyNow(Component& component) {
    if (component.destroyed_) return;
    component.enabled_ = false;
    Disable(component);
    component.StopRoutines();
    Farewell(component);
    std::erase(component.object_->components_, &component);
    EndLife(component);
    destroyedComponents_.push_back(&component);
}

void LifeCycle::Farewell(Component& component) {
    if (!component.awake_) return;
    component.awake_ = false;
    Call(component, [](Component& c) { c.OnDestroy(); });
}

void LifeCycle::EndLife(Component& component) {
    component.destroyed_ = true;
    component.EndLife();
}

void LifeCycle::Free() {
    // Objects below another doomed one were destroyed, and are freed, together with that.
    std::erase_if(doomed_, [](const SceneObject* object) { return object->destroyed_; });
    std::erase_if(doomedComponents_, [](const Component* part) { return part->destroyed_; });
    for (size_t i = 0; i < destroyedComponents_.size(); ++i) delete destroyedComponents_[i];
    destroyedComponents_.clear();
    for (size_t i = 0; i < destroyed_.size(); ++i) delete destroyed_[i];
    destroyed_.clear();
}

}  // namespace grindle
