#pragma once

#include <memory>
#include <string>
#include <vector>

#include "net/match/contract/input_sync_writer.h"
#include "net/match/room/local_room.h"
#include "net/match/room/room_stream.h"

namespace grindle {

// A match without a network: the same protocol, with a room in this process.
class VexaSyncOfflineInputClient : public IInputSyncWriter {
  public:
    // The next room stands for another match after this one, for whoever finds matches.
    VexaSyncOfflineInputClient(IMatchApp& app, RoomPtr nextRoom)
        : app_(app), nextRoom_(std::move(nextRoom)) {}
    ~VexaSyncOfflineInputClient() override { Stop(); }

    void SetRoom(SetupPtr setup);
    const RoomPtr& Room() const { return room_; }

    void InitSync(InitCallback callback) override;
    void StartFrameSync(IInputSyncReaderDelegate& reader, int msPerFrame,
                        int roomHiddenInSeconds) override;
    void Send(uint8_t code, std::vector<uint8_t> message, bool reliable) override;
    void Queue(uint8_t code, std::vector<uint8_t> message, bool reliable) override;
    bool Paused() const override { return server_ && server_->Paused(); }
    void SetPaused(bool paused) override {
        if (server_) server_->SetPaused(paused);
    }
    void StopFrames(std::vector<uint8_t> result, int minMsDelayBeforeRestart) override;
    void StopRoomForPotentialNextLevel() override { Stop(); }
    void Stop() override;

    int UserId() const override { return kUserId; }
    bool Connected() const override { return server_ != nullptr; }
    bool OfflineMode() const override { return true; }
    std::string UniqueRoomId() const override { return "offline-" + uniqueId_; }
    RoomPtr GetNextRoom() override;

  private:
    static constexpr int kUserId = 1;

    Routine StopInNextFrame(int minMsDelayBeforeRestart);

    IMatchApp& app_;
    const RoomPtr nextRoom_;
    RoomPtr room_;
    std::string uniqueId_;
    std::shared_ptr<LocalRoom> server_;
    RoomStream stream_{app_, OffStreamMessageReceived};
    TaskletPtr stopping_;
};

}  // namespace grindle
