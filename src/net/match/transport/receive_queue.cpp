#include "net/match/transport/receive_queue.h"

#include <algorithm>

#include "foundation/core/errors.h"

namespace grindle {

bool ReceiveQueue::Append(std::span<const uint8_t> bytes) {
    const std::lock_guard lock(mutex_);
    if (unreadSize_ + bytes.size() > MaxUnread) return false;
    unreadSize_ += bytes.size();
    arrived_.insert(arrived_.end(), bytes.begin(), bytes.end());
    return true;
}

void ReceiveQueue::TakeArrived() {
    const std::lock_guard lock(mutex_);
    unread_->insert(unread_->end(), arrived_.begin(), arrived_.end());
    arrived_.clear();
}

void ReceiveQueue::Consume(size_t count) {
    unread_->erase(unread_->begin(), unread_->begin() + static_cast<ptrdiff_t>(count));
    const std::lock_guard lock(mutex_);
    unreadSize_ -= count;
}

void ReceiveQueue::Clear() {
    TakeArrived();
    Consume(unread_->size());
}

int ReceiveQueue::ReadInto(std::span<uint8_t> target) {
    TakeArrived();
    const size_t waiting = unread_->size();
    const size_t count = std::min(waiting, target.size());
    std::copy_n(unread_->begin(), count, target.begin());
    Consume(count);
    return static_cast<int>(waiting);
}

void ReceiveQueue::ReadUsing(const IVexaSyncProtocolClient::Reader& reader) {
    TakeArrived();
    if (unread_->empty()) return;
    BufferIO view(unread_);
    const int available = view.Available();
    const int count = reader(view);
    if (count > available) {
        throw Error("Read past readable length by " + std::to_string(count - available) +
                    " bytes.");
    }
    Consume(static_cast<size_t>(count));
}

}  // namespace grindle
