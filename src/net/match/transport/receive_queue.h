#pragma once

#include <cstdint>
#include <memory>
#include <mutex>
#include <span>
#include <vector>

#include "foundation/bytes/buffer_io.h"
#include "net/match/transport/sync_transport.h"

namespace grindle {

// The received stream on its way from the network thread to the owner's. The network thread never
// waits for a reader, which may take seconds when it catches up with a match.
class ReceiveQueue {
  public:
    // The limit: no owner leaves that much unread, and no message is as long.
    static constexpr size_t MaxUnread = 32 << 20;

    // Adds bytes, on the network thread; false when it is full.
    bool Append(std::span<const uint8_t> bytes);

    // Empties the queue, on the owner's thread.
    void Clear();
    int ReadInto(std::span<uint8_t> target);
    void ReadUsing(const IVexaSyncProtocolClient::Reader& reader);

  private:
    void TakeArrived();
    void Consume(size_t count);

    std::mutex mutex_;  // over the next two
    std::vector<uint8_t> arrived_;
    size_t unreadSize_ = 0;

    // Only the owner's thread uses this.
    std::shared_ptr<BufferIO::Storage> unread_ = std::make_shared<BufferIO::Storage>();
};

}  // namespace grindle
