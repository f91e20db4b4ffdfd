#include "scenekit/signals/auto_signal_detach.h"

#include "scenekit/pools/prototype_pool.h"

namespace grindle {

AutoSignalDetach& AutoSignalDetach::Get(SceneObject& object) {
    if (auto* present = object.Get<AutoSignalDetach>()) return *present;
    // The pool has to tell this object from now on when it sleeps.
    const auto* pooled = object.Get<PooledScenoObject>();
    if (pooled && pooled->Pool) pooled->Pool->HasPoolInterface = true;
    return object.Add<AutoSignalDetach>();
}

void AutoSignalDetach::RemoveAll() {
    for (; !subscriptions_.empty(); subscriptions_.pop_back()) {
        const Subscription& last = subscriptions_.back();
        if (BaseSignal* signal = last.signal.Get()) signal->RemoveDelegate(last.callback);
    }
}

}  // namespace grindle
