#pragma once

#include <atomic>
#include <memory>
#include <thread>
#include <utility>

namespace grindle {

// A shared_ptr that threads read and replace at the same time. The standard one for this does not
// order its reads before later writes in the library of GCC 12.
template <class T>
class SharedSlot {
  public:
    explicit SharedSlot(std::shared_ptr<T> value) : value_(std::move(value)) {}

    std::shared_ptr<T> Load() const {
        const Lock lock(busy_);
        return value_;
    }
    void Store(std::shared_ptr<T> value) {
        const Lock lock(busy_);
        value_.swap(value);  // the old one ends after the lock
    }
    // Stores a value, or returns false when the slot no longer holds the one that was seen.
    bool Replace(const std::shared_ptr<T>& seen, std::shared_ptr<T> value) {
        const Lock lock(busy_);
        if (value_ != seen) return false;
        value_.swap(value);
        return true;
    }

  private:
    // The slot's own lock, held for a few instructions only.
    struct Lock {
        explicit Lock(std::atomic_flag& flag) : busy(flag) {
            while (busy.test_and_set(std::memory_order_acquire)) std::this_thread::yield();
        }
        ~Lock() { busy.clear(std::memory_order_release); }
        std::atomic_flag& busy;
    };

    std::shared_ptr<T> value_;
    mutable std::atomic_flag busy_;
};

}  // namespace grindle
