#pragma once

#include <span>
#include <vector>

#include "engine/objects/hook_list.h"
#include "engine/objects/scene_object.h"

namespace grindle {

// Runs the hooks of components in their order, and destroys objects. The order is written at
// Component.
//
// Hooks may do anything to the objects around them. So nothing that was destroyed is freed before
// the frame ends, and every pass over a tree looks at it anew.
class LifeCycle {
  public:
    explicit LifeCycle(Engine& engine) : engine_(engine) {}
    LifeCycle(const LifeCycle&) = delete;
    LifeCycle& operator=(const LifeCycle&) = delete;
    ~LifeCycle() { Free(); }

    // New trees that were just put into their places, together. Given a container, everything in
    // them is injected.
    void Enter(std::span<SceneObject* const> trees, Container* container);
    // A new component of an object that is already there.
    void Enter(Component& component);
    // An object has changed its parent, or its place among its siblings.
    void Moved(SceneObject& object);
    // A switch, the object's own or a parent's, was turned.
    void UpdateActivity(SceneObject& object);
    void UpdateRunning(Component& component);
    // Injects what has not been injected yet.
    void Inject(SceneObject& tree, Container& container);
    void Inject(Component& component, Container& container);

    void Destroy(SceneObject& object);
    void Destroy(Component& component);
    void DestroyAfter(SceneObject& object, double seconds);
    void DestroyNow(SceneObject& object);

    // The steps of a frame.
    void Start();
    void Update();
    void LateUpdate();
    void DestroyDoomed();
    void Free();

  private:
    using Entry = SceneObject::Entry;

    struct Late {
        Weak<SceneObject> object;
        double time;
    };

    template <class Visit>
    void ForEachComponent(const SceneObject& tree, Visit visit);
    void Collect(const SceneObject& tree);
    template <class Hook>
    bool Call(Component& component, Hook hook);

    void FinishEntry(SceneObject& tree);
    void SetActive(SceneObject& object, bool parentActive);
    void Create(Component& component);
    void Wake(Component& component);
    void CallInject(Component& component, Container* container);
    void TellInjected(Component& component);
    void Enable(Component& component);
    void Disable(Component& component);
    void JoinUpdates(Component& component);
    void DestroyNow(Component& component);
    void Farewell(Component& component);
    void EndLife(Component& component);

    Engine& engine_;
    HookList starts_{0};
    HookList updates_{1};
    HookList lateUpdates_{2};
    std::vector<Component*> walk_;  // what the running passes over trees still have to visit
    std::vector<SceneObject*> doomed_;
    std::vector<Component*> doomedComponents_;
    std::vector<Late> late_;
    std::vector<SceneObject*> destroyed_;
    std::vector<Component*> destroyedComponents_;
};

}  // namespace grindle
