#pragma once

#include <map>
#include <string>
#include <vector>

#include "net/match/room/input_sync_server.h"
#include "net/match/services/services.h"
#include "net/match/support/relay_line.h"

namespace grindle {

// One match on the test peer: the game's own room server, and around it what makes a relay server
// of it. A relay knows who its players are, and gives out the past in parts that have to be asked
// for.
class MatchRoom : private IServerRoom {
  public:
    // Opens a room as the first player wants it. Its frames come so many times as fast as that
    // clock goes.
    MatchRoom(std::string id, const QuickMatchRequest& request, double speed,
              const SteadyTime& now);

    const std::string& Id() const { return id_; }
    const std::string& SetupText() const { return setup_; }  // in Base64
    // Who was with the others in their last match is expected, and comes in later than strangers.
    bool Welcomes(const QuickMatchRequest& request, bool isExpected) const;
    std::vector<std::string> Accounts() const;
    const std::string& AccountOf(int player) const { return players_.at(player).account; }

    // The player's number here; who comes back has the one that he had.
    int Admit(const std::string& account, std::vector<uint8_t> profile);
    // A player has connected. An earlier connection of his ends.
    void Enter(int player, const RelayLinePtr& line);
    // A connection has ended: the others hear that the player is gone.
    void Lose(int player, const RelayLinePtr& line);
    // Gives another number to a player who has been here before, as long as there are any.
    int Renumber(int player);
    void Receive(int player, uint8_t code, const std::vector<uint8_t>& payload);
    void Work();
    void Close();

    // Frames for who watches, in files of a second each, from 1 on. Empty for one that is not
    // complete yet.
    int RecordedFiles() const;
    std::string RecordedFile(int number) const;
    bool IsOver() const;

  private:
    static constexpr size_t kFramesAFile = 15;

    struct Player {
        std::string account;
        std::vector<uint8_t> profile;
        RelayLinePtr line;
        bool wasHere = false;
        bool isLive = false;  // has the past, and gets each frame as it comes
        bool hasFinished = false;
    };

    void LogInfo(const std::string&) override {}
    void Send(uint8_t code, std::span<const uint8_t> data, std::optional<int> player) override;
    void StartRepeatingTimer(std::function<void()> callback, double intervalInSeconds) override;
    void StopRepeatingTimer() override { timer_ = nullptr; }
    void SetRoomVisible(bool visible) override { isVisible_ = visible; }
    void EndRoom(int, const std::string&) override { isVisible_ = false; }

    bool GoesOn() const;
    // Messages have a byte for a player's number.
    bool HasNumbers() const { return players_.size() < 255; }
    void SendHistory(Player& player, uint32_t from);
    void Finish(Player& player, std::span<const uint8_t> result);

    const std::string id_;
    const std::string shard_;
    const std::string region_;
    const std::string setup_;
    const int maxPlayers_;
    const int hideAfterSeconds_;
    const double speed_;
    const SteadyTime& now_;

    std::map<int, Player> players_;
    bool isVisible_ = true;
    SteadyTime lastHeard_ = now_;
    std::vector<std::vector<uint8_t>> frames_;  // as messages
    std::function<void()> timer_;
    SteadyTime::duration interval_{};
    SteadyTime nextFrame_;
    InputSyncServer server_{*this};
};

}  // namespace grindle
