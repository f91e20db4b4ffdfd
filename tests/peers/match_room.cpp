#include "peers/match_room.h"

#include <algorithm>

#include "foundation/text/base64.h"
#include "net/match/protocol/input_sync_consts.h"
#include "peers/refusal.h"

namespace grindle {
namespace {

using Codes = InputSyncConsts;
constexpr int kMsPerFrame = 67;  // players of a relay never say it

void Tell(const RelayLinePtr& line, uint8_t code, int sender, std::span<const uint8_t> payload) {
    BufferIO message;
    WriteSyncMessage(message, code, sender, payload);
    line->send(message.GetBytes(0));
}

}  // namespace

MatchRoom::MatchRoom(std::string id, const QuickMatchRequest& request, double speed,
                     const SteadyTime& now)
    : id_(std::move(id)),
      shard_(request.shard),
      region_(request.region),
      setup_(request.levelSetup),
      maxPlayers_(request.maxPlayers),
      // Programs that start together meet, however fast their match runs.
      hideAfterSeconds_(static_cast<int>(request.hideRoomAfter / 1000 * speed)),
      speed_(speed),
      now_(now) {}

// A room goes on until its match has ended for somebody, or nobody has been there for as long as
// one lasts. Nobody is led into it then, but the frames stay, for who has slept meanwhile.
bool MatchRoom::GoesOn() const {
    constexpr double kLongestMatch = 300;
    const std::chrono::duration<double> silence = now_ - lastHeard_;
    return silence.count() * speed_ < kLongestMatch &&
           std::ranges::none_of(players_, [](const auto& each) { return each.second.hasFinished; });
}

bool MatchRoom::Welcomes(const QuickMatchRequest& request, bool isExpected) const {
    if (shard_ != request.shard || region_ != request.region || !GoesOn()) return false;
    const bool isFull = static_cast<int>(players_.size()) >= maxPlayers_;
    for (const auto& [id, player] : players_) {
        // A player gets back to where he was, if he has ever come there.
        if (player.account == request.varnel && player.line) return true;
    }
    return (isVisible_ || isExpected) && !isFull;
}

std::vector<std::string> MatchRoom::Accounts() const {
    std::vector<std::string> accounts;
    for (const auto& [id, player] : players_) accounts.push_back(player.account);
    return accounts;
}

int MatchRoom::Admit(const std::string& account, std::vector<uint8_t> profile) {
    for (auto& [id, player] : players_) {
        if (player.account == account) return id;
    }
    if (!HasNumbers()) throw Refusal(2001, "There is no room left in " + id_ + ".");
    const int id = static_cast<int>(players_.size()) + 1;
    players_[id] = {.account = account, .profile = std::move(profile)};
    return id;
}

void MatchRoom::Enter(int id, const RelayLinePtr& line) {
    lastHeard_ = now_;
    Player& player = players_.at(id);
    if (player.line) server_.OnLeave(id);
    player.line = line;
    player.wasHere = true;
    player.isLive = false;
    server_.OnJoin(id);
    std::vector<uint8_t> welcome{static_cast<uint8_t>(id)};
    if (const auto setup = FromBase64(setup_)) {  // whatever the first player has sent
        welcome.insert(welcome.end(), setup->begin(), setup->end());
    }
    Tell(line, Codes::AUTHENTICATED, 0, welcome);
}

void MatchRoom::Lose(int id, const RelayLinePtr& line) {
    Player& player = players_.at(id);
    if (player.line != line) return;
    player.line = nullptr;
    player.isLive = false;
    server_.OnLeave(id);
}

int MatchRoom::Renumber(int id) {
    const Player& before = players_.at(id);
    if (!before.wasHere || !HasNumbers()) return id;
    const int next = static_cast<int>(players_.size()) + 1;
    players_[next] = {.account = before.account, .profile = before.profile};
    return next;
}

void MatchRoom::Receive(int id, uint8_t code, const std::vector<uint8_t>& payload) {
    lastHeard_ = now_;
    Player& player = players_.at(id);
    if (!player.line) return;  // taken for gone
    if (code == Codes::REQUEST_SYNC_CODE) {
        const FrameSyncRequest start{.msPerFrame = kMsPerFrame,
                                     .hideRoomInSeconds = hideAfterSeconds_};
        if (!server_.TimelineActive()) server_.OnReceive(id, code, start.ToBytes());
        SendHistory(player, BufferIO(payload).ReadUint());
    } else if (code == Codes::REQUEST_END_GAME) {
        Finish(player, payload);
    } else if (code == Codes::REQUEST_PING) {
        Tell(player.line, Codes::RESPONSE_PING, 0, {});
    } else if (Codes::IsWithinRpcRange(code)) {
        for (const auto& [other, receiver] : players_) {
            if (receiver.line) Tell(receiver.line, code, id, payload);
        }
    } else if (Codes::IsWithinQueueRange(code)) {
        server_.OnReceive(id, code, payload);
    }
}

void MatchRoom::Finish(Player& player, std::span<const uint8_t> result) {
    player.hasFinished = true;
    player.isLive = false;
    BufferIO over;
    over.WriteSized(result);
    over.Write(uint32_t{0});
    Tell(player.line, Codes::GAME_OVER, 0, over.GetBytes(0));
    isVisible_ = false;
    if (IsOver()) server_.OnRoomEndOrEmpty();
}

void MatchRoom::Close() {
    isVisible_ = false;
    for (auto& [id, player] : players_) player.hasFinished = true;
    server_.OnRoomEndOrEmpty();
}

bool MatchRoom::IsOver() const {
    return std::ranges::all_of(players_, [](const auto& each) { return each.second.hasFinished; });
}

// --- Who watches

int MatchRoom::RecordedFiles() const {
    const size_t last = IsOver() ? kFramesAFile - 1 : 0;
    return static_cast<int>((frames_.size() + last) / kFramesAFile);
}

std::string MatchRoom::RecordedFile(int number) const {
    std::string file;
    if (number < 1 || number > RecordedFiles()) return file;
    const size_t end = std::min(frames_.size(), static_cast<size_t>(number) * kFramesAFile);
    for (size_t i = static_cast<size_t>(number - 1) * kFramesAFile; i < end; ++i) {
        file.append(frames_[i].begin(), frames_[i].end());
    }
    return file;
}

// --- Frames

// A frame of the room, as relays have them: without what the room says about itself, and with the
// records of those who join.
void MatchRoom::Send(uint8_t code, std::span<const uint8_t> data, std::optional<int>) {
    if (code != Codes::SYNC_FRAME_CODE) return;  // the past has another form here
    const RoomFrame frame = RoomFrame::Read(data);
    BufferIO output;
    output.Write(static_cast<uint32_t>(frame.number));
    for (const SyncMessage& entry : frame.messages) {
        const bool joins = entry.code == Codes::PLAYER_JOINED_CODE;
        WriteSyncMessage(output, entry.code, entry.sender,
                         joins ? players_.at(entry.sender).profile : entry.payload.Unread());
    }
    BufferIO message;
    WriteSyncMessage(message, code, 0, output.GetBytes(0));
    frames_.push_back(message.GetBytes(0));
    for (const auto& [id, player] : players_) {
        if (player.isLive) player.line->send(frames_.back());
    }
}

void MatchRoom::SendHistory(Player& player, uint32_t from) {
    constexpr int kPageSize = 16'000;  // what a connection over datagrams holds at once
    BufferIO page;
    size_t next = from;
    while (next < frames_.size() && page.EndPosition() < kPageSize) {
        page.Write(std::span<const uint8_t>(frames_[next++]));
    }
    player.isLive = next >= frames_.size();
    BufferIO history;
    history.Write(static_cast<uint32_t>(frames_.size() * kMsPerFrame));
    history.Write(!player.isLive);
    history.WriteSized({});
    history.WriteSized(page.GetBytes(0));
    Tell(player.line, Codes::SYNC_HISTORY, 0, history.GetBytes(0));
}

// --- Time

void MatchRoom::StartRepeatingTimer(std::function<void()> callback, double intervalInSeconds) {
    timer_ = std::move(callback);
    interval_ = std::chrono::duration_cast<SteadyTime::duration>(
        std::chrono::duration<double>(intervalInSeconds / speed_));
    nextFrame_ = now_ + interval_;
}

void MatchRoom::Work() {
    while (timer_ && now_ >= nextFrame_) {
        nextFrame_ += interval_;
        const std::function<void()> callback = timer_;  // it may stop the timer
        callback();
    }
}

}  // namespace grindle
