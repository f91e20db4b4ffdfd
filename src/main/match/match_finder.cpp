#include "main/match/match_finder.h"

#include <utility>

#include "config/gameplay/levels.h"
#include "config/rules/joining.h"
#include "foundation/text/qz_lang.h"
#include "gameui/dialogs/basic_dialog.h"
#include "gameui/root/root_ui.h"
#include "main/match/game_program.h"
#include "match/level_loader.h"
#include "match/level_scene.h"
#include "match/runtime/match_signals.h"

namespace grindle {
namespace {

const char* TroubleOf(RoomResult result) {
    switch (result) {
        case RoomResult::Full:
            return "match-full";
        case RoomResult::Unavailable:
            return "match-unavailable";
        case RoomResult::ServerError:
            return "match-server-error";
        default:
            return "match-not-joined";
    }
}

}  // namespace

void MatchFinder::Find(std::shared_ptr<WorldSetupTO> wanted) {
    wanted_ = std::move(wanted);
    if (!program_.HasServices() || IsPlayedOffline(*wanted_->level())) {
        room_ = matchmaking_.CreateRoom({.setup = wanted_, .offlineMode = true});
        return;
    }
    wanted_->devMode = false;  // strangers do not play with a developer's commands
    room_ = matchmaking_.JoinRoom({.setup = wanted_});
}

LevelScene* MatchFinder::Enter() {
    if (room_ && room_->completed) OnRoom(std::exchange(room_, nullptr)->result);
    if (!scene_ || !scene_->Finished()) return nullptr;
    scene_ = nullptr;
    return program_.engine.scenes.FindFirst<LevelScene>();
}

void MatchFinder::OnRoom(RoomResult result) {
    if (result != RoomResult::Success) return Tell(TroubleOf(result));
    matchmaking_.FrameSync()->InitSync(
        [self = Weak<MatchFinder>(this)](const SetupPtr& setup, int) {
            if (self) self->OnSetup(setup);
        });
}

void MatchFinder::OnSetup(const SetupPtr& setup) {
    if (!setup) return Tell("match-ended");
    LevelLoader& levels = program_.scopes.App()->Get<LevelLoader>();
    scene_ = levels.Load(levels.Prepare(setup));
}

void MatchFinder::Tell(const char* trouble) {
    Container& session = *program_.scopes.Session();
    BasicDialog* dialog = session.Get<RootUI>().ShowDialog(
        QZLang::Tran("match-problem"), QZLang::Tran(trouble), QZLang::Tran("button-try-again"),
        [this] { Find(wanted_); });
    if (dialog)
        dialog->AddButton(QZLang::Tran("button-leave"),
                          [&] { session.Get<LoadMainMenuSignal>().Dispatch(); });
}

}  // namespace grindle
