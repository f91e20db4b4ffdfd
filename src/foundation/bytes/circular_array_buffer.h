#pragma once

#include <algorithm>
#include <vector>

namespace grindle {

// The latest items of an endless series, by their place in it. Slots are reused in place: moving on
// does not clear them.
template <class T>
class CircularArrayBuffer {
  public:
    explicit CircularArrayBuffer(int length) : slots_(static_cast<size_t>(length)) {}

    int HighestIndex() const { return last_; }  // -1: empty
    int LowestIndex() const { return last_ < 0 ? -1 : std::max(0, last_ - Length() + 1); }
    void ResetIndexes() { last_ = -1; }

    T& MoveNext() { return *TryGetAtIndex(++last_); }
    void MoveTo(int index) { last_ = index; }
    void Add(T item) { MoveNext() = std::move(item); }

    // An index that is not held, or no longer, gives null.
    T* TryGetAtIndex(int index) {
        const bool held = index >= 0 && index <= last_ && last_ - index < Length();
        return held ? &slots_[static_cast<size_t>(index % Length())] : nullptr;
    }

  private:
    int Length() const { return static_cast<int>(slots_.size()); }

    std::vector<T> slots_;
    int last_ = -1;
};

}  // namespace grindle
