#pragma once

#include <memory>
#include <string>

#include "net/match/contract/input_sync_writer.h"
#include "net/match/contract/multiplayer_room.h"

namespace grindle {

struct CreateRoomInfo {
    SetupPtr setup;
    bool offlineMode = false;  // in the own process
};

struct JoinRoomInfo {
    SetupPtr setup;
    RoomPtr roomToJoin;  // none: any that fits
    bool spectate = false;
};

// Finds, makes and joins rooms, and owns the writer of the current match. One for each login.
class IMultiplayerMatchmaking : public Live {
  public:
    virtual std::shared_ptr<const MultiplayerRoomsResult> GetRooms() = 0;
    // Makes a room. An offline one is there when the call returns; the result may come later.
    virtual std::shared_ptr<const MultiplayerRoomResult> CreateRoom(const CreateRoomInfo& info) = 0;
    virtual std::shared_ptr<const MultiplayerRoomResult> JoinRoom(const JoinRoomInfo& info) = 0;
    // Lets searches lead past that room from now on. "Join" beside a friend still leads there.
    virtual void RefuseRoom(const std::string& /*roomId*/) {}
    // Leads back into an interrupted match. False when this service cannot.
    virtual bool ForceRejoinRoom(const MatchJoinInfoTO& joinInfo) = 0;

    // Stops the current match.
    virtual void Disconnect() = 0;
    virtual void Stop() = 0;

    virtual IInputSyncWriter* FrameSync() = 0;     // may be null
    virtual RoomPtr CurrentRoom() = 0;             // may be null
    virtual std::string RegionString() const = 0;  // "eu-west-1"; empty until it is known
};

}  // namespace grindle
