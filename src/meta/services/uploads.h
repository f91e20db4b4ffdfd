#pragma once

#include <string>
#include <vector>

#include "config/transfer/match.h"
#include "config/transfer/profile.h"
#include "foundation/core/live.h"
#include "scenekit/commands/signal_command.h"

namespace grindle {

class GameConfigHandle;
class GameWebService;
class SessionTaskletRunner;
struct AppConfig;

// What the game service gets to see of the player's progress. Nobody waits for it, and what does
// not arrive is not sent again: only what is on the device counts.
class GameServiceUpload {
  public:
    void Inject(Container& session);

  protected:
    void Post(const char* path, const ProtoItem& body) const;

    GameConfigHandle* gameConfig_ = nullptr;

  private:
    GameWebService* web_ = nullptr;
    const AppConfig* deployment_ = nullptr;
    Weak<SessionTaskletRunner> tasklets_;
};

// Dispatched after each save: the account's id, and the record without its secrets.
class UserProfileUploadSignal : public Signal<const std::string&, const PlayerProfileTO&> {};
class UserProfileUploadCommand : public SignalCommand<const std::string&, const PlayerProfileTO&>,
                                 public GameServiceUpload {
  public:
    void Execute(const std::string& varnel, const PlayerProfileTO& profile) override;
};

// Sent after each match against others.
struct MatchResultUploadData {
    std::string varnel;
    std::string roomId;
    WorldSetupTO worldSetupAndEventStream;  // with everything that was played
    std::vector<uint8_t> result;            // a WorldResultTO
};
class MatchResultUploadSignal : public Signal<const MatchResultUploadData&> {};
class MatchResultUploadCommand : public SignalCommand<const MatchResultUploadData&>,
                                 public GameServiceUpload {
  public:
    void Execute(const MatchResultUploadData& data) override;
};

}  // namespace grindle
