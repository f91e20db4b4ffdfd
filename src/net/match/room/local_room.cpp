#include "net/match/room/local_room.h"

#include <algorithm>
#include <utility>

#include "foundation/core/errors.h"
#include "foundation/logging/logger.h"
#include "foundation/time/intervals.h"
#include "net/match/protocol/input_sync_consts.h"
#include "net/match/protocol/multiplayer_log.h"

namespace grindle {
std::shared_ptr<LocalRoom> LocalRoom::Open(IMatchApp& app, int userId, Receiver receiver,
                                           const IInputSyncWriter::MessageDelays& delays) {
    return std::shared_ptr<LocalRoom>(new LocalRoom(app, userId, std::move(receiver), delays));
}

LocalRoom::LocalRoom(IMatchApp& app, int userId, Receiver receiver,
                     const IInputSyncWriter::MessageDelays& delays)
    : app_(app),
      userId_(userId),
      receiver_(std::move(receiver)),
      delays_(delays),
      server_(*this, false, app.GetClock()) {
    server_.OnJoin(userId);
}

void LocalRoom::Close() {
    if (!receiver_) return;
    Logger::LogCh(kMultiplayerLog, "Stopping Local server @ frame", server_.CurrentFrame());
    server_.OnRoomEndOrEmpty();
    receiver_ = nullptr;
}

// --- Messages

void LocalRoom::Send(uint8_t code, std::vector<uint8_t> data) {
    if (delays_.send <= 0) return Receive(code, data);
    const auto send = [code, data = std::move(data)](LocalRoom& room) { room.Receive(code, data); };
    app_.TaskletRunner().StartTasklet(After(delays_.send, shared_from_this(), send));
}

void LocalRoom::Receive(uint8_t code, const std::vector<uint8_t>& data) {
    const std::shared_ptr<LocalRoom> kept = shared_from_this();  // the answer may close the room
    if (receiver_ && server_.OnReceive(userId_, code, data)) Deliver(code, userId_, data);
}

void LocalRoom::Send(uint8_t code, std::span<const uint8_t> data, std::optional<int>) {
    if (delays_.receive <= 0 || code != InputSyncConsts::SYNC_FRAME_CODE) {
        return Deliver(code, 0, data);
    }
    const auto deliver = [code, copy = std::vector(data.begin(), data.end())](LocalRoom& room) {
        room.Deliver(code, 0, copy);
    };
    app_.TaskletRunner().StartTasklet(After(delays_.receive, shared_from_this(), deliver));
}

void LocalRoom::Deliver(uint8_t code, int sender, std::span<const uint8_t> data) {
    const Receiver receiver = receiver_;
    if (receiver) receiver(code, sender, data);
}

Routine LocalRoom::After(double seconds, std::shared_ptr<LocalRoom> room,
                         std::function<void(LocalRoom&)> action) {
    co_await Seconds{seconds};
    action(*room);
}

// --- Time

void LocalRoom::StartRepeatingTimer(std::function<void()> callback, double intervalInSeconds) {
    ++timerRuns_;
    timer_ = app_.TaskletRunner().StartTasklet(
        RunTimer(shared_from_this(), std::move(callback), intervalInSeconds));
}

void LocalRoom::StopRepeatingTimer() {
    ++timerRuns_;
    app_.TaskletRunner().StopTasklet(std::exchange(timer_, nullptr));
}

void LocalRoom::SetPaused(bool paused) {
    paused_ = paused;
    wasPaused_ |= paused;
}

// Frames that are missing after a long one of the engine come at once, up to a limit. A match goes
// slower with the game's clock, but never faster than others are used to.
Routine LocalRoom::RunTimer(std::shared_ptr<LocalRoom> room, std::function<void()> callback,
                            double intervalInSeconds) {
    constexpr int kMostAtOnce = 30;
    Intervals frames(intervalInSeconds);
    const int run = room->timerRuns_;
    SteadyTime last = room->app_.GetClock().SteadyNow();
    while (true) {
        co_await NextFrame{};
        const double timeScale = std::min(1.0, room->app_.TimeScale());
        if (timeScale <= 0) continue;
        const SteadyTime now = room->app_.GetClock().SteadyNow();
        const std::chrono::duration<double> passed = now - std::exchange(last, now);
        if (std::exchange(room->wasPaused_, room->paused_)) continue;
        const int due = frames.Take(passed.count() * timeScale, kMostAtOnce);
        for (int i = 0; i < due && run == room->timerRuns_; ++i) callback();
    }
}

// --- What matters only to rooms that others can see

void LocalRoom::LogInfo(const std::string& message) {
    Logger::InfoCh(kMultiplayerLog, message);
}
void LocalRoom::SetRoomVisible(bool visible) {
    Logger::InfoCh(kMultiplayerLog, "SetRoomVisible", visible);
}
void LocalRoom::EndRoom(int code, const std::string& message) {
    throw Error("EndRoom from offline server: " + std::to_string(code) + " - " + message);
}

}  // namespace grindle
