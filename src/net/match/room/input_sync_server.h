#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "foundation/bytes/buffer_io.h"
#include "foundation/platform/clock.h"
#include "net/match/protocol/room_messages.h"
#include "net/match/room/server_room.h"

namespace grindle {

// The relay of one room: collects what the players do into numbered frames, sends each frame to
// everybody, and keeps all of them for those who come late or come back. It runs inside the
// player's own process when a match is played offline, and knows nothing of a network: its room
// carries the messages and has the timer.
class InputSyncServer {
  public:
    static constexpr int kMinMsPerFrame = 33;
    static constexpr int kMaxMsPerFrame = 1000;
    static constexpr int kMaxHistory = 13500;  // 15 minutes
    static constexpr int kFramesPerHistoryMessage = 200;

    // A room whose only player cannot drop out need not record anything.
    explicit InputSyncServer(IServerRoom& room, bool recordHistory = true,
                             const Clock& clock = SystemClock());

    void OnJoin(int playerId);
    void OnLeave(int playerId);
    // Takes a message; true when the room shall pass it on to everybody, with its sender.
    bool OnReceive(int senderId, uint8_t code, std::span<const uint8_t> data);
    // Nobody is left: time stands still until somebody asks for the frames again.
    void OnRoomEndOrEmpty();

    bool TimelineActive() const { return currentFrame_ > 0; }
    int CurrentFrame() const { return currentFrame_; }  // the one being collected

  private:
    void OnTimer();
    void StartTimer();
    void StopTimer();

    void StartTimeline(const FrameSyncRequest& request);
    void ResumeTimeline();
    void StopTimeline();
    void ConsiderEndTimeline();

    bool Full() const { return recordHistory_ && currentFrame_ > kMaxHistory; }
    void StartNextFrame();
    std::vector<uint8_t> FinishFrame();
    void QueueEntry(uint8_t code, int playerId, std::span<const uint8_t> data = {});

    void OnSyncRequest(int senderId, const FrameSyncRequest& request);
    void SendHistory(int playerId, size_t index);
    void OnStopVote(int senderId, const StopVote& vote);
    int MsSinceTimelineStart() const;

    IServerRoom& room_;
    const bool recordHistory_;
    const Clock& clock_;

    std::vector<int> players_;  // in the order in which they joined
    std::vector<int> stopVotes_;

    uint32_t timelineId_ = 0;                    // of the current or the last timeline
    int currentFrame_ = 0;                       // 0 without a timeline
    BufferIO queued_;                            // the frame being collected
    std::vector<std::vector<uint8_t>> history_;  // frame n at n - 1; stays when a timeline ends

    bool timerRuns_ = false;
    int msPerFrame_ = kMinMsPerFrame;
    int64_t hideRoomInMsLeft_ = 0;
    int minWaitForRestartMs_ = 0;
    std::optional<SteadyTime> emptySince_;
    std::optional<SteadyTime> timelineEnded_;
    std::optional<SteadyTime> nextAllowedStart_;
};

}  // namespace grindle
