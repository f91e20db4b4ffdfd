#include "main/flow/menu_commands.h"

#include "app/sound/game_sounds.h"
#include "engine/frame/engine.h"
#include "foundation/text/qz_lang.h"
#include "gameui/root/root_ui.h"
#include "main/flow/load_world_command.h"
#include "main/flow/scene_flow.h"
#include "main/flow/scene_names.h"
#include "match/runtime/next_match_handler.h"
#include "menus/menu_loader.h"
#include "net/match/contract/multiplayer_matchmaking.h"
#include "simulation/core/world_setup.h"

namespace grindle {

void LoadMainMenuCommand::Inject(Container& session) {
    session.Get(engine_, ui_, sounds_, flow_, menu_, matchmaking_, nextMatch_);
}

void LoadMainMenuCommand::Execute() {
    flow_->Go(LoadMenu());
}

Routine LoadMainMenuCommand::LoadMenu() {
    QZUITransitionLockPtr cover = ui_->Transitions().Show();
    if (engine_->scenes.Current().name == kMainScene) cover->FastForward();  // nothing to hide yet
    co_await cover->WaitForFadeIn();
    const std::shared_ptr<const SceneLoad> blank = engine_->scenes.Load(kBlankScene);
    co_await blank;
    if (!MayStayTogether()) matchmaking_->Disconnect();
    const std::shared_ptr<const SceneLoad> menu = menu_->Load();
    co_await menu;
    sounds_->SwitchMusic("menu");
    co_await NextFrame{};
    cover = nullptr;
    // Players who were in a match together are in touch until the time for another one is up.
    if (!MayStayTogether()) co_return;
    while (MayStayTogether()) co_await NextFrame{};
    nextMatch_->UserExitedMatch();
}

bool LoadMainMenuCommand::MayStayTogether() const {
    return nextMatch_->GetTimeLeftToNextMatch().count() > 0 || nextMatch_->UserJoinedNextMatch();
}

void NextMatchCommand::Inject(Container& session) {
    session.Get(handler_);
}

// A player who has said that he comes along waits for the others.
void NextMatchCommand::Execute() {
    if (!handler_->UserAwaitsOthers()) handler_->GotoNextLevelNow();
}

void LoadReplayCommand::Inject(Container& session) {
    session.Get(ui_, flow_, matchmaking_, loadWorld_);
}

// Replays need the rules and data of their match: by others the same inputs lead to another end.
void LoadReplayCommand::Execute(const SetupPtr& setup) {
    if (WorldSetup::HasOurVersions(*setup)) return flow_->Go(Load(setup));
    ui_->ShowDialog("", QZLang::Tran("match-old-recording"), QZLang::Tran("button-continue"));
}

Routine LoadReplayCommand::Load(SetupPtr setup) {
    const QZUITransitionLockPtr cover = ui_->Transitions().Show();
    const auto room = matchmaking_->CreateRoom({.setup = setup, .offlineMode = true});
    if (!room->Finished()) co_await room;
    loadWorld_->Dispatch({.DesiredSetupTO = setup});
}

}  // namespace grindle
