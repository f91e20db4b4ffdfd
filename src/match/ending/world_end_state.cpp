#include "match/ending/world_end_state.h"

#include <algorithm>
#include <limits>

#include "app/settings/device_settings.h"
#include "app/signals/scene_signals.h"
#include "app/signals/screen_changed_signal.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/gameplay/level_rules.h"
#include "config/root/game_config.h"
#include "config/root/settings.h"
#include "config/rules/ui_measures.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "gameui/root/game_root_ui.h"
#include "gameui/root/root_ui.h"
#include "gameui/utils/reveal.h"
#include "match/ending/round_ended_dialog.h"
#include "match/ending/round_ended_rewards.h"
#include "match/ending/round_ending_screen.h"
#include "match/runtime/next_match_handler.h"
#include "meta/economy/unseen_rewards.h"
#include "meta/profile/player_profile_stats.h"
#include "meta/profile/user_profile.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/nodes/tutorial_node.h"
#include "simulation/level/nodes/world_nodes.h"
#include "simulation/level/world_layout.h"
#include "simulation/spatial/circle_shape.h"
#include "worldview/camera/follow_cam.h"
#include "worldview/replay/instant_replay_manager.h"
#include "worldview/stage/round_end_characters.h"
#include "worldview/views/world_sceno_hooks.h"
#include "worldview/views/world_view.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {

namespace {

// True while the player presses a button: he is just about to say what he wants.
bool IsHeld(const Weak<RoundEndingScreen>& screen) {
    std::vector<ButtonSymbol*> buttons;
    if (screen) screen->Object().FindAll(buttons);
    return std::ranges::any_of(buttons, [](const ButtonSymbol* button) {
        return button->InteractionState() == InteractionStates::Pressed;
    });
}

// Tells whether the player's hand is at something: he moves the pointer, or has a finger down.
class HandWatch {
  public:
    explicit HandWatch(const Engine& engine) : engine_(engine) {}
    bool IsBusy() {
        constexpr double kUntilItRests = 1;
        const Input& input = engine_.input;
        const double now = engine_.time.real;
        const glm::vec2 place = input.MousePosition();
        if (std::exchange(place_, place) != place || IsPointerDown(input)) busyAt_ = now;
        return now - busyAt_ < kUntilItRests;
    }

  private:
    const Engine& engine_;
    glm::vec2 place_ = engine_.input.MousePosition();
    double busyAt_ = engine_.time.real;  // until it is known to rest
};

}  // namespace

void WorldEndState::Inject(Container& scope) {
    scope.Get(world_, worldView_, hooks_, assets_, ui_, mainMenu_, nextMatch_, screenChanged_);
    scope.Find(replays_, handler_, user_, device_, unseen_);
    hasMenu_ = scope.Find<LoadLevelSignal>();
}

void WorldEndState::OnUpdate() {
    if (!world_->HasEnded() || std::exchange(started_, true)) return;
    const std::shared_ptr<RewardingGroup> rewards = hooks_->UserRewards;
    if (unseen_ && rewards) unseen_->Add(*rewards);
    const bool isLesson = world_->Nodes->FindNodeType<TutorialNode>();
    if (!world_->Setup.HasEndingScreen() || isLesson) return mainMenu_->Dispatch();
    StartRoutine(world_->Setup.HasRecording() ? StopWatching() : Start());
}

const ScenoAsset* WorldEndState::ResultDialog(const UIInGameEndingConfig& config) const {
    const ScenoAsset* own = world_->Setup.Ruleset.roundEndedOverrideDialog();
    return own ? own : config.roundEndedDialog();
}

// Nearly everything stands still while the result is told.
Routine WorldEndState::TellResult(const UIInGameEndingConfig& config) {
    constexpr float kSlow = 0.05f;
    const FrameTime::ScaleRequest slowdown = GetEngine().time.RequestScale(kSlow);
    co_await RealSeconds{config.roundEndInitialDelaySecs};
    const Weak<RoundEndedDialog> result =
        ui_->AddDialogPrototypeFromAsset<RoundEndedDialog>(ResultDialog(config));
    co_await RealSeconds{config.roundEndedDialogShowSecs};
    if (result) result->Close();
}

Routine WorldEndState::StopWatching() {
    co_await TellResult(EndingUiOf(world_->Setup.Config));
    mainMenu_->Dispatch();
}

Routine WorldEndState::Start() {
    constexpr double kListsAreBackFor = 5;
    const auto& config = EndingUiOf(world_->Setup.Config);
    Engine& engine = GetEngine();
    while (replays_ && replays_->CurrentReplay()) co_await NextFrame{};
    engine.audio.Post({.event = "Music", .action = AudioAction::SetSwitch, .item = "roundEnding"});
    screenChanged_->Dispatch({"roundEnding"});
    ui_->Dialogs().CloseAllDialogs();
    const double start = engine.time.real;
    const float wait = hooks_->GetSecondsToWaitTillNextRoundConsideringServerTime().FloatValue();
    co_await TellResult(config);
    // The match is hidden for good: what comes now is seen on a stage.
    const std::shared_ptr<QZLockToken> worldPause = worldView_->Pause();
    ShowWinners(config);
    co_await Seconds{config.roundEndResultsDelaySecs};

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
    ui_->AddPrototypeToHudFromAsset(config.roundResultEmotes());
    const Weak<SceneObject> best = ui_->AddPrototypeToHudFromAsset(config.roundEndTopPlayers());
    co_await Seconds{config.roundEndTopPlayersShowSecs};
    // The lists of the best are hidden until the rewards have been dealt out: one thing at a time.
    const bool hasRewards = hooks_->UserRewards && hooks_->UserRewards->HasRewards();
    if (best) best->SetActive(!hasRewards);
    if (auto* rewards =
            ui_->AddPrototypeToHudFromAsset<RoundEndedRewards>(config.endingRewardsDialog())) {
        rewards->NextRoundStartTime = end;
        rewards->SetCanStayInRoom(canStay);
        // The rewards shade everything but the way out.
        if (screen) screen->Object().SetSiblingIndex(std::numeric_limits<size_t>::max());
        co_await rewards->StartSequence();
    }
    const Weak<SceneObject> survey =
        IsRegular() ? ui_->AddPrototypeToHudFromAsset(config.roundEndSurvey()) : nullptr;
    while (survey) co_await NextFrame{};
    if (best) best->SetActive(true);
    if (!canStay) co_await Seconds{kListsAreBackFor};  // others have until the next match for them
    co_await GoOn(screen, canStay, end);
}

Routine WorldEndState::GoOn(Weak<RoundEndingScreen> screen, bool canStay, double end) {
    // A player who has just chosen a way on is already on it, unless it leads nowhere: then he
    // reads why. Others read first how the next map is played.
    HandWatch hand(GetEngine());
    const auto isOnHisWay = [&] {
        return ui_->GameUi().InteractionLocked() || ui_->Dialogs().HasDialog() ||
               (canStay ? IsHeld(screen) : hand.IsBusy());
    };
    // A dialog that he has read is gone a frame before the next match covers the screen.
    bool wasOnHisWay = true;
    while (std::exchange(wasOnHisWay, isOnHisWay()) || wasOnHisWay) co_await NextFrame{};
    // The screen goes before the player does, as buttons that are seen work.
    const auto leave = [&] {
        if (screen) screen->Object().SetActive(false);
        mainMenu_->Dispatch();
    };
    // The menu shows who stays together, and for how long they wait.
    if (handler_ && handler_->GetTimeLeftToNextMatch().count() > 0) co_return leave();
    if (!canStay && hasMenu_) co_return leave();
    // Without a menu the player decides on this screen how he goes on.
    while (!canStay || GetEngine().time.real < end) co_await NextFrame{};
    nextMatch_->Dispatch();
}

bool WorldEndState::IsRegular() const {
    const auto& settings = world_->Setup.Config.Settings;
    return settings && user_ && !device_->SurveyAnswered.Get() &&
           user_->Profile.Stats.GetTotalNumberOfRounds().IntValue() >=
               settings->surveyAppearsAfterNumberOfMatches;
}

// Without a place for the winners the arena stays in sight.
void WorldEndState::ShowWinners(const UIInGameEndingConfig& config) {
    const CircleShape* place = world_->Layout->RoundEndPosePosition;
    const bool isSmall = world_->Rules->PlayersPerTeam() <= 3 && config.roundEndPoses3chars();
    SceneObject* stage = place ? assets_->LoadAndInstantiate(isSmall ? config.roundEndPoses3chars()
                                                                     : config.roundEndPoses(),
                                                             &worldView_->Object())
                               : nullptr;
    if (!stage) return;
    stage->transform.SetPose(WorldViewUtils::ToVector3XZ(place->Position),
                             WorldViewUtils::ToQuat(place->TriggerRotation));
    auto* winners = stage->Get<RoundEndCharacters>();
    if (!winners) return;
    if (auto* match = GetEngine().scenes.FindFirst<FollowCam>()) {
        picture_ = match->GivePictureTo(*winners->cam);
    }
    winners->Populate();
}

}  // namespace grindle
