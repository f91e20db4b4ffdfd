#include "main/match/headless_client.h"

#include <chrono>
#include <iostream>
#include <thread>

#include "engine/container/container.h"
#include "foundation/platform/data_folder.h"
#include "foundation/random/guid.h"
#include "main/login/services_login.h"
#include "main/match/game_program.h"
#include "main/match/headless_match.h"
#include "main/match/match_setup.h"
#include "main/match/scripted_player.h"
#include "main/services/bramble_comms.h"
#include "match/runtime/level_runner.h"
#include "match/runtime/world_sceno_hooks.h"
#include "simulation/core/world_components_installer.h"
#include "simulation/core/world_log.h"
#include "simulation/core/world_setup.h"
#include "simulation/io/world_io.h"

namespace grindle {
namespace {

using Seconds = std::chrono::duration<double>;

class HeadlessClient : public Live {
  public:
    explicit HeadlessClient(const Options& options)
        : program_(
              {.name = "Scripted",
               .account = options.account.value_or(NewGuid()),
               .mode = options.tcp ? MultiplayerMode::VexaSyncTcp : MultiplayerMode::VexaSyncUdp},
              ServicesAt(options.connect), DataFolder()) {}

    std::string Play(const std::string& level, int seed) {
        if (HasLogin()) LogIn();
        const SetupPtr shared = FindMatch(MakeSetup(level, seed));
        WorldSetup worldSetup(shared.get(), &program_.config.Game.Cache());
        worldSetup.UserVarnel = program_.profile.varnel;
        LogWorld(worldSetup);
        GameWorld world(worldSetup);
        WorldComponentsInstaller::AddComponentsTo(world);
        world_ = &world;
        world.IO->FrameEnded.Add(Bind<&HeadlessClient::OnFrameEnd>(this));

        Container scope(program_.scopes.Session());
        scope.Install([&] {
            scope.BindInstance(world);
            scope.BindSingle<WorldScenoHooks>();
            scope.BindSingle<LevelRunner>().Eager();
        });
        PlayToTheEnd(world);
        return result_;
    }

  private:
    static bool HasLogin() { return !AppConfig::FromEnvironment().GATEWAY.empty(); }
    // Without a login there is nothing to remember.
    static std::filesystem::path DataFolder() {
        return HasLogin() ? PersistentDataFolder() : std::filesystem::path();
    }

    // He is who the services say, and plays with the data that they have.
    void LogIn() {
        Container& session = *program_.scopes.Session();
        auto& login = session.Get<ServicesLogin>();
        Finish(login.LogIn());
        Finish(login.Sync());
        if (!login.GetProblem()) Finish(login.DownloadNewerData());
        if (login.GetProblem()) throw Error(login.GetProblem()->message);
        program_.profile.varnel = session.Get<BrambleComms>().Services().Authentication.Varnel;
        std::cout << "account " << program_.profile.varnel << " data "
                  << program_.config.Game.Version() << std::endl;
    }
    void Finish(Routine routine) {
        const TaskletPtr task = program_.engine.tasklets.StartTasklet(std::move(routine));
        RunUntil([&] { return task->Finished(); });
    }

    SetupPtr FindMatch(SetupPtr wanted) {
        const auto room = program_.Matchmaking().JoinRoom({.setup = std::move(wanted)});
        RunUntil([&] { return room->completed; });
        if (room->result != RoomResult::Success) throw Error("No match was found.");
        std::optional<SetupPtr> setup;
        program_.Matchmaking().FrameSync()->InitSync(
            [&](const SetupPtr& told, int) { setup = told; });
        RunUntil([&] { return setup.has_value(); });
        if (!*setup) throw Error("The match cannot be joined any more.");
        return *setup;
    }

    void PlayToTheEnd(GameWorld& world) {
        ScriptedPlayer hero(world, program_.profile);
        while (result_.empty()) {
            const int frame = world.Frame();
            RunUntil([&] { return world.Frame() != frame; });
            hero.Step();
        }
        // The relay has to learn the result, also over a poor network.
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(1);
        RunUntil([&] { return std::chrono::steady_clock::now() >= end; });
    }

    // Frames may go on after the match, so this is the moment that all share.
    void OnFrameEnd() {
        if (world_->HasEnded() && result_.empty()) result_ = DescribeResult(*world_);
    }

    template <class Condition>
    void RunUntil(const Condition& condition) {
        // Longer than it takes to notice that a connection is lost, and to make another.
        constexpr Seconds kPatience(30);
        const auto start = std::chrono::steady_clock::now();
        while (!condition()) {
            const auto now = std::chrono::steady_clock::now();
            if (now - start > kPatience) throw Error("The service does not answer any more.");
            program_.engine.RunFrame(Seconds(now - last_).count());
            last_ = now;
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }

    GameProgram program_;
    std::chrono::steady_clock::time_point last_ = std::chrono::steady_clock::now();
    const GameWorld* world_ = nullptr;
    std::string result_;
};

}  // namespace

std::string PlayHeadlessOnline(const Options& options) {
    return HeadlessClient(options).Play(*options.level, static_cast<int>(options.seed.value_or(1)));
}

}  // namespace grindle
