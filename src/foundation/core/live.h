#pragma once

#include <atomic>
#include <cstdint>
#include <utility>

#include "foundation/pools/block_store.h"

namespace grindle {

// Tells whether an object still exists, and outlives it. Cheap to copy and to ask.
class LifeFlag {
  public:
    LifeFlag() = default;
    LifeFlag(const LifeFlag& other) : state_(other.state_) { Retain(); }
    LifeFlag(LifeFlag&& other) noexcept : state_(std::exchange(other.state_, nullptr)) {}
    LifeFlag& operator=(LifeFlag other) noexcept {
        std::swap(state_, other.state_);
        return *this;
    }
    ~LifeFlag() { Release(); }

    // A flag that watches nothing answers true: there is nothing that could have ended.
    bool Alive() const { return !state_ || state_->alive.load(std::memory_order_acquire); }
    // Whether two flags watch the same object. Unlike addresses, they never come to mean another.
    bool operator==(const LifeFlag& other) const { return state_ == other.state_; }

  private:
    friend class Live;
    struct State : InBlockStore {
        std::atomic<uint32_t> references{1};
        std::atomic<bool> alive{true};
    };
    explicit LifeFlag(State* state) : state_(state) { Retain(); }
    void End() const {
        if (state_) state_->alive.store(false, std::memory_order_release);
    }
    void Retain() const {
        if (state_) state_->references.fetch_add(1, std::memory_order_relaxed);
    }
    void Release() {
        if (state_ && state_->references.fetch_sub(1, std::memory_order_acq_rel) == 1) {
            delete state_;
        }
    }

    State* state_ = nullptr;
};

// Base of every object that callbacks and weak handles may point to. The flag is made when the
// first of them asks for it, so an object that nobody watches costs one pointer.
class Live {
  public:
    LifeFlag Life() const {
        LifeFlag::State* state = state_.load(std::memory_order_acquire);
        if (!state) {
            auto* made = new LifeFlag::State;
            if (state_.compare_exchange_strong(state, made, std::memory_order_acq_rel)) {
                state = made;
            } else {
                delete made;
            }
        }
        return LifeFlag(state);
    }

    virtual ~Live() {
        LifeFlag own;
        own.state_ = state_.load(std::memory_order_acquire);
        own.End();
    }

  protected:
    Live() = default;
    // A copy is an object of its own: nobody watches it yet.
    Live(const Live&) {}
    Live& operator=(const Live&) { return *this; }

    // Called first thing by a destructor whose own work may still dispatch signals back to this
    // object; otherwise the base destructor does it.
    void EndLife() { Life().End(); }

  private:
    mutable std::atomic<LifeFlag::State*> state_{nullptr};
};

// A pointer that reads as null once its object is gone.
template <class T>
class Weak {
  public:
    Weak() = default;
    Weak(T* object) : object_(object) {  // NOLINT: made to convert
        if (object) life_ = object->Life();
    }
    T* Get() const { return object_ && life_.Alive() ? object_ : nullptr; }
    T* operator->() const { return Get(); }
    explicit operator bool() const { return Get() != nullptr; }
    bool operator==(const Weak& other) const { return Get() == other.Get(); }

  private:
    T* object_ = nullptr;
    LifeFlag life_;
};

}  // namespace grindle
