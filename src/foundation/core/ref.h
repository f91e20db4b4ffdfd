#pragma once

#include <cstddef>
#include <utility>

#include "foundation/core/live.h"
#include "foundation/pools/block_store.h"

namespace grindle {

// Who owns what in a match.
//
// Effects, projectiles and scripts refer to entities long after these left the world, and a signal
// may still call an object that was removed a moment ago. So the world's Lifetimes own every
// entity, effect group, cast record and task, and none of them is destroyed inside a frame:
//
// - Parameters, locals and signal arguments are plain pointers and always good until the frame
// ends.
// - A field that lives longer than a frame and points to such an object is a Ref.
// - At the end of each frame, what no Ref holds is destroyed. Their destructors only free memory;
//   what has to be undone in the world is undone when the object leaves it.
// - The end of the world destroys everything that is left, whatever still refers to it. A circle of
//   Refs therefore costs late reuse, never a leak; and whoever outside keeps Refs (a view, a HUD)
//   lets go of them before the world.

class Counted;
class Lifetimes;

// The count of one object. It stays until the last Ref is gone, also when the object goes first.
struct RefCount : InBlockStore {
    Counted* object;
    Lifetimes* lifetimes;
    RefCount* previous = nullptr;
    RefCount* next = nullptr;
    int references = 0;
    bool waiting = false;  // listed to be destroyed, should nobody refer to it by then
};

class Lifetimes {
  public:
    Lifetimes() = default;
    Lifetimes(const Lifetimes&) = delete;
    Lifetimes& operator=(const Lifetimes&) = delete;
    ~Lifetimes();

    // A new object that nobody refers to yet: it is gone at the end of the frame unless someone
    // takes a Ref.
    template <class T, class... Args>
    T& Make(Args&&... args) {
        T* object = new T(std::forward<Args>(args)...);
        Adopt(object);
        return *object;
    }

    // Destroys the objects that nobody refers to. Called between frames only.
    void EndFrame();

    size_t Count() const { return count_; }

  private:
    friend class RefBase;
    void Adopt(Counted* object);
    void Abandon(RefCount* count);
    void Destroy(RefCount* count);

    RefCount* first_ = nullptr;
    size_t count_ = 0;
    List<RefCount*> unreferenced_;
    bool ending_ = false;
};

// Base of the objects that Lifetimes own.
class Counted : public Live, public InBlockStore {
  protected:
    Counted() = default;

  private:
    friend class Lifetimes;
    friend class RefBase;
    RefCount* refCount_ = nullptr;
};

class RefBase {
  protected:
    RefBase() = default;
    explicit RefBase(const Counted* object) : count_(object ? object->refCount_ : nullptr) {
        if (count_) ++count_->references;
    }
    RefBase(const RefBase& other) : count_(other.count_) {
        if (count_) ++count_->references;
    }
    RefBase(RefBase&& other) noexcept : count_(std::exchange(other.count_, nullptr)) {}
    ~RefBase() { Release(); }
    void Release() {
        if (count_ && --count_->references == 0) count_->lifetimes->Abandon(count_);
    }

    RefCount* count_ = nullptr;
};

// A counted pointer to an object of the match; see above. Not for use by two threads.
template <class T>
class Ref : private RefBase {
  public:
    Ref() = default;
    Ref(std::nullptr_t) {}                                  // NOLINT: made to convert
    Ref(T* object) : RefBase(object), object_(object) {}    // NOLINT: made to convert
    Ref(T& object) : RefBase(&object), object_(&object) {}  // NOLINT: made to convert
    Ref(const Ref&) = default;
    Ref(Ref&& other) noexcept
        : RefBase(std::move(other)), object_(std::exchange(other.object_, nullptr)) {}
    Ref& operator=(Ref other) noexcept {
        std::swap(count_, other.count_);
        std::swap(object_, other.object_);
        return *this;
    }

    T* Get() const { return object_; }
    operator T*() const { return object_; }  // NOLINT: made to convert
    T* operator->() const { return object_; }
    T& operator*() const { return *object_; }
    explicit operator bool() const { return object_ != nullptr; }

  private:
    T* object_ = nullptr;
};

}  // namespace grindle
