#pragma once

#include <functional>
#include <map>
#include <memory>
#include <random>
#include <string>
#include <vector>

#include "peers/match_room.h"
#include "peers/web/web_service.h"

namespace grindle {

// What stands behind the sockets of the test peer: it finds matches for players, and is the relay
// that they play on.
class TestPeer : public IRelay, public IWebService {
  public:
    explicit TestPeer(double speed) : speed(speed) {}

    const double speed;  // of matches

    // Where players shall connect, as HOST:PORT.
    std::string udpAddress;
    std::string tcpAddress;
    // Where the peer answers over HTTP.
    std::string url;

    // Whether the relay is deaf and mute: it keeps the connections, and that is all.
    bool isDeaf = false;
    // After so many seconds the others hear of a lost line, and who comes back has another number.
    // 0: he has his old one, and nobody hears that he was away.
    double noticesAfter = 0;

    // Told when somebody plays in that room now, or in none any more.
    std::function<void(const std::string& account, const std::string& room)> onPlace;
    // Told each message of a player.
    std::function<void(std::span<const uint8_t> payload)> onMessage;

    // The answer to a request over HTTP, as JSON. Nothing when there is no such path.
    std::optional<std::string> Answer(const std::string& path, const std::string& body) override;
    void Receive(const RelayLinePtr& line, std::span<const uint8_t> bytes) override;
    void Miss(const RelayLinePtr& line) override;
    // Does what is due after so much more time.
    void Work(SteadyTime::duration passed);
    bool HasPlayers() const { return !seats_.empty(); }
    // Closes all matches: nobody gets back into any.
    void CloseMatches() { tickets_.clear(); }
    // Ends all matches for everybody.
    void EndMatches() {
        CloseMatches();
        for (const auto& room : rooms_) room->Close();
    }

  private:
    struct Seat {
        MatchRoom* room;
        int player;
        bool isMissed = false;
        SteadyTime missedAt;
    };

    std::string FindMatch(const QuickMatchRequest& request);
    MatchRoom& FindRoomFor(const QuickMatchRequest& request, MatchRoom* expecting);
    std::string Join(const JoinMatchRequest& request);
    std::string Admit(MatchRoom& room, const std::string& account, const std::string& profile);
    std::string ListRooms() const;
    MatchRoom& FindRoom(const std::string& id) const;
    std::string Describe(const MatchRoom& room) const;
    static std::string ReadRecording(const MatchRoom& room, const std::string& file);
    void TellPlace(const Seat& seat, const std::string& room) const;
    void OnMessage(const RelayLinePtr& line, uint8_t code, const std::vector<uint8_t>& payload);

    SteadyTime now_;
    std::random_device random_;
    std::vector<std::unique_ptr<MatchRoom>> rooms_;
    std::map<std::vector<uint8_t>, Seat> tickets_;  // by what their owners authenticate with
    std::map<RelayLinePtr, Seat> seats_;
    std::map<const MatchRoom*, MatchRoom*> nextRooms_;  // where the first from there has gone
};

}  // namespace grindle
