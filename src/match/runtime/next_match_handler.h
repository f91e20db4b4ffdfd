#pragma once

#include <chrono>
#include <memory>
#include <optional>
#include <set>
#include <vector>

#include "app/signals/scene_signals.h"
#include "engine/objects/component.h"
#include "foundation/bytes/buffer_io.h"
#include "foundation/signals/connection.h"
#include "net/match/contract/input_sync_writer.h"

namespace grindle {

class GameConfigHandle;
class GameWorld;
class IMultiplayerMatchmaking;
class RootUI;
class ServerTime;
class UserProfile;
class WorldPlayer;

// Leads from a finished match into the next one, for those who stay together. It outlives the scene
// of the match: while they wait, players tell each other who comes along.
class NextMatchHandler : public Component {
  public:
    // Tells the handler: a match begins; it has ended, and the relay can start another one after
    // that time; the user leaves it; another way into a match begins.
    void StartedNewLevel(IInputSyncWriter* writer, std::shared_ptr<GameWorld> world);
    void TrySetMsToStartNextMatch(int ms);
    void UserExitedMatch();
    void StartedLoadingLevel() { Stop(true); }

    // Zero when there is none to wait for, and below when its time has passed.
    std::chrono::milliseconds GetTimeLeftToNextMatch() const;
    // Who comes along, in the order in which they have said so.
    const std::vector<const WorldPlayer*>& JoinedPlayers() const { return joined_; }
    GameWorld* InitialWorld() const { return world_.get(); }

    bool UserJoinedNextMatch() const { return joinTask_ && !joinTask_->Finished(); }
    // Whether the user comes along, and anybody else still might. If not, he need not wait.
    bool UserAwaitsOthers() const { return UserJoinedNextMatch() && HasCompany(); }
    // The user comes along. False when it is too late, or there is no match that he may play.
    bool UserJoinNextMatch();
    bool UserCancelNextMatch();

    // Whether the next match would count: in a tournament he may have no life left for it.
    bool MayGoOn() const;
    // A map that he has never played begins with its lesson, as from the menu, unless somebody
    // waits for him in the next match.
    void GotoNextLevelNow();

    void Inject(Container& session) override;
    void OnDestroy() override { Stop(true); }

  private:
    bool HasCompany() const;
    bool HasOthersJoined() const;
    void Stop(bool stopInputSync);
    void CancelJoinTask();
    Routine WaitToJoin();
    void OnOffStreamMessageReceived(uint8_t code, int sender, std::span<const uint8_t> content);

    ServerTime* serverTime_ = nullptr;
    LoadMainMenuSignal* mainMenu_ = nullptr;
    IMultiplayerMatchmaking* multiplayer_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    RootUI* ui_ = nullptr;
    // What belongs to the signed-in player, if there is one.
    LoadLevelSignal* loadLevel_ = nullptr;
    UserProfile* user_ = nullptr;

    Weak<IInputSyncWriter> writer_;
    Connection messages_;
    std::shared_ptr<GameWorld> world_;
    std::optional<int64_t> nextMatchStartMs_;  // by the server's clock
    std::vector<const WorldPlayer*> joined_;
    // Numbers of those who do not wait: they stay away, or have gone ahead into the next match.
    std::set<int> withdrawn_;
    TaskletPtr joinTask_;
};

}  // namespace grindle
