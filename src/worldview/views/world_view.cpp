/*
 * Keeps a view for the entities of a match while it is playing. Init preloads, waits until the
 * world has caught up and then tries to play; a pause takes all views away, and its release tries
 * again a frame later. Entities are first noted in added_ and get their views in the next
 * OnUpdate, outside the frame of the match that added them. Views come from a pool or, for heroes,
 * are made new, and they leave the map when they report their removal.
 */
#include "worldview/views/world_view.h"

#include "app/pools/sceno_object_pooling.h"
#include "config/gameplay/entities.h"
#include "config/root/game_config.h"
#include "config/rules/ui_measures.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "foundation/core/error_codes.h"
#include "foundation/logging/logger.h"
#include "gameui/root/root_ui.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity_gear_outfit.h"
#include "simulation/entities/world_entities.h"
#include "simulation/io/world_io.h"
#include "simulation/io/world_prediction.h"
#include "worldview/views/world_view_preloader.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {
namespace {

// An entity is turned to where it looks, or else where it is going.
glm::quat RotationOf(const Entity& entity) {
    const FVector facing = entity.Facing();
    const FVector way =
        facing.HasMagnitude() ? facing : entity.TargetPosition() - entity.Position();
    // An entity that looks nowhere and has arrived has no way to turn to, so it gets the rotation
    // that turns nothing.
    return way.HasMagnitude() ? WorldViewUtils::ToRotationY(way) : glm::quat(1, 0, 0, 0);
}

}  // namespace

void WorldView::Inject(Container& scope) {
    scope_ = &scope;
    scope.Get(world_, assets_, pool_);
    // The UI may be absent, unlike the three above; Init then goes without cover and preloading.
    scope.Find(ui_);
}

void WorldView::OnInjected() {
    // Playing again waits a frame, and TryPlay looks at the lock once more, as somebody may have
    // taken a new pause by then.
    pauseLock_.FullyReleased = [this] { StartRoutine(PlayAgain()); };
    StartRoutine(Init());
}

// The match is covered until it has caught up with the other players and is seen as it is now.
Routine WorldView::Init() {
    const QZUITransitionLockPtr cover = Preload && ui_ ? ui_->Transitions().Show() : nullptr;
    if (cover) {
        cover->FastForward();  // the camera has no place yet
        auto& preloader = Object().Add<WorldViewPreloader>();
        scope_->Inject(preloader);
        co_await preloader.StartPreload();
        preloader.Remove();
    }
    while (!world_->IO->CaughtUpToLive()) {
        co_await NextFrame{};
        // The match can end before it has caught up; ready_ then stays false and nothing is ever
        // played.
        if (world_->HasEnded()) co_return;
    }
    ready_ = true;
    world_->IO->FramesPauseChanged.Add(Bind<&WorldView::OnFramesPaused>(this));
    TryPlay();
    // The cover is held by this routine, so two more frames pass beneath it while OnUpdate makes
    // the first views.
    for (int i = 0; i < 2; ++i) co_await NextFrame{};
}

void WorldView::TryPlay() {
    // Init and the release of a pause both end up here in either order; whichever comes last
    // starts the play, and a second call does nothing.
    if (!ready_ || playing_ || !pauseLock_.Unlocked()) return;
    playing_ = true;
    Logger::Info(GetHierarchicalPath(Object()) + " Play()");
    // Entities that exist already will not be announced, so they are noted by hand before
    // listening for new ones.
    for (const Ref<Entity>& entity : world_->Entities->Entities()) added_.push_back(entity);
    world_->Entities->Added.Add(Bind<&WorldView::OnEntityAdded>(this));
    PlayingChanged.Dispatch(true);
}

Routine WorldView::PlayAgain() {
    co_await NextFrame{};
    TryPlay();
}

std::shared_ptr<QZLockToken> WorldView::Pause() {
    std::shared_ptr<QZLockToken> pause = pauseLock_.Retain();
    // The lock is taken first, so whoever hears that playing has stopped cannot start it again
    // through TryPlay.
    if (playing_) StopPlaying();
    return pause;
}

void WorldView::StopPlaying() {
    playing_ = false;
    Logger::Info(GetHierarchicalPath(Object()) + " Pause()");
    world_->Entities->Added.Remove(Bind<&WorldView::OnEntityAdded>(this));
    added_.clear();
    // The map is emptied and each handler removed before the view goes, so that OnViewRemoved does
    // not erase from it during the loop.
    for (const auto& [uid, view] : std::exchange(views_, {})) {
        if (!view) continue;
        view->Removed.Remove(Bind<&WorldView::OnViewRemoved>(this));
        view->TakeAway();
    }
    PlayingChanged.Dispatch(false);
}

void WorldView::OnFramesPaused(bool paused) {
    // The member holds the only token of this pause, so setting it to null releases the lock and
    // leads to PlayAgain.
    framesPaused_ = paused ? Pause() : nullptr;
}

// A little slower than the match, so that the next frame rarely pulls anything back; and not for
// ever, when no frames come.
void WorldView::RunAhead(float passed) {
    constexpr float kMostAhead = 0.7f;
    constexpr float kPace = 0.9f;
    WorldPrediction& prediction = *world_->Prediction;
    if (prediction.PredictedDeltaTime.FloatValue() >= kMostAhead) return;
    // A frame of 0.020 seconds moves the prediction on by 0.018. The limit is checked before the
    // step, so the last one may pass it slightly.
    prediction.Predict(FixedNumber::FromUnreliable(passed * kPace));
}

void WorldView::OnDestroy() {
    // A token can outlive this view, and its release must not start a routine here any more.
    pauseLock_.FullyReleased = nullptr;
    if (world_) world_->Entities->Added.Remove(Bind<&WorldView::OnEntityAdded>(this));
    added_.clear();
}

// --- Views

EntityView* WorldView::Get(const Entity* entity) const {
    const auto found = entity ? views_.find(entity->Uid) : views_.end();
    return found == views_.end() ? nullptr : found->second.Get();
}

void WorldView::OnUpdate() {
    // The list is taken whole, so entities added while views are being made wait for the next
    // update.
    for (const Ref<Entity>& entity : std::exchange(added_, {})) {
        // The entity may have gone in the time since it was noted.
        if (!entity->IsActive() || entity->NeedsRemoving) continue;
        try {
            Show(*entity);
        } catch (...) {  // a fault in one view leaves the others
            GetEngine().Report(entity->ToString(), std::current_exception());
        }
    }
}

void WorldView::Show(Entity& entity) {
    EntityView* view = MakeView(entity);
    if (!view) return;
    // Entered before Init, so that Get already finds the view while it is being set up. Added
    // comes last, as its listeners expect a view that knows its entity.
    views_[entity.Uid] = view;
    view->Removed.AddUnique(Bind<&WorldView::OnViewRemoved>(this));
    view->Init(entity);
    Added.Dispatch(*view);
}

void WorldView::OnViewRemoved(EntityView& view) {
    views_.erase(view.GetEntity()->Uid);
}

// Heroes always get a new one. A card may give its hero's shots a look of their own.
EntityView* WorldView::MakeView(Entity& entity) {
    if (entity.CharacterTemplate) {
        const auto& looks = WorldspaceUiOf(world_->Setup.Config);
        SceneObject* object = assets_->InstantiateInjected(
            assets_->Load<SceneObject>(looks.levelCharacterEntity()), &Object(),
            WorldViewUtils::ToVector3XZ(entity.Position()), RotationOf(entity));
        return object ? object->Get<EntityView>() : nullptr;
    }
    const Entity& root = entity.GetRootParent();
    // Only for what belongs to somebody else: a shot asks the gear of the hero at the root. If
    // that gives no view, its own template decides below.
    if (&root != &entity && root.Gear) {
        EntityView* own = TakeFromPool(root.Gear->GetPrototypeForEntity(entity), entity);
        if (own) return own;
    }
    EntityView* view = TakeFromPool(entity.Template.prototype(), entity);
    // Having no prototype is allowed and passes silently; one that gives no view is reported in
    // dev mode only.
    if (!view && entity.Template.prototype() && world_->Setup.DevMode()) {
        Logger::Error(ErrorCodes::Asset,
                      "EntityView not found for prototype of " + entity.ToString());
    }
    return view;
}

EntityView* WorldView::TakeFromPool(const ScenoAsset* prototype, const Entity& entity) {
    return pool_->TryGetC<EntityView>(prototype, WorldViewUtils::ToVector3XZ(entity.Position()),
                                      RotationOf(entity), &Object());
}

}  // namespace grindle
