/*
 * Keeps the time at which the next match starts and the list of who comes along, and moves the
 * user on when that time is up. StartedNewLevel binds it to a world and its writer;
 * TrySetMsToStartNextMatch then opens the wait, during which joining and withdrawing travel as
 * messages outside the frames. A joined user has a running WaitToJoin, which ends in
 * GotoNextLevelNow. Every way out passes through Stop, which withdraws the user and forgets the
 * match, so whatever is still needed has to be read before it.
 */
#include "match/runtime/next_match_handler.h"

#include <algorithm>
#include <utility>

#include "app/config/game_config_handle.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/rules/ui_measures.h"
#include "config/ui/menu.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "foundation/time/server_time.h"
#include "gameui/root/root_ui.h"
#include "match/level_scene.h"
#include "meta/arenas/player_arenas.h"
#include "meta/profile/player_played_levels.h"
#include "meta/profile/user_profile.h"
#include "meta/tournaments/player_tournaments.h"
#include "net/match/contract/multiplayer_matchmaking.h"
#include "net/match/photon/photon_multiplayer_matchmaking.h"
#include "net/match/protocol/input_sync_consts.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/io/world_io.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {
namespace {

// A message between players who have left the frames of the match behind.
constexpr uint8_t kJoinsNextMatch = 12;
constexpr uint8_t kWithdraws = 13;
// How far past the start WaitToJoin may still go on: with -1500 ms left it does, with -2000 ms it
// no longer does.
constexpr std::chrono::seconds kTooLate(-2);

}  // namespace

void NextMatchHandler::Inject(Container& session) {
    session.Get(serverTime_, mainMenu_, multiplayer_, gameConfig_, ui_);
    session.Find(loadLevel_, user_);
}

void NextMatchHandler::StartedNewLevel(IInputSyncWriter* writer, std::shared_ptr<GameWorld> world) {
    // Comes before the new values are stored, because it clears the same fields. A writer that is
    // handed in again must keep running, so only a different one has its predecessor stopped.
    Stop(writer != writer_.Get());
    writer_ = writer;
    world_ = std::move(world);
    if (!writer) return;
    messages_ = Connection(writer->OffStreamMessageReceived,
                           Bind<&NextMatchHandler::OnOffStreamMessageReceived>(this));
}

void NextMatchHandler::TrySetMsToStartNextMatch(int ms) {
    // Reset first, so that each return below leaves no next match and a time left of zero.
    nextMatchStartMs_.reset();
    if (!user_ || !HasCompany() || !world_->Setup.CanRollIntoNextMatch()) return;
    if (OrDefault(gameConfig_->Data().GameplaySettings).autoRollIntoNextMatch) return;
    nextMatchStartMs_ = serverTime_->GetCurrentTimeLongMs() + ms;
}

// With bots alone, or when no other comes along any more, there is nobody to wait for.
bool NextMatchHandler::HasCompany() const {
    if (!world_ || !writer_ || writer_->OfflineMode()) return false;
    const WorldPlayer* user = world_->Players->User();
    const auto mayCome = [&](const WorldPlayer* other) {
        // Bots, computer-led opponents, players who are away and those who have withdrawn are not
        // waited for. Somebody who has already joined counts below without these checks.
        return other != user && !other->IsFillerAi && !other->IsPveNpc() && !other->AwaySince &&
               !withdrawn_.contains(other->Uid());
    };
    return HasOthersJoined() || std::ranges::any_of(world_->Players->ActivePlayers(), mayCome);
}

void NextMatchHandler::UserExitedMatch() {
    // Before the disconnect, since Stop may still have to send the withdrawal through the writer.
    Stop(true);
    multiplayer_->Disconnect();
}

std::chrono::milliseconds NextMatchHandler::GetTimeLeftToNextMatch() const {
    if (!nextMatchStartMs_) return {};
    return std::chrono::milliseconds(*nextMatchStartMs_ - serverTime_->GetCurrentTimeLongMs());
}

// --- Who comes along

bool NextMatchHandler::UserJoinNextMatch() {
    if (!world_ || !writer_ || GetTimeLeftToNextMatch().count() <= 0) return false;
    // A second call succeeds without another message or another waiting routine.
    if (UserJoinedNextMatch()) return true;
    if (!MayGoOn()) return false;
    writer_->Send(kJoinsNextMatch, {}, true);
    joinTask_ = StartRoutine(WaitToJoin());
    return true;
}

bool NextMatchHandler::UserCancelNextMatch() {
    if (!world_ || !writer_ || GetTimeLeftToNextMatch().count() <= 0) return false;
    CancelJoinTask();
    writer_->Send(kWithdraws, {}, true);
    return true;
}

void NextMatchHandler::CancelJoinTask() {
    // The field is emptied before the task is stopped, so UserJoinedNextMatch is already false by
    // then.
    if (const TaskletPtr task = std::exchange(joinTask_, nullptr)) task->Stop();
}

// The waiting dialog is for the menu: on the ending of the match the player still has his rewards
// to look at, and the button there tells him.
Routine NextMatchHandler::WaitToJoin() {
    const auto& dialogs = MenuDialogsOf(gameConfig_->Data());
    const auto isWaiting = [this] { return GetTimeLeftToNextMatch().count() > 0; };
    const auto isOnHisWay = [this] {
        return GetEngine().scenes.FindFirst<LevelScene>() || ui_->Transitions().Transitioning();
    };
    while (isWaiting() && isOnHisWay()) co_await NextFrame{};
    // If the time runs out while the player is still on his way, no dialog is opened. The
    // reference is weak because the dialog may be gone before the wait is over.
    const Weak<QZBaseDialog> dialog =
        isWaiting()
            ? ui_->AddDialogPrototypeFromAsset<QZBaseDialog>(dialogs.nextMatchWaitingDialog())
            : nullptr;
    while (isWaiting()) co_await NextFrame{};
    if (dialog) dialog->Close();
    if (world_ && GetTimeLeftToNextMatch() > kTooLate) GotoNextLevelNow();
}

void NextMatchHandler::OnOffStreamMessageReceived(uint8_t code, int sender,
                                                  std::span<const uint8_t> content) {
    if (!InputSyncConsts::IsWithinRpcRange(code) || !world_) return;
    const auto known = std::ranges::find(joined_, sender, &WorldPlayer::Uid);
    // Noted even for a sender who never joined, so that HasCompany stops counting on him. A later
    // message of joining takes it back.
    if (code == kWithdraws) withdrawn_.insert(sender);
    if (code == kJoinsNextMatch) withdrawn_.erase(sender);
    if (code == kWithdraws && known != joined_.end()) joined_.erase(known);
    if (code == kJoinsNextMatch && known == joined_.end()) {
        // Also looks among those who have left, as a player may have done so by the time his
        // message comes. The check above keeps a repeated message from listing him twice.
        if (const auto* player = world_->Players->FindActiveOrLeft(sender)) {
            joined_.push_back(player);
        }
    }
    BufferIO input(content);
    // The world gets each message within the range, the two handled here included.
    world_->IO->OnMessage(sender, code, input);
}

// --- The way on

// The next match is what the last one was. In a tournament it has to count, too.
bool NextMatchHandler::MayGoOn() const {
    const TournamentTemplate* tournament = world_ ? world_->Setup.SetupTO.tournament() : nullptr;
    if (!tournament) return true;
    // In a tournament nobody can go on without a signed-in user, as only his profile knows whether
    // he may still play.
    const auto* played =
        user_ ? user_->Profile.Tournaments.FindTournamentHandler(tournament) : nullptr;
    return played && played->CanPlay();
}

bool NextMatchHandler::HasOthersJoined() const {
    const WorldPlayer* user = world_ ? world_->Players->User() : nullptr;
    return std::ranges::any_of(joined_, [&](const WorldPlayer* player) { return player != user; });
}

void NextMatchHandler::GotoNextLevelNow() {
    // Keeps the world alive after Stop has let go of it; its setup and its level are still read
    // below.
    const std::shared_ptr<GameWorld> world = world_;
    if (!user_) return;
    if (!world) return mainMenu_->Dispatch();  // another try after one that has failed
    // This and the next lines are read before Stop clears what they rest on. Whoever has joined
    // passed MayGoOn at that time and is not asked again.
    const bool mayGoOn = UserJoinedNextMatch() || MayGoOn();
    const bool isAwaited = HasOthersJoined();
    const bool wasAlone = !writer_ || writer_->OfflineMode();
    RoomPtr room = writer_ ? writer_->GetNextRoom() : nullptr;
    // The hosted room stays open for those who stay in it.
    Stop(wasAlone || !dynamic_cast<PhotonMultiplayerMatchmaking*>(multiplayer_));
    const ArenaTemplate* arena = world->Setup.SetupTO.arena();
    // An arena names the level that is on now, which may differ from the last one; without an
    // arena the same level is played again.
    const LevelTemplate* level =
        arena ? user_->Profile.Arenas.GetLevelNow(*arena) : &world->Setup.Level;
    const TournamentTemplate* tournament = world->Setup.SetupTO.tournament();
    if (!level || !mayGoOn) return mainMenu_->Dispatch();
    const LevelTemplate* first = &user_->Profile.PlayedLevels.FirstToPlay(*level);
    // Another level to play first matters only in an arena where nobody else has joined; if
    // somebody has, the user goes straight to the shared level.
    if (arena && !isAwaited && first != level) {
        // The player leaves the room, in which a lesson would be looked for online.
        multiplayer_->Disconnect();
        return loadLevel_->Dispatch(LoginMode::Quick, {.arena = arena, .levelTemplate = first},
                                    nullptr);
    }
    // In an arena, a user who was online needs the next room to go on. One who was alone goes on
    // without a room.
    if (arena && !room && !wasAlone) return mainMenu_->Dispatch();
    if (room) room->setup = nullptr;  // the last match's setup, with its chances and bots
    const GameTypePackage package{
        .arena = arena, .tournament = tournament, .levelTemplate = level, .isRematch = true};
    loadLevel_->Dispatch(LoginMode::JoinRoom, package, wasAlone ? nullptr : room);
}

void NextMatchHandler::Stop(bool stopInputSync) {
    // Sends something only while world_, writer_ and some time are left, so it has to stand before
    // they are cleared.
    UserCancelNextMatch();  // or the others would wait for him
    // Needed as well: once the time has passed, the call above returns before it stops the task.
    CancelJoinTask();
    world_ = nullptr;
    nextMatchStartMs_.reset();
    // These are plain pointers to players of the world released above, so they must not outlast
    // it.
    joined_.clear();
    withdrawn_.clear();
    messages_ = {};
    if (stopInputSync && writer_) writer_->Stop();
    writer_ = nullptr;
}

}  // namespace grindle
