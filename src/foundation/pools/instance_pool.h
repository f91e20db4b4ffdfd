#pragma once

#include <deque>
#include <memory>
#include <utility>

namespace grindle {

// A pool keeps spare objects of one type, for types that are dear to make. Small ones need no pool:
// their memory comes from the block store.
//
// An object is told by OnPoolSleep and OnPoolAwake, where it has them, that it was given back and
// handed out again; containers are emptied.
template <class T>
class InstancePool {
  public:
    static constexpr size_t kMaxInstances = 100;

    static InstancePool& SharedThreadStatic() {
        static thread_local InstancePool shared;
        return shared;
    }

    // The spare that has waited longest, or a new object.
    std::unique_ptr<T> GetOrCreate() {
        if (spares_.empty()) return std::make_unique<T>();
        std::unique_ptr<T> instance = std::move(spares_.front());
        spares_.pop_front();
        if constexpr (requires { instance->OnPoolAwake(); }) instance->OnPoolAwake();
        return instance;
    }

    void Return(std::unique_ptr<T> instance) {
        if (!instance) return;
        if constexpr (requires { instance->OnPoolSleep(); }) {
            instance->OnPoolSleep();
        } else if constexpr (requires { instance->clear(); }) {
            instance->clear();
        }
        if (spares_.size() < kMaxInstances) spares_.push_back(std::move(instance));
    }

  private:
    std::deque<std::unique_ptr<T>> spares_;
};

}  // namespace grindle
