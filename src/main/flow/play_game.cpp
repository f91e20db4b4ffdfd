#include "main/flow/play_game.h"

#include "analytics/session/session_analytics.h"
#include "config/gameplay/levels.h"
#include "config/root/game_config.h"
#include "foundation/platform/data_folder.h"
#include "main/flow/start_up.h"
#include "main/match/game_program.h"
#include "main/options.h"
#include "main/window/game_window.h"
#include "meta/profile/user_profile.h"
#include "net/backend/rpc/rpc_services.h"

namespace grindle {
namespace {

template <class Table, class Found>
auto OrFirst(const Table& table, Found found) {
    return found || table.empty() ? found : table.front().Get();
}

// The match that was played last, or the first there is.
void PlayLastLevel(GameProgram& program, Container& session) {
    const GameConfig& config = program.config.Game.Data();
    const auto* level = OrFirst(config.levels, config.GetLevelById(program.device.LastLevel.Get()));
    const auto* arena = OrFirst(config.arenas, config.GetArenaById(program.device.LastArena.Get()));
    session.Get<UserProfile>().EnsureLoaded({});
    session.Get<SessionAnalytics>().TryStartSession();
    session.Get<LoadLevelSignal>().Dispatch(LoginMode::Offline,
                                            {.arena = arena, .levelTemplate = level}, nullptr);
}

}  // namespace

void PlayGame(const Options& options) {
    GameProgram program({.signsIn = true}, ServicesAt(std::nullopt), PersistentDataFolder());
    GameWindow window(program, false);
    auto& start = program.scopes.App()->Get<StartUp>();
    if (options.quick) {
        start.Launch = [&, isFirst = true](Container& session) mutable {
            if (std::exchange(isFirst, false)) return PlayLastLevel(program, session);
            session.Get<LoginSignal>().Dispatch();
        };
    }
    start.ForceRestart();
    window.Run();
}

}  // namespace grindle
