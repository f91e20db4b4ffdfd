#include "main/flow/flow_installer.h"

#include "main/flow/load_level_command.h"
#include "main/flow/load_world_command.h"
#include "main/flow/login_command.h"
#include "main/flow/menu_commands.h"
#include "main/flow/rejoin_level_command.h"
#include "main/flow/scene_flow.h"
#include "main/flow/start_up.h"
#include "match/runtime/next_match_handler.h"
#include "menus/menu_loader.h"

namespace grindle {

void InstallAppFlow(Container& app) {
    app.BindSingle<RestartSignal>();
    app.BindSingle<MenuLoader>();
    app.BindSingle<StartUp>();
}

void InstallSessionFlow(Container& session) {
    session.BindSingle<SceneFlow>();
    session.BindComponent<NextMatchHandler>();
    BindCommand<LoginSignal, LoginCommand>(session);
    BindCommand<LoadMainMenuSignal, LoadMainMenuCommand>(session);
    BindCommand<LoadLevelSignal, LoadLevelCommand>(session);
    BindCommand<RejoinLevelSignal, RejoinLevelCommand>(session);
    BindCommand<LoadReplaySignal, LoadReplayCommand>(session);
    BindCommand<NextMatchSignal, NextMatchCommand>(session);
    BindCommand<LoadInputSyncWorldSignal, LoadInputSyncWorldCommand>(session);
}

}  // namespace grindle
