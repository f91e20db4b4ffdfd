#include "match/ending/world_end_state.h"

#include "config/gameplay/gameplay_settings.h"
#include "config/gameplay/level_rules.h"
#include "config/root/game_config.h"
#include "config/rules/ui_measures.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "gameui/root/root_ui.h"
#include "match/ending/round_ended_dialog.h"
#include "match/ending/round_ended_rewards.h"
#include "match/ending/round_ending_screen.h"
#include "match/runtime/match_signals.h"
#include "match/runtime/world_sceno_hooks.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"

namespace grindle {

void WorldEndState::Inject(Container& scope) {
    scope.Get(world_, hooks_, ui_, mainMenu_, nextMatch_);
}

void WorldEndState::OnUpdate() {
    if (!world_->HasEnded() || std::exchange(started_, true)) return;
    const bool hasScreen = world_->Setup.HasEndingScreen() && !world_->Setup.HasRecording();
    if (!hasScreen) return mainMenu_->Dispatch();
    StartRoutine(Start());
}

const ScenoAsset* WorldEndState::ResultDialog(const UIInGameEndingConfig& config) const {
    const ScenoAsset* own = world_->Setup.Ruleset.roundEndedOverrideDialog();
    return own ? own : config.roundEndedDialog();
}

Routine WorldEndState::Start() {
    constexpr float kSlow = 0.05f;
    const auto& config = OrDefault(OrDefault(world_->Setup.Config.uiInGame).ending);
    Engine& engine = GetEngine();
    engine.audio.Post({.event = "Music", .action = AudioAction::SetSwitch, .item = "roundEnding"});
    ui_->Dialogs().CloseAllDialogs();
    const double start = engine.time.real;
    const float wait = hooks_->GetSecondsToWaitTillNextRoundConsideringServerTime().FloatValue();
    FrameTime::ScaleRequest slowdown = engine.time.RequestScale(kSlow);
    co_await RealSeconds{config.roundEndInitialDelaySecs};

    const Weak<RoundEndedDialog> result =
        ui_->AddDialogPrototypeFromAsset<RoundEndedDialog>(ResultDialog(config));
    co_await RealSeconds{config.roundEndedDialogShowSecs};
    slowdown = nullptr;
    if (result) result->Close();

    const bool canStay =
        world_->Setup.CanRollIntoNextMatch() && world_->Setup.Gameplay.autoRollIntoNextMatch;
    const int serverWait = hooks_->WorldEndWaitTimeMsFromServerMs;
    const double end = start + (serverWait >= 0 ? serverWait / 1000.0 : wait);
    const Weak<RoundEndingScreen> screen =
        ui_->AddPrototypeToHudFromAsset<RoundEndingScreen>(config.roundEndingScreen());
    if (screen) {
        screen->NextRoundStartTime = canStay ? end : 0;
        screen->SetCanStayInRoom(canStay);
    }
    if (auto* rewards =
            ui_->AddPrototypeToHudFromAsset<RoundEndedRewards>(config.endingRewardsDialog())) {
        rewards->NextRoundStartTime = end;
        rewards->SetCanStayInRoom(canStay);
        co_await rewards->StartSequence();
    }
    // Who cannot stay decides on the screen how he goes on.
    if (!canStay) co_return;
    while (engine.time.real < end) co_await NextFrame{};
    nextMatch_->Dispatch();
}

}  // namespace grindle
