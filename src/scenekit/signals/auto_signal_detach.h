#pragma once

#include <vector>

#include "engine/objects/scene_object.h"
#include "foundation/signals/signal.h"
#include "scenekit/pools/poolable.h"

namespace grindle {

// Remembers what the parts of a scene object listen to, and ends all of it when the object is
// destroyed or goes to sleep in its pool:
//
//     AutoSignalDetach::Get(*this)
//         .Add(entity.Removed, Bind<&View::OnRemoved>(this))
//         .Add(entity.Health.Changed, Bind<&View::OnHealth>(this));
class AutoSignalDetach : public Component, public IPoolableScenoObject {
  public:
    // The detacher of an object, which is made when it has none.
    static AutoSignalDetach& Get(SceneObject& object);
    static AutoSignalDetach& Get(Component& component) { return Get(component.Object()); }

    ~AutoSignalDetach() override { RemoveAll(); }

    template <class SignalType>
    AutoSignalDetach& Add(SignalType& signal, const typename SignalType::Handler& callback) {
        subscriptions_.push_back({&signal, callback});
        signal.Add(callback);
        return *this;
    }
    // Ends all connections, the latest first.
    void RemoveAll();

    void OnPoolSleep() override { RemoveAll(); }
    void OnDestroy() override { RemoveAll(); }

  private:
    struct Subscription {
        Weak<BaseSignal> signal;
        AnyCallback callback;
    };
    std::vector<Subscription> subscriptions_;
};

}  // namespace grindle
