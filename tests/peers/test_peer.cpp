#include "peers/test_peer.h"

#include <algorithm>

#include "foundation/random/guid.h"
#include "foundation/text/base64.h"
#include "net/match/protocol/input_sync_consts.h"
#include "peers/refusal.h"
#include "protostore/json/tessel_json.h"

namespace grindle {

// --- Matchmaking

std::optional<std::string> TestPeer::Answer(const std::string& path, const std::string& body) {
    if (path == "/where-am-i") return "local";
    if (path == "/active-rooms") return ListRooms();
    if (path == "/quick") return FindMatch(*TesselJson::Deserialize<QuickMatchRequest>(body));
    if (path == "/join") return Join(*TesselJson::Deserialize<JoinMatchRequest>(body));
    constexpr std::string_view kReplay = "/replay/";
    if (path.starts_with(kReplay)) return Describe(FindRoom(path.substr(kReplay.size())));
    constexpr std::string_view kRecorded = "/recorded/";
    if (path.starts_with(kRecorded)) {
        const size_t file = path.rfind('/');
        return ReadRecording(FindRoom(path.substr(kRecorded.size(), file - kRecorded.size())),
                             path.substr(file + 1));
    }
    return {};
}

MatchRoom& TestPeer::FindRoom(const std::string& id) const {
    const auto found = std::ranges::find(rooms_, id, [](const auto& room) { return room->Id(); });
    if (found == rooms_.end()) throw Refusal(2001, "There is no room " + id + ".");
    return **found;
}

// --- Who watches

std::string TestPeer::Describe(const MatchRoom& room) const {
    ReplayMatchResponse answer;
    answer.levelSetup = room.SetupText();
    answer.url = url + "/recorded/" + room.Id() + "/0001.bin";
    answer.status = room.IsOver() ? "finished" : "running";
    answer.files = room.RecordedFiles();
    return TesselJson::Serialize(&answer);
}

std::string TestPeer::ReadRecording(const MatchRoom& room, const std::string& file) {
    std::string frames = room.RecordedFile(std::stoi(file));
    if (frames.empty()) throw Refusal(404, "This is not there yet.");
    return frames;
}

std::string TestPeer::FindMatch(const QuickMatchRequest& request) {
    const auto payload = FromBase64(request.lastPayload);
    const auto last = payload ? tickets_.find({payload->begin(), payload->end()}) : tickets_.end();
    const MatchRoom* before = last == tickets_.end() ? nullptr : last->second.room;
    const auto next = nextRooms_.find(before);
    MatchRoom& room = FindRoomFor(request, next == nextRooms_.end() ? nullptr : next->second);
    if (before) nextRooms_[before] = &room;
    return Admit(room, request.varnel, request.profile);
}

MatchRoom& TestPeer::FindRoomFor(const QuickMatchRequest& request, MatchRoom* expecting) {
    if (expecting && expecting->Welcomes(request, true)) return *expecting;
    const auto found = std::ranges::find_if(
        rooms_, [&](const auto& room) { return room->Welcomes(request, false); });
    if (found != rooms_.end()) return **found;
    rooms_.push_back(std::make_unique<MatchRoom>("room-" + NewGuid(), request, speed, now_));
    return *rooms_.back();
}

std::string TestPeer::Join(const JoinMatchRequest& request) {
    return Admit(FindRoom(request.roomId), request.varnel, request.profile);
}

std::string TestPeer::Admit(MatchRoom& room, const std::string& account,
                            const std::string& profile) {
    const auto record = FromBase64(profile);
    if (!record) throw Error("The profile is no Base64.");
    std::vector<uint8_t> ticket{'r', 'e', 'l', 'a', 'y', '-'};  // easy to find where it leaks
    std::generate_n(std::back_inserter(ticket), 12,
                    [&] { return static_cast<uint8_t>(random_()); });
    tickets_[ticket] = {&room, room.Admit(account, {record->begin(), record->end()})};

    QuickMatchResponse answer;
    answer.udpServer = udpAddress;
    answer.tcpServer = tcpAddress;
    answer.authPayload = ToBase64(ticket);
    answer.roomId = room.Id();
    answer.levelSetup = room.SetupText();
    return TesselJson::Serialize(&answer);
}

std::string TestPeer::ListRooms() const {
    std::string list;
    for (const auto& room : rooms_) {
        GetRoomsResponseItem item;
        item.roomId = room->Id();
        item.levelSetup = room->SetupText();
        // Lists how many players there are, but not who: an account's id is all that one needs to
        // join.
        for (size_t i = 0; i < room->Accounts().size(); ++i) item.players.emplace_back("player");
        list += (list.empty() ? "" : ",") + TesselJson::Serialize(&item);
    }
    return "[" + list + "]";
}

// --- The relay

void TestPeer::Work(SteadyTime::duration passed) {
    now_ += passed;
    if (isDeaf) return;
    for (const auto& [line, seat] : seats_) {
        const std::chrono::duration<double> missed = now_ - seat.missedAt;
        if (noticesAfter > 0 && seat.isMissed && missed.count() * speed > noticesAfter) {
            seat.room->Lose(seat.player, line);
        }
    }
    for (const auto& room : rooms_) room->Work();
}

void TestPeer::Receive(const RelayLinePtr& line, std::span<const uint8_t> bytes) {
    if (isDeaf) return;
    line->unread.insert(line->unread.end(), bytes.begin(), bytes.end());
    BufferIO input(line->unread);
    int used = 0;
    while (input.Available() > 1) {
        const uint8_t code = input.ReadByte();
        uint32_t size = 0;
        if (!input.TryReadUint(size) || size > static_cast<uint32_t>(input.Available())) break;
        const std::vector<uint8_t> payload = input.ReadBytes(size);
        used = input.Position();
        OnMessage(line, code, payload);
    }
    line->unread.erase(line->unread.begin(), line->unread.begin() + used);
}

void TestPeer::OnMessage(const RelayLinePtr& line, uint8_t code,
                         const std::vector<uint8_t>& payload) {
    if (onMessage) onMessage(payload);
    if (code == InputSyncConsts::REQUEST_AUTHENTICATE) {
        const auto ticket = tickets_.find(payload);
        if (ticket == tickets_.end()) {
            BufferIO refusal;
            WriteSyncMessage(refusal, InputSyncConsts::NO_LONGER_JOINABLE, 0, {});
            return line->send(refusal.GetBytes(0));
        }
        if (seats_.contains(line)) return;
        Seat& seat = ticket->second;
        if (noticesAfter > 0) seat.player = seat.room->Renumber(seat.player);
        seats_[line] = seat;
        line->player = seat.player;
        seat.room->Enter(seat.player, line);
        TellPlace(seat, seat.room->Id());
    } else if (const auto seat = seats_.find(line); seat != seats_.end()) {
        if (std::exchange(seat->second.isMissed, false)) {
            TellPlace(seat->second, seat->second.room->Id());
        }
        seat->second.room->Receive(seat->second.player, code, payload);
        if (code == InputSyncConsts::REQUEST_END_GAME) TellPlace(seat->second, "");
    }
}

// The others miss a player, unless he is there on another line already.
void TestPeer::Miss(const RelayLinePtr& line) {
    const auto seat = seats_.find(line);
    if (seat == seats_.end()) return;
    seat->second.isMissed = true;
    seat->second.missedAt = now_;
    const bool isThere = std::ranges::any_of(seats_, [&](const auto& entry) {
        const Seat& other = entry.second;
        return !other.isMissed && other.room->AccountOf(other.player) ==
                                      seat->second.room->AccountOf(seat->second.player);
    });
    if (!isThere) TellPlace(seat->second, "");
}

void TestPeer::TellPlace(const Seat& seat, const std::string& room) const {
    if (onPlace) onPlace(seat.room->AccountOf(seat.player), room);
}

}  // namespace grindle
