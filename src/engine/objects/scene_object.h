#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/component_class.h"
#include "engine/objects/transform.h"
#include "foundation/core/live.h"
#include "foundation/pools/block_store.h"

namespace grindle {

class Scene;

// A thing in a scene: a place, a name, children, and components that make it what it is. It belongs
// to its parent, or to its scene when it has none, and ends with them.
//
// An object outside of any scene is a template: none of its hooks runs, and copies are made of it.
class SceneObject final : public Live, public InBlockStore {
  public:
    static constexpr int kDefaultLayer = 0;

    std::string name;
    int layer = kDefaultLayer;
    Transform transform;

    explicit SceneObject(std::string_view objectName) : name(objectName) {}
    ~SceneObject() override;

    // A copy of the whole tree, outside of any scene. Its authored fields refer to the copies of
    // what the original's refer to, where that lies in the tree itself.
    std::unique_ptr<SceneObject> Copy() const;

    // A number of the object's own, for as long as the program runs.
    int32_t Id() const;
    // As logs name it: "Door (SceneObject)".
    std::string ToString() const;
    // The engine that the object lives in; null for a template.
    Engine* GetEngine() const { return engine_; }
    Scene* GetScene() const;

    SceneObject* Parent() const { return parent_; }
    // Children in the order in which they are drawn.
    std::span<SceneObject* const> Children() const { return children_; }
    // A parent of null moves the object to the top of its scene.
    void SetParent(SceneObject* parent, bool keepWorldPose = true);
    void MoveTo(Scene& scene);
    size_t SiblingIndex() const;
    void SetSiblingIndex(size_t index);
    bool IsWithin(const SceneObject& other) const;
    // The first object of that name below this one, parents before their children, or null.
    SceneObject* FindInChildren(std::string_view wanted) const;
    // An object by the names on the way down to it: "Arm/Hand".
    SceneObject* FindPath(std::string_view path) const;

    // The object ends with the frame, and its children with it; until then it goes on as before.
    void Destroy();
    // The object ends after so many seconds of the game, unless it is gone by then.
    void DestroyAfter(double seconds);
    // The end at once: all hooks run, and only the memory stays until the end of the frame.
    void DestroyNow();

    // The object's own switch, and whether it and all its parents are switched on in a scene.
    bool ActiveSelf() const { return activeSelf_; }
    bool Active() const { return active_; }
    void SetActive(bool active);

    template <class T>
    T& Add() {
        return static_cast<T&>(Add(kComponentClass<T>));
    }
    Component& Add(const ComponentClass& componentClass);
    // Components in the order in which they were added.
    std::span<Component* const> Components() const { return components_; }
    // The first component that is a T: a class of them, or an interface that some have.
    template <class T>
    T* Get() const {
        for (Component* component : components_) {
            if (T* found = dynamic_cast<T*>(component)) return found;
        }
        return nullptr;
    }
    // A search goes over the object and all below it, parents before their children. What is
    // switched off is passed over, with everything below, unless it is wanted, too.
    enum class Search { Active, All };
    template <class T>
    void FindAll(std::vector<T*>& found, Search search = Search::Active) const {
        for (Component* component : components_) {
            if (T* wanted = dynamic_cast<T*>(component)) found.push_back(wanted);
        }
        for (const SceneObject* child : children_) {
            if (search == Search::All || child->activeSelf_) child->FindAll(found, search);
        }
    }
    template <class T>
    T* FindFirst(Search search = Search::Active) const {
        if (T* own = Get<T>()) return own;
        for (const SceneObject* child : children_) {
            if (search == Search::Active && !child->activeSelf_) continue;
            if (T* found = child->FindFirst<T>(search)) return found;
        }
        return nullptr;
    }

  private:
    // How far the object is on its way into a scene. Components that are added catch up with it.
    enum class Entry : uint8_t { Outside, Created, Injecting, Injected, Entered };

    friend class LifeCycle;
    friend class Engine;

    friend SceneObject* CopyOf(SceneObject* original);
    std::unique_ptr<SceneObject> CopyObjects() const;
    void CopyFields() const;
    void ForgetCopies() const;

    // The list that the object stands in: its parent's children, or the top objects of its scene.
    List<SceneObject*>* Siblings() const;
    void LeavePlace();
    void TakePlace(SceneObject* parent, Scene* scene, bool keepWorldPose);

    Engine* engine_ = nullptr;
    Scene* scene_ = nullptr;  // of an object without a parent
    SceneObject* parent_ = nullptr;
    List<SceneObject*> children_;
    List<Component*> components_;
    Weak<Container> container_;            // that it was injected from; later components are, too
    mutable SceneObject* copy_ = nullptr;  // while its tree is copied
    mutable int32_t id_ = 0;
    Entry entry_ = Entry::Outside;
    bool activeSelf_ = true;
    bool active_ = false;
    bool destroyed_ = false;
};

}  // namespace grindle
