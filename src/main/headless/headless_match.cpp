/*
 * Plays a match in a loop that does not wait between frames: what is sent during one frame is
 * gathered in a list and handed to the world with the next, until the world has ended. Where the
 * level wants a scripted player, he joins through that same list and acts after each frame. The
 * end state then becomes one line of text with a hash in it, so that two runs can be compared as
 * strings. Listing the levels is independent of all this.
 */
#include "main/headless/headless_match.h"

#include <algorithm>
#include <optional>

#include "config/gameplay/levels.h"
#include "config/transfer/match.h"
#include "main/headless/tutorial_player.h"
#include "main/program/match_setup.h"
#include "main/program/profile.h"
#include "simulation/core/world.h"
#include "simulation/core/world_components_installer.h"
#include "simulation/core/world_log.h"
#include "simulation/core/world_setup.h"
#include "simulation/io/frame_input.h"
#include "simulation/io/world_io.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/level_scores.h"

namespace grindle {
namespace {

// More frames than any level lasts.
constexpr int kMostFrames = 15 * 60 * 30;

// Joins the scores in the order of the teams, which count from 1: 3 for team 1 and 0 for team 2
// give "3-0".
std::string Scores(const GameWorld& world) {
    std::string text;
    for (int team = 1; team <= world.Rules->NumberOfTeams(); ++team) {
        text += (team > 1 ? "-" : "") + std::to_string(world.Scores->GetTeamScore(team));
    }
    return text;
}

}  // namespace

std::string PlayHeadless(Config& config, const std::string& level, int seed) {
    const SetupPtr setupTO = MakeSetup(level, seed);
    WorldSetup setup(setupTO.get(), &config.Game.Cache());
    LogWorld(setup);
    setup.UserVarnel = TutorialPlayer::kAccount;
    GameWorld world(setup);
    WorldComponentsInstaller::AddComponentsTo(world);

    // What the player sends comes back with the next frame, as from a relay.
    std::vector<FrameMessage> messages;
    world.IO->QueueHandler = [&](uint8_t code, std::vector<uint8_t> message, bool) {
        messages.push_back({TutorialPlayer::kPlayerId, code, std::move(message)});
    };
    std::optional<TutorialPlayer> player;
    if (TutorialPlayer::IsWantedIn(world)) {
        player.emplace(world);
        // Queued before the loop starts, so the join goes in with frame 1.
        messages.push_back(
            {TutorialPlayer::kPlayerId, WorldIO::CODE_SERVER_PLAYER_JOIN,
             MakeProfile(config.Game.Cache(), "Learner", TutorialPlayer::kAccount).ToBytes()});
    }
    int frame = 0;
    while (!world.HasEnded()) {
        // The limit is 15 * 60 * 30 = 27000, so frame 27001 throws before it is applied.
        if (++frame > kMostFrames) throw Error("The match does not end.");
        // The list is emptied before the frame runs. Whatever is queued during the frame, or by
        // the player's step after it, therefore waits for the next one.
        ApplyFrame(*world.IO, frame, std::exchange(messages, {}));
        if (player) player->Step();
    }
    return DescribeResult(world);
}

std::string DescribeResult(const GameWorld& world) {
    const WorldSetupTO& setup = world.Setup.SetupTO;
    return "result level=" + setup.level_id + " seed=" + std::to_string(setup.seed) +
           " frames=" + std::to_string(world.Frame()) +
           " winner=" + std::to_string(world.Scores->GetWinningTeam()) +
           " scores=" + Scores(world) +
           " hash=" + GameWorld::CreateWorldHashString(world.GetStateHashCode());
}

std::string ListLevels(const GameConfig& config) {
    std::vector<const LevelTemplate*> levels;
    for (const auto& level : config.levels) levels.push_back(level.Get());
    // Stable, so levels with equal ordering stay in the order of the config.
    std::stable_sort(levels.begin(), levels.end(),
                     [](const auto* a, const auto* b) { return a->ordering < b->ordering; });
    std::string text;
    for (const LevelTemplate* level : levels) {
        text += level->id + "  " + level->name + ": " + level->description + "\n";
    }
    return text;
}

}  // namespace grindle
