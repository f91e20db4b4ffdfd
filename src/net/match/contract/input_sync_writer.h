#pragma once

#include <functional>
#include <span>
#include <string>
#include <vector>

#include "foundation/bytes/byte_log.h"
#include "foundation/signals/signal.h"
#include "net/match/contract/input_sync_reader_delegate.h"
#include "net/match/contract/multiplayer_room.h"
#include "net/match/transport/sync_transport.h"

namespace grindle {

// A player's end of one match: it takes what he does to the relay and brings back the frames. The
// match itself never sees whether they come over a network, from a room in its own process or
// from a recording.
//
// First matchmaking prepares the room, then InitSync, StartFrameSync and, once the match is over,
// StopFrames. Misuse throws; trouble with the network is told to the delegate or the app.
class IInputSyncWriter : public Live {
  public:
    // Why there is no way into a match. Only a clear answer says that it is over.
    enum class InitFailure { None, MatchIsOver, NotReached, OtherVersion };
    // Called once when the match is ready: with the setup that all players share and the own id, or
    // without a setup and with the reason.
    using InitCallback =
        std::function<void(const SetupPtr& setup, int userId, InitFailure failure)>;
    virtual void InitSync(InitCallback callback) = 0;
    // Begins the frames. The reader is kept until they have stopped.
    virtual void StartFrameSync(IInputSyncReaderDelegate& reader, int msPerFrame,
                                int roomHiddenInSeconds) = 0;

    // Sends a message to everybody at once; its code is from 1 to 90.
    virtual void Send(uint8_t code, std::vector<uint8_t> message, bool reliable) = 0;
    // Puts a message into the next frame; its code is from 100 to 190.
    virtual void Queue(uint8_t code, std::vector<uint8_t> message, bool reliable) = 0;

    // Whether the match stands still; set while the app is in the background.
    virtual bool Paused() const { return false; }
    virtual void SetPaused(bool /*paused*/) {}

    // Ends the frames; the result is a WorldResultTO.
    virtual void StopFrames(std::vector<uint8_t> result, int minMsDelayBeforeRestart) = 0;
    // Ends the match as its level closes and no next one is waiting.
    virtual void StopRoomForPotentialNextLevel() = 0;
    virtual void Stop() = 0;

    // The own number among the players; another one after a lost connection, if the relay says so.
    virtual int UserId() const { return 0; }
    virtual bool Connected() const = 0;
    virtual bool OfflineMode() const { return false; }
    virtual int PingMs() const { return 0; }  // 0 when it is not known
    virtual NetworkStats GetStats() const { return {}; }
    virtual std::string UniqueRoomId() const = 0;
    // What it takes to come back to this match later.
    virtual const MatchJoinInfoTO* JoinInfo() const { return nullptr; }
    // A room for another match with the same players.
    virtual RoomPtr GetNextRoom() { return nullptr; }
    // The match as far as it was downloaded, for who watches it.
    virtual const ByteLog* StreamingSpectatorInput() const { return nullptr; }
    // Whether the match that is watched still goes on.
    virtual bool IsWatchedLive() const { return false; }

    // Tells of messages that come after the frames have stopped.
    using MessageSignal = Signal<uint8_t, int, std::span<const uint8_t>>;  // code, sender, payload
    MessageSignal OffStreamMessageReceived;

    // For development: how many seconds a room in the own process holds messages back.
    struct MessageDelays {
        double receive = 0;
        double send = 0;
    };
    MessageDelays DebugDelays;
};

}  // namespace grindle
