#include "foundation/core/ref.h"

namespace grindle {

Lifetimes::~Lifetimes() {
    // The objects go first, as their Refs still need the counts of the others; then the counts.
    ending_ = true;
    for (RefCount* count = first_; count; count = count->next) delete count->object;
    while (first_) delete std::exchange(first_, first_->next);
}

void Lifetimes::Adopt(Counted* object) {
    auto* count = new RefCount{.object = object, .lifetimes = this};
    count->next = first_;
    if (first_) first_->previous = count;
    first_ = count;
    ++count_;
    object->refCount_ = count;
    Abandon(count);
}

void Lifetimes::Abandon(RefCount* count) {
    if (ending_ || count->waiting) return;
    count->waiting = true;
    unreferenced_.push_back(count);
}

void Lifetimes::EndFrame() {
    // Destroying one object may abandon others, which then join the list.
    for (size_t i = 0; i < unreferenced_.size(); ++i) {
        RefCount* count = unreferenced_[i];
        count->waiting = false;
        if (count->references == 0) Destroy(count);
    }
    unreferenced_.clear();
}

void Lifetimes::Destroy(RefCount* count) {
    delete count->object;
    if (count->previous) count->previous->next = count->next;
    if (count->next) count->next->previous = count->previous;
    if (first_ == count) first_ = count->next;
    delete count;
    --count_;
}

}  // namespace grindle
