#pragma once

#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "net/match/clients/vexa_sync_input_client.h"
#include "net/match/clients/vexa_sync_offline_input_client.h"
#include "net/match/clients/vexa_sync_spectate_input_client.h"
#include "net/match/contract/multiplayer_matchmaking.h"
#include "net/match/matchmaking/found_match.h"
#include "net/match/matchmaking/match_player.h"
#include "net/match/matchmaking/region_detector.h"
#include "net/match/matchmaking/room_request.h"
#include "net/match/services/services.h"

namespace grindle {

// Finds matches through services that speak JSON over HTTP, and owns the three writers that such
// matches use: on a relay, offline, and as a spectator.
class VexaSyncMultiplayerMatchMaking : public IMultiplayerMatchmaking {
  public:
    // Asks at once for the region.
    VexaSyncMultiplayerMatchMaking(IMatchApp& app, const IMatchPlayer& player);
    ~VexaSyncMultiplayerMatchMaking() override;

    std::shared_ptr<const MultiplayerRoomsResult> GetRooms() override;
    std::shared_ptr<const MultiplayerRoomResult> CreateRoom(const CreateRoomInfo& info) override;
    std::shared_ptr<const MultiplayerRoomResult> JoinRoom(const JoinRoomInfo& info) override;
    void RefuseRoom(const std::string& roomId) override { refusedRooms_.insert(roomId); }
    bool ForceRejoinRoom(const MatchJoinInfoTO& joinInfo) override;
    void Disconnect() override;
    void Stop() override { Disconnect(); }

    IInputSyncWriter* FrameSync() override { return active_; }
    RoomPtr CurrentRoom() override;
    std::string RegionString() const override { return region_.Region(); }

    // A token for another match after the current one. Who joins it stays with his opponents.
    const RoomPtr& NextRoomToken() const { return nextRoom_; }

  private:
    void Activate(IInputSyncWriter& writer);
    void StopActive();
    std::shared_ptr<const MultiplayerRoomResult> Start(Routine routine,
                                                       const RoomRequest::Result& result);

    Routine UpdateRooms();
    Routine CreateOffline(RoomRequest request, SetupPtr setup);
    Routine Spectate(RoomRequest request, RoomPtr room);
    Routine JoinGivenRoom(RoomRequest request, JoinRoomInfo info);
    Routine QuickMatch(RoomRequest::Result result, SetupPtr setup, bool withSameOpponents);
    QuickMatchRequest Describe(const WorldSetupTO& setup, bool withSameOpponents) const;
    bool IsWanted(const FoundMatch& match, const WorldSetupTO& search) const;
    void Enter(const FoundMatch& match);

    IMatchApp& app_;
    const IMatchPlayer& player_;
    const RoomPtr nextRoom_ = std::make_shared<MultiplayerRoom>();

    VexaSyncInputClient online_{app_, nextRoom_};
    VexaSyncOfflineInputClient offline_{app_, nextRoom_};
    VexaSyncSpectateInputClient spectator_{app_};
    IInputSyncWriter* active_ = nullptr;

    std::set<std::string> refusedRooms_;
    RegionDetector region_{app_};
    std::vector<RoomPtr> rooms_;
    RoomsAnswer roomsAnswer_ = RoomsAnswer::Awaited;
    std::optional<SteadyTime> roomsAskedFor_;
    TaskletPtr regionTask_;
    TaskletPtr roomsTask_;
    TaskletPtr request_;  // for a room: a new one replaces it
};

}  // namespace grindle
