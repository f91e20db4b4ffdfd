#pragma once

#include <array>
#include <cstddef>
#include <string>

#include "foundation/core/live.h"
#include "foundation/pools/block_store.h"
#include "foundation/routines/tasklets.h"

namespace grindle {

class Container;
class Engine;
class SceneObject;
struct ComponentClass;

// A part of a scene object that gives it a look or a behaviour. A component overrides the hooks
// that it needs; those that it leaves alone cost nothing. This is their order:
//
//   OnCreate      Its object was made, whether or not it is active. The whole tree exists, with
//                 its authored fields.
//   OnWake        The object is active for the first time. On one that is made active that is now,
//                 on one that is made inactive it is later, right before OnEnable.
//   Inject        Takes the services that it needs out of a container.
//   OnInjected    Everything in the tree has been injected.
//   OnEnable      The object is active and the component enabled, each time anew.
//   OnStart       Once, in the first frame in which it is enabled, before the updates.
//   OnUpdate      Every frame.
//   OnLateUpdate  Every frame, after all updates, routines and animations.
//   OnMoved       Its object, or one above it, has another parent or place among its siblings.
//   OnDisable     The other end of OnEnable. When the object was deactivated, the routines of its
//                 components end too.
//   OnDestroy     The other end of OnWake: one that never woke is not told.
//
// Parents come before their children. What a hook throws is reported and stops nothing else.
class Component : public Live, public InBlockStore {
  public:
    using FieldOwner = Component;  // see fields.h

    virtual void OnCreate() {}
    virtual void OnWake() {}
    virtual void Inject(Container&) {}
    virtual void OnInjected() {}
    virtual void OnEnable() {}
    virtual void OnStart() {}
    virtual void OnUpdate() {}
    virtual void OnLateUpdate() {}
    virtual void OnMoved() {}
    virtual void OnDisable() {}
    virtual void OnDestroy() {}

    SceneObject& Object() const { return *object_; }
    Engine& GetEngine() const;
    const ComponentClass& Class() const { return *class_; }
    // As logs name it, "Door (HealthBar)": its object's name and its own class.
    std::string ToString() const;

    bool Enabled() const { return enabled_; }
    void SetEnabled(bool enabled);
    // Whether the component is enabled, on an active object.
    bool Running() const { return running_; }

    // The routine ends with the component, or when its object is deactivated. On an inactive object
    // it does not even begin.
    TaskletPtr StartRoutine(Routine routine);
    void StopRoutines();

    // Takes the component off its object at the end of the frame.
    void Remove();

  private:
    friend class LifeCycle;
    friend class HookList;
    friend class SceneObject;
    friend Component* CopyOf(Component* original);

    static constexpr size_t kNotListed = ~size_t{0};

    SceneObject* object_ = nullptr;
    const ComponentClass* class_ = nullptr;
    mutable Component* copy_ = nullptr;                                 // while its tree is copied
    std::array<size_t, 3> places_{kNotListed, kNotListed, kNotListed};  // in the hook lists
    bool enabled_ = true;
    bool awake_ = false;
    bool injected_ = false;
    bool knowsInjected_ = false;
    bool running_ = false;
    bool started_ = false;
    bool destroyed_ = false;
    bool hadRoutines_ = false;
};

}  // namespace grindle
