#include "worldview/replay/instant_replay_manager.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "app/features/game_features.h"
#include "app/scopes/scopes.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/root/game_config.h"
#include "config/rules/ui_measures.h"
#include "engine/frame/engine.h"
#include "engine/ui/events/event_system.h"
#include "foundation/logging/logger.h"
#include "gameui/root/root_ui.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "worldview/overlays/health_bar_overlay_factory.h"
#include "worldview/replay/replay_world.h"
#include "worldview/replay/respawn_huds.h"
#include "worldview/views/world_sceno_hooks.h"
#include "worldview/views/world_signals.h"
#include "worldview/views/world_view.h"
#include "worldview/world_installer.h"

namespace grindle {
namespace {

// Holds the services of a replay on its object, so that they outlive what is below.
class ReplayServices : public Component {
  public:
    std::shared_ptr<Container> scope;
};

FixedNumber Fixed(float seconds) {
    return FixedNumber::FromUnreliable(seconds);
}

// How far the second world lags behind: it must not have passed the first moment of a replay,
// however early that begins.
FixedNumber LagOf(const InstantReplayTemplate& replay) {
    const float wait = std::max(replay.autoStartDelaySeconds,
                                replay.minRespawnSecsLeftForReplay - replay.postEventSeconds);
    return Fixed(replay.preEventSeconds) + Fixed(std::max(0.0f, wait));
}

}  // namespace

// The one replay that is shown. Whatever ends it, also an error, gives back what it has taken.
class InstantReplayManager::Turn {
  public:
    Turn(InstantReplayManager& manager, const InstantReplaySettings& death) : manager_(manager) {
        manager_.current_ = death;
    }
    Turn(const Turn&) = delete;
    ~Turn() {
        manager_.cover_ = nullptr;
        if (manager_.view_) manager_.view_->Object().Destroy();
        if (manager_.hud_) manager_.hud_->Object().Destroy();
        manager_.view_ = nullptr;
        manager_.current_.reset();
    }

  private:
    InstantReplayManager& manager_;
};

InstantReplayManager::InstantReplayManager() = default;
InstantReplayManager::~InstantReplayManager() = default;

void InstantReplayManager::Inject(Container& scope) {
    scope.Get(scopes_, match_, matchView_, assets_, ui_, started_);
    template_ = match_->Setup.Gameplay.instantReplay.Get();
    world_ = std::make_unique<ReplayWorld>(*match_);
    if (template_->tech_threadedCatchup &&
        scope.Get<GameFeatures>().Instance.Game_DeathReplayThreaded) {
        world_->FollowInThread(LagOf(*template_));
    }
}

void InstantReplayManager::OnUpdate() {
    world_->OnPicture();
    if (!current_)
        hold_ = {};  // its views, whose memory refers to that world, went with the last picture
    const bool isSeen = view_ && !cover_;
    if (std::exchange(isSeen_, isSeen) != isSeen) started_->Dispatch(isSeen);
    if (!view_) return;
    view_->RunAhead(GetEngine().time.delta);
    Mark(victim_, current_->VictimEntity, template_->primarySubjectWorldHighlight());
    Mark(killer_, current_->KillerEntity, template_->otherSubjectsWorldHighlight());
}

bool InstantReplayManager::CanShow(const InstantReplaySettings& death) const {
    return !world_->HasFailed() && world_->Time() < death.DeathTime;
}

TaskletPtr InstantReplayManager::ReplayForEntity(const InstantReplaySettings& death) {
    return StartRoutine(Replay(death));
}

void InstantReplayManager::StopCurrentReplay() {
    needsToStop_ = true;
    cover_ = nullptr;
}

// The wish for another hero is kept here: it is forgotten as soon as the menu opens, which is
// before the replay would see it.
void InstantReplayManager::OnChangeClass() {
    StopCurrentReplay();
    match_->Players->UserWantsToChangeClass = true;
}

bool InstantReplayManager::IsUnwanted() const {
    return needsToStop_ || match_->Players->UserWantsToChangeClass;
}

// Whoever is just clicking on what will be covered is waited for, or his click would be lost. A
// finger that rests there is not.
Routine InstantReplayManager::LetClickEnd() {
    constexpr double kLongestClick = 0.5;
    const FrameTime& time = GetEngine().time;
    const double latest = time.real + kLongestClick;
    const auto* events = GetEngine().scenes.FindFirst<EventSystem>();
    while (!IsUnwanted() && events && events->IsClicking() && time.real < latest) {
        co_await NextFrame{};
    }
}

// --- One replay

Routine InstantReplayManager::Replay(InstantReplaySettings death) {
    constexpr int kFramesPerPicture = 40;
    if (!current_) needsToStop_ = false;
    const FrameTime& time = GetEngine().time;
    const double start = time.real + template_->autoStartDelaySeconds;
    while (!IsUnwanted() && time.real < start) co_await NextFrame{};
    co_await LetClickEnd();
    if (current_ || IsUnwanted() || world_->HasFailed()) co_return;
    const Turn turn(*this, death);
    cover_ = ui_->Transitions().ShowInPassing(RootUI::TRANSITION_QUICK);
    cover_->FastForward();
    // The moments after the death have to be recorded first.
    const FixedNumber end = death.DeathTime + Fixed(template_->postEventSeconds);
    while (!IsUnwanted() && match_->Time() < end) co_await NextFrame{};

    while (!IsUnwanted() && !(hold_ = world_->TryTake())) co_await NextFrame{};
    const FixedNumber begin = death.DeathTime - Fixed(template_->preEventSeconds);
    Logger::Info("InstantReplay, replay world time: " + world_->Time().ToString() +
                 "s targetStartTime: " + begin.ToString() + "s");
    while (!IsUnwanted() && world_->Time() < begin) {
        int frames = 0;
        while (frames < kFramesPerPicture && world_->Time() < begin && world_->Tick()) ++frames;
        if (frames == 0) break;
        co_await NextFrame{};
    }
    co_await LetClickEnd();
    if (!IsUnwanted() && !world_->HasFailed()) co_await Show(end);
}

Routine InstantReplayManager::Show(FixedNumber end) {
    constexpr int kUntilDressed = 4;  // pictures in which heroes and props get their looks
    std::shared_ptr<QZLockToken> matchPause = matchView_->Pause();
    OpenStage();
    AddHud();
    for (int i = 0; i < kUntilDressed; ++i) co_await NextFrame{};
    cover_ = nullptr;
    if (const WorldPlayer* user = match_->Players->User(); user && user->UsedCheat) {
        Logger::Warn("User used cheat, replay may not match up.");
    }
    co_await Play(end);
    co_await LetClickEnd();
    if (hud_) SetActiveIfExists(hud_->curtain, true);
    const std::shared_ptr<QZLockToken> gone = view_->Pause();  // overlays go back with their views
    view_->Object().Destroy();
    view_ = nullptr;
    co_await NextFrame{};
    matchPause = nullptr;
    co_await NextFrame{};
}

// A replay is slower from just before the blow on. Whoever has a hero again is not kept waiting.
Routine InstantReplayManager::Play(FixedNumber end) {
    constexpr float kSlow = 0.3f;
    constexpr float kFast = 2;
    constexpr float kAroundTheBlow = 0.5f;
    const FrameTime& time = GetEngine().time;
    const FrameTime::ScaleRequest pace = GetEngine().time.RequestScale(1);
    const double frame = world_->World().SecondsPerFrame().DoubleValue();
    double next = time.game + frame;
    while (!IsUnwanted() && world_->Time() < end) {
        co_await NextFrame{};
        if (time.game < next) continue;
        next += frame;
        if (!world_->Tick()) break;
        const float toKill = (current_->DeathTime - world_->Time()).FloatValue();
        const WorldPlayer* user = match_->Players->User();
        if (user && user->HasActiveEntity()) {
            *pace = kFast;
        } else if (std::abs(toKill) < kAroundTheBlow) {
            *pace = kSlow;
        }
    }
}

// --- What is seen

void InstantReplayManager::OpenStage() {
    SceneObject& place = GetEngine().Create("ReplayWorldView", &Object());
    const auto scope = std::make_shared<Container>(scopes_->Scene(), &place);
    place.Add<ReplayServices>().scope = scope;
    scope->Install([&] {
        InstallWorld(*scope, world_->World());
        // The replay has a signal for voices of its own: those of the match would take what is said
        // here for news.
        scope->BindSingle<IngameConversationSignal>();
        scope->BindSingle<TemporaryScoreSignal>();
        scope->BindSingle<TemporaryScoreResetSignal>();
        scope->BindSingle<FlagPointScoredSignal>();
    });
    scope->Get<WorldScenoHooks>().ShowsThePast = true;
    const int victim = current_->VictimEntity->Uid;
    const int killer = current_->KillerEntity ? current_->KillerEntity->Uid : victim;
    scope->Get<HealthBarOverlayFactory>().ShouldCreateHealthbarHandle =
        [=](const EntityView& view) {
            const int uid = view.GetEntity()->Uid;
            return uid == victim || uid == killer;
        };
    view_ = &scope->Get<WorldView>();
    view_->Preload = false;
    scope->Inject(place);
}

void InstantReplayManager::AddHud() {
    const auto& general = InGameUiOf(match_->Setup.Config);
    hud_ = ui_->AddPrototypeToHudFromAsset<LevelHudInstantReplay>(general.instantReplayHud());
    if (!hud_) return;
    hud_->Object().SetSiblingIndex(0);
    hud_->SkipClicked.Add(Bind<&InstantReplayManager::StopCurrentReplay>(this));
    hud_->ChangeClassClicked.Add(Bind<&InstantReplayManager::OnChangeClass>(this));
}

// An entity has the same number in both worlds.
EntityView* InstantReplayManager::ViewOf(const Entity* subject) const {
    return view_ ? view_->Get(subject) : nullptr;
}
const EntityView* InstantReplayManager::ReplayingVictimEntityView() const {
    return current_ ? ViewOf(current_->VictimEntity) : nullptr;
}
const EntityView* InstantReplayManager::ReplayingKillerEntityView() const {
    return current_ ? ViewOf(current_->KillerEntity) : nullptr;
}

// A highlight does not stay on a view that goes back to its pool, and to somebody else.
void InstantReplayManager::Mark(Highlight& highlight, const Entity* subject,
                                const ScenoAsset* look) const {
    EntityView* view = ViewOf(subject);
    if (view == highlight.on.Get()) return;
    if (highlight.object) highlight.object->Destroy();
    highlight = {view, view ? assets_->LoadAndInstantiate(look, &view->Object()) : nullptr};
}

}  // namespace grindle
