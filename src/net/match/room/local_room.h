#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "net/match/contract/input_sync_writer.h"
#include "net/match/contract/match_app.h"
#include "net/match/room/input_sync_server.h"

namespace grindle {

// A room in the player's own process, with nobody else in it. Its frames follow the clock of the
// game, so a match slows down and stands still together with it.
class LocalRoom : public std::enable_shared_from_this<LocalRoom>, private IServerRoom {
  public:
    using Receiver = std::function<void(uint8_t code, int sender, std::span<const uint8_t> data)>;

    // Opens a room, which must be closed in the end. Its owner may still change the delays.
    static std::shared_ptr<LocalRoom> Open(IMatchApp& app, int userId, Receiver receiver,
                                           const IInputSyncWriter::MessageDelays& delays);

    void Send(uint8_t code, std::vector<uint8_t> data);
    // Halts the room while the app is in the background. Nothing of that time is made up for.
    void SetPaused(bool paused);
    bool Paused() const { return paused_; }
    // Closes the room: nothing arrives after this. The receiver may call it too.
    void Close();

  private:
    LocalRoom(IMatchApp& app, int userId, Receiver receiver,
              const IInputSyncWriter::MessageDelays& delays);

    void LogInfo(const std::string& message) override;
    void Send(uint8_t code, std::span<const uint8_t> data, std::optional<int> playerId) override;
    void StartRepeatingTimer(std::function<void()> callback, double intervalInSeconds) override;
    void StopRepeatingTimer() override;
    void SetRoomVisible(bool visible) override;
    void EndRoom(int code, const std::string& message) override;

    void Deliver(uint8_t code, int sender, std::span<const uint8_t> data);
    void Receive(uint8_t code, const std::vector<uint8_t>& data);

    static Routine RunTimer(std::shared_ptr<LocalRoom> room, std::function<void()> callback,
                            double intervalInSeconds);
    static Routine After(double seconds, std::shared_ptr<LocalRoom> room,
                         std::function<void(LocalRoom&)> action);

    IMatchApp& app_;
    const int userId_;
    Receiver receiver_;  // none once it is closed
    const IInputSyncWriter::MessageDelays& delays_;
    TaskletPtr timer_;
    bool paused_ = false;
    bool wasPaused_ = false;  // since the last picture
    int timerRuns_ = 0;       // counted, so that an old one knows that its time is over
    InputSyncServer server_;
};

}  // namespace grindle
