/*
 * Plays one scripted match against online services without a window and returns the text that the
 * script ends with. FindMatch joins a room and waits for the setup that its frame sync tells, and
 * Play builds the world from it. Nothing here blocks on the network: the waits run engine frames
 * until a condition holds.
 */
#include "main/headless/headless_client.h"

#include <optional>

#include "app/signals/pause_resume_or_restart_signal.h"
#include "engine/container/container.h"
#include "foundation/random/guid.h"
#include "main/headless/headless_frames.h"
#include "main/headless/scripted_match.h"
#include "main/program/game_program.h"
#include "main/program/match_setup.h"
#include "match/runtime/level_runner.h"
#include "simulation/core/world.h"
#include "simulation/core/world_components_installer.h"
#include "simulation/core/world_log.h"
#include "simulation/core/world_setup.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {
namespace {

class HeadlessClient {
  public:
    // Without a given account each client gets a new GUID, and so an identity of its own.
    explicit HeadlessClient(const Options& options)
        : program_(
              {.name = "Scripted",
               .account = options.account.value_or(NewGuid()),
               .mode = options.tcp ? MultiplayerMode::VexaSyncTcp : MultiplayerMode::VexaSyncUdp},
              ServicesAt(options.connect)) {}

    std::string Play(const std::string& level, int seed) {
        // The world is built from the setup that comes back, not from the one asked for, so that
        // it matches what the room plays.
        const SetupPtr shared = FindMatch(MakeSetup(level, seed));
        WorldSetup worldSetup(shared.get(), &program_.config.Game.Cache());
        worldSetup.UserVarnel = program_.profile.varnel;
        LogWorld(worldSetup);
        GameWorld world(worldSetup);
        WorldComponentsInstaller::AddComponentsTo(world);
        ScriptedMatch match(world);

        // Declared after the world and the match, so it is destroyed before them and the runner
        // never outlives the world it is bound to.
        Container scope(program_.scopes.Session());
        scope.Install([&] {
            scope.BindInstance(world);
            scope.BindSingle<PauseResumeOrRestartSignal>();
            scope.BindSingle<WorldScenoHooks>();
            // Nobody here asks for the runner, so it has to be made at once.
            scope.BindSingle<LevelRunner>().Eager();
        });
        return match.PlayToTheEnd(program_.profile, frames_);
    }

  private:
    SetupPtr FindMatch(SetupPtr wanted) {
        const auto room = program_.Matchmaking().JoinRoom({.setup = std::move(wanted)});
        frames_.RunUntil([&] { return room->completed; });
        if (room->result != RoomResult::Success) throw Error("No match was found.");
        // Two kinds of empty: no value means no answer yet, while a null pointer inside is an
        // answer, namely that the match is closed.
        std::optional<SetupPtr> setup;
        program_.Matchmaking().FrameSync()->InitSync(
            [&](const SetupPtr& told, int, auto) { setup = told; });
        frames_.RunUntil([&] { return setup.has_value(); });
        if (!*setup) throw Error("The match cannot be joined any more.");
        return *setup;
    }

    GameProgram program_;
    // Stays below program_, because members are built in this order and the frames need its
    // engine.
    HeadlessFrames frames_{program_.engine};
};

}  // namespace

std::string PlayHeadlessOnline(const Options& options) {
    // The level must be set, as it is read without a check; the seed falls back to 1.
    return HeadlessClient(options).Play(*options.level, static_cast<int>(options.seed.value_or(1)));
}

}  // namespace grindle
