#include "main/match/match_finder.h"

#include <utility>

#include "config/gameplay/levels.h"
#include "config/rules/joining.h"
#include "gameui/dialogs/basic_dialog.h"
#include "gameui/root/root_ui.h"
#include "main/match/game_program.h"
#include "match/runtime/match_signals.h"

namespace grindle {
namespace {

std::string TroubleOf(RoomResult result) {
    switch (result) {
        case RoomResult::Full:
            return "Game is now full";
        case RoomResult::Unavailable:
            return "Game is no longer available";
        case RoomResult::ServerError:
            return "Problem connecting to server. Please try again later.";
        default:
            return "Could not join, please check your connection.";
    }
}

}  // namespace

void MatchFinder::Find(std::shared_ptr<WorldSetupTO> wanted) {
    wanted_ = std::move(wanted);
    found_ = nullptr;
    IMultiplayerMatchmaking& matchmaking = program_.matchmaking;
    if (!program_.HasServices() || IsPlayedOffline(*wanted_->level())) {
        room_ = matchmaking.CreateRoom({.setup = wanted_, .offlineMode = true});
        return;
    }
    wanted_->devMode = false;  // which is nobody else's
    room_ = matchmaking.JoinRoom({.setup = wanted_});
}

SetupPtr MatchFinder::TakeFound() {
    if (room_ && room_->completed) {
        const RoomResult result = std::exchange(room_, nullptr)->result;
        if (result == RoomResult::Success) {
            program_.matchmaking.FrameSync()->InitSync(
                [self = Weak<MatchFinder>(this)](const SetupPtr& setup, int) {
                    if (!self) return;
                    self->found_ = setup;
                    if (!setup) self->Tell("Match ended.");
                });
        } else {
            Tell(TroubleOf(result));
        }
    }
    return std::exchange(found_, nullptr);
}

void MatchFinder::Tell(const std::string& trouble) {
    Container& session = *program_.scopes.Session();
    BasicDialog* dialog = session.Get<RootUI>().ShowDialog("Problem", trouble, "Try again",
                                                           [this] { Find(wanted_); });
    if (dialog) dialog->AddButton("Leave", [&] { session.Get<LoadMainMenuSignal>().Dispatch(); });
}

}  // namespace grindle
