#pragma once

#include <bit>
#include <cstdint>
#include <functional>
#include <string>
#include <utility>

#include "foundation/core/errors.h"
#include "foundation/core/live.h"

namespace grindle {

template <class T>
class Reference;

// Counts who uses an object that is handed out again and again. Reset starts a round with a first
// reference; when the last one of the round is released, the object may go back to where it waits
// for the next. References of earlier rounds then tell that the object is no longer theirs.
template <class T>
class ReferenceCounter : public Live {
  public:
    ReferenceCounter(T& object, std::function<void()> released)
        : object_(object), released_(std::move(released)) {}

    Reference<T> Reset() {
        if (held_ != 0) {
            throw Error("Reseting counter while Count is not zero: " +
                        std::to_string(std::popcount(held_)));
        }
        ++round_;
        return Take();
    }
    Reference<T> Retain() {
        if (held_ == 0) throw Error("Tried to retain after release.");
        if (held_ == ~uint64_t{0}) {
            throw Error("Doesn't support retaining more than 64 times. sorry.");
        }
        return Take();
    }

  private:
    friend class Reference<T>;

    Reference<T> Take() {
        const int index = std::countr_one(held_);
        held_ |= uint64_t{1} << index;
        return Reference<T>(*this, round_, index);
    }
    bool IsHeld(uint32_t round, int index) const {
        return round == round_ && (held_ >> index & 1) != 0;
    }
    void Release(uint32_t round, int index) {
        if (!IsHeld(round, index)) return;
        held_ &= ~(uint64_t{1} << index);
        if (held_ == 0) released_();
    }

    T& object_;
    std::function<void()> released_;
    uint32_t round_ = 0;  // a live reference's round is never 0
    uint64_t held_ = 0;   // a bit for each reference
};

// One holder's right to a counted object, released once through one of its copies.
template <class T>
class Reference {
  public:
    Reference() = default;

    T& Object() const {
        if (T* object = TryGetObject()) return *object;
        throw Error("Reference was already released.");
    }
    // The counted object, or null when it is no longer the holder's.
    T* TryGetObject() const {
        const ReferenceCounter<T>* counter = counter_.Get();
        return counter && counter->IsHeld(round_, index_) ? &counter->object_ : nullptr;
    }
    void Release() {
        const uint32_t round = std::exchange(round_, 0);
        if (ReferenceCounter<T>* counter = counter_.Get()) counter->Release(round, index_);
    }

  private:
    friend class ReferenceCounter<T>;
    Reference(ReferenceCounter<T>& counter, uint32_t round, int index)
        : counter_(&counter), round_(round), index_(index) {}

    Weak<ReferenceCounter<T>> counter_;
    uint32_t round_ = 0;
    int index_ = 0;
};

}  // namespace grindle
