#pragma once

#include <utility>

namespace grindle {

struct ProtoItem;

// Copies and destroys records of any type; see Box.
class AnyBox {
  public:
    AnyBox() = default;
    explicit AnyBox(ProtoItem* item) : item_(item) {}
    AnyBox(const AnyBox& other);
    AnyBox(AnyBox&& other) noexcept : item_(std::exchange(other.item_, nullptr)) {}
    AnyBox& operator=(AnyBox other) noexcept {
        std::swap(item_, other.item_);
        return *this;
    }
    ~AnyBox() {
        if (item_) Destroy();
    }

    ProtoItem* Item() { return item_; }
    const ProtoItem* Item() const { return item_; }
    // Hands the record over to the caller.
    ProtoItem* Release() { return std::exchange(item_, nullptr); }
    explicit operator bool() const { return item_ != nullptr; }

  private:
    void Destroy();

    ProtoItem* item_ = nullptr;
};

// A record inside another one, or none. Owns it, and a copy of the box copies it. The record never
// moves, so pointers to it are good as long as the box holds it. Who may only read the box may only
// read the record.
template <class T>
class Box : public AnyBox {
  public:
    Box() = default;
    Box(std::nullptr_t) {}                             // NOLINT: made to convert
    Box(T value) : AnyBox(new T(std::move(value))) {}  // NOLINT: made to convert
    explicit Box(AnyBox any) : AnyBox(std::move(any)) {}

    T* Get() { return static_cast<T*>(Item()); }
    const T* Get() const { return static_cast<const T*>(Item()); }
    T* Release() { return static_cast<T*>(AnyBox::Release()); }
    T* operator->() { return Get(); }
    const T* operator->() const { return Get(); }
    T& operator*() { return *Get(); }
    const T& operator*() const { return *Get(); }

    // The record, made first if there is none.
    T& Make() {
        if (!*this) *this = Box(T());
        return *Get();
    }
};

// The record in the box, to be read; where there is none, one with all defaults.
template <class T>
const T& OrDefault(const Box<T>& box) {
    static const T defaults;
    return box ? *box : defaults;
}

}  // namespace grindle
