#include "worldview/overlays/flags/flag_point_scored_overlay.h"

#include <utility>

#include "config/root/game_config.h"
#include "config/rules/ui_measures.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/tweens/value_tween.h"
#include "scenekit/pools/pooled_sceno_object.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "worldview/views/world_signals.h"

namespace grindle {

void FlagPointScoredOverlay::Inject(Container& scope) {
    scope.Get(created_, world_);
}

// A point that decides the match does not fly: the score that it would fly to has gone by then.
void FlagPointScoredOverlay::Init(Entity& carryingEntity) {
    created_->Dispatch(carryingEntity, *this);
    if (!flight_) return Remove();
    if (startSequence) startSequence->OnTriggerSequence();
}

void FlagPointScoredOverlay::MoveTo(glm::vec3 position) {
    Stop();
    const auto& looks = OverlayUiOf(world_->Setup.Config);
    const Property<glm::vec3> place{this, [this] { return Object().transform.Position(); },
                                    [this](glm::vec3 at) { Object().transform.SetPosition(at); }};
    flight_ = GetEngine().tweens.Start(
        To(place, position, {.seconds = looks.pointScoredDuration, .ease = easeType}));
    flight_->onComplete.push_back([this] { Land(); });
}

void FlagPointScoredOverlay::OnUpdate() {
    if (flight_ && world_->HasEnded()) Land();
}

void FlagPointScoredOverlay::Land() {
    Complete.Dispatch();
    Remove();
}

void FlagPointScoredOverlay::Remove() {
    PooledScenoObject::Release(&Object());
}

void FlagPointScoredOverlay::OnPoolSleep() {
    Stop();
    Complete.RemoveAll();
}

void FlagPointScoredOverlay::Stop() {
    if (const TweenPtr flight = std::exchange(flight_, nullptr)) flight->Kill();
}

}  // namespace grindle
