#include "main/match/headless_client.h"

#include <chrono>
#include <thread>

#include "engine/container/container.h"
#include "foundation/random/guid.h"
#include "main/match/game_app.h"
#include "main/match/headless_match.h"
#include "main/match/match_setup.h"
#include "main/match/profile.h"
#include "main/match/scripted_player.h"
#include "match/runtime/level_runner.h"
#include "net/match/matchmaking/vexa_sync_multiplayer_match_making.h"
#include "simulation/core/world_components_installer.h"
#include "simulation/core/world_setup.h"
#include "simulation/io/world_io.h"

namespace grindle {
namespace {

using Seconds = std::chrono::duration<double>;

class HeadlessClient : public Live {
  public:
    HeadlessClient(Config& config, const Options& options)
        : config_(config),
          profile_(
              MakeProfile(config.Game.Data(), "Scripted", options.account.value_or(NewGuid()))),
          app_(engine_, config, ServicesAt(options.connect)),
          player_(config, profile_,
                  options.tcp ? MultiplayerMode::VexaSyncTcp : MultiplayerMode::VexaSyncUdp) {}

    std::string Play(SetupPtr setup) {
        const SetupPtr shared = FindMatch(std::move(setup));
        WorldSetup worldSetup(shared.get(), &config_.Game.Cache());
        worldSetup.UserVarnel = profile_.varnel;
        worldSetup.LogErrorHandler = [](const std::string& text) {
            Logger::ErrorCh(WorldSetup::CH, 6, text);
        };
        GameWorld world(worldSetup);
        WorldComponentsInstaller::AddComponentsTo(world);
        world_ = &world;
        world.IO->FrameEnded.Add(Bind<&HeadlessClient::OnFrameEnd>(this));

        Container scope;
        scope.Install([&] {
            scope.BindInstance(world);
            scope.BindInstance<IMultiplayerMatchmaking>(matchmaking_);
            scope.BindSingle<LevelRunner>().Eager();
        });
        PlayToTheEnd(world);
        return result_;
    }

  private:
    SetupPtr FindMatch(SetupPtr wanted) {
        const auto room = matchmaking_.JoinRoom({.setup = std::move(wanted)});
        RunUntil([&] { return room->completed; });
        if (room->result != RoomResult::Success) throw Error("No match was found.");
        std::optional<SetupPtr> setup;
        matchmaking_.FrameSync()->InitSync([&](const SetupPtr& told, int) { setup = told; });
        RunUntil([&] { return setup.has_value(); });
        if (!*setup) throw Error("The match cannot be joined any more.");
        return *setup;
    }

    void PlayToTheEnd(GameWorld& world) {
        ScriptedPlayer hero(world, profile_);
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
            engine_.RunFrame(Seconds(now - last_).count());
            last_ = now;
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }

    Config& config_;
    Engine engine_;
    std::chrono::steady_clock::time_point last_ = std::chrono::steady_clock::now();
    WorldPlayerTO profile_;
    GameApp app_;
    LocalMatchPlayer player_;
    VexaSyncMultiplayerMatchMaking matchmaking_{app_, player_};
    const GameWorld* world_ = nullptr;
    std::string result_;
};

}  // namespace

std::string PlayHeadlessOnline(Config& config, const Options& options) {
    HeadlessClient client(config, options);
    return client.Play(
        MakeSetup(config, *options.level, static_cast<int>(options.seed.value_or(1))));
}

}  // namespace grindle
