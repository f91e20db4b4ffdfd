/*
 * Stages the end of a match from the per-frame update. The first update after the world has ended
 * slows the engine's time and switches the music; later ones measure real time from there, tell
 * the result after one delay and restore the speed after a second one.
 */
#include "match/runtime/match_ending.h"

#include "config/root/game_config.h"
#include "config/rules/ui_measures.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "match/runtime/world_sceno_hooks.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/level/level_scores.h"

namespace grindle {

void MatchEnding::Inject(Container& scope) {
    scope.Get(world_, hooks_);
}

void MatchEnding::OnUpdate() {
    constexpr float kSlow = 0.05f;
    if (!world_->HasEnded()) return;
    Engine& engine = GetEngine();
    if (!start_) {
        // Taken from the real clock, since the delays would last twenty times as long on one
        // slowed to 0.05. That start_ is set also keeps this block from running again.
        start_ = engine.time.real;
        slow_ = true;
        engine.time.scale = kSlow;
        engine.audio.Post(
            {.event = "Music", .action = AudioAction::SetSwitch, .item = "roundEnding"});
    }
    const auto& config = OrDefault(OrDefault(world_->Setup.Config.uiInGame).ending);
    const double passed = engine.time.real - *start_;
    const auto delay = static_cast<double>(config.roundEndInitialDelaySecs);
    if (!told_ && passed >= delay) Tell();
    // Called on each update from then on, which does nothing after the first time. With a delay of
    // 1 and a show time of 3, the result is told at 1 second and the speed returns at 4.
    if (passed >= delay + static_cast<double>(config.roundEndedDialogShowSecs)) OnDestroy();
}

void MatchEnding::OnDestroy() {
    // Only a slowdown begun here is undone; a match left before its end keeps the scale it has.
    if (std::exchange(slow_, false)) GetEngine().time.scale = 1;
}

void MatchEnding::Tell() {
    told_ = true;
    const int winner = world_->Scores->GetWinningTeam();
    const std::string result = winner == 0                              ? "draw"
                               : winner == hooks_->UserOrSpectateTeam() ? "won"
                                                                        : "lost";
    const std::string line = "match-" + result;
    Audio& audio = GetEngine().audio;
    audio.Post("round-" + result);
    audio.Post({.event = "vo-announcer", .action = AudioAction::SetSwitch, .item = line});
    audio.Post("vo-announcer");
}

}  // namespace grindle
