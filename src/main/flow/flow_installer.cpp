/*
 * Binds what moves the program between start, menu and matches, in two containers. The app gets
 * the watchers, the loaders and the start-up; the session gets the scene flow, the macros and the
 * commands. Other code only dispatches a signal, and the command bound to it here does the work.
 */
#include "main/flow/flow_installer.h"

#include "app/watchers/app_crash_detection.h"
#include "app/watchers/app_exceptions_catcher.h"
#include "app/watchers/app_pause_resume_restart_detection.h"
#include "main/flow/game_macros.h"
#include "main/flow/load_level_command.h"
#include "main/flow/load_world_command.h"
#include "main/flow/login_command.h"
#include "main/flow/menu_commands.h"
#include "main/flow/obb_loader.h"
#include "main/flow/rejoin_level_command.h"
#include "main/flow/scene_flow.h"
#include "main/flow/start_up.h"
#include "menus/menu_loader.h"
#include "menus/news/news_feed_ui_provider.h"

namespace grindle {

void InstallAppFlow(Container& app) {
    app.BindSingle<RestartSignal>();
    // Eager, as a watcher is of use only if it exists before something asks for it.
    app.BindSingle<AppExceptionsCatcher>().Eager();
    app.BindComponent<AppPauseResumeRestartDetection>().Eager();
    app.BindComponent<AppCrashDetection>().Eager();
    app.BindSingle<MenuLoader>();
    app.BindSingle<ObbLoader>();
    app.BindSingle<StartUp>();
}

void InstallSessionFlow(Container& session) {
    session.BindSingle<SceneFlow>();
    session.BindSingle<MacrosRunner>();
    // Scripts reach its words through the runner, where it registers them once injected, so it
    // must be made unasked.
    session.BindSingle<GameMacros>().Eager();
    session.BindSingle<NewsFeedUiProvider>();
    BindCommand<LoginSignal, LoginCommand>(session);
    BindCommand<LoadMainMenuSignal, LoadMainMenuCommand>(session);
    BindCommand<LoadLevelSignal, LoadLevelCommand>(session);
    BindCommand<RejoinLevelSignal, RejoinLevelCommand>(session);
    BindCommand<LoadReplaySignal, LoadReplayCommand>(session);
    BindCommand<NextMatchSignal, NextMatchCommand>(session);
    BindCommand<LoadInputSyncWorldSignal, LoadInputSyncWorldCommand>(session);
}

}  // namespace grindle
