#pragma once

#include <memory>
#include <utility>

#include "net/match/contract/multiplayer_room.h"

namespace grindle {

// A request for a room inside the routine that works on it. It completes when the routine ends, no
// matter how, so whoever waits for it never hangs.
class RoomRequest {
  public:
    using Result = std::shared_ptr<MultiplayerRoomResult>;

    explicit RoomRequest(Result result) : result_(std::move(result)) {}
    RoomRequest(RoomRequest&&) = default;
    ~RoomRequest() {
        if (result_) result_->completed = true;
    }

    MultiplayerRoomResult& operator*() const { return *result_; }
    MultiplayerRoomResult* operator->() const { return result_.get(); }

  private:
    Result result_;
};

}  // namespace grindle
