#include "match/lessons/control_tutorials.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "gameui/root/root_ui.h"
#include "match/runtime/world_view_utils.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/entity_ultimate_charge.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_character_input.h"
#include "simulation/entities/entity_control_zone.h"
#include "simulation/entities/entity_position.h"
#include "simulation/level/level_scores.h"
#include "simulation/level/nodes/tutorial_nodes.h"
#include "simulation/level/nodes/world_nodes.h"

namespace grindle {

// --- Aim

void AimTutorial::OnStart() {
    LessonStep::OnStart();
    if (landScapeAdvicePrototype) {
        GetEngine().Instantiate(*landScapeAdvicePrototype, Object().Parent());
    }
}

void AimTutorial::Watch(Entity& hero) {
    const auto onHit = Bind<&AimTutorial::OnProducedDamage>(this);
    hero_ = hero;
    hits_ = Connection(hero.Abilities->PostProducedDamage, onHit);
    shotsHit_ = Connection(hero.Abilities->ChildPostProducedDamage, onHit);
}

bool AimTutorial::IsDone(Entity& hero) {
    constexpr float kSecondsRequired = 1;
    if (hero_.Get() != &hero) Watch(hero);
    const auto* controls = hero.ControlInput;
    if (controls && controls->ActiveAimingWeapon != WeaponTypeAssignment::None) {
        secondsAiming_ += GetEngine().time.delta;
    }
    return hasHit_ && secondsAiming_ >= kSecondsRequired;
}

// --- Walk

void MoveTutorial::Inject(Container& scope) {
    LessonStep::Inject(scope);
    scope.Get(floor_);
}

void MoveTutorial::OnStart() {
    LessonStep::OnStart();
    if (!ring) return;
    shownRing_ =
        &GetEngine().Instantiate(*ring, place, ring->transform.Rotation(), &floor_->Object());
}

void MoveTutorial::OnDestroy() {
    if (shownRing_) shownRing_->Destroy();
}

bool MoveTutorial::IsDone(Entity& hero) {
    ShowHint(hero.Positioning->MovementDirectionIsMoving());
    const glm::vec3 at = WorldViewUtils::ToVector3XZ(hero.Position());
    return glm::distance(at, place) <= radius;
}

void MoveTutorial::ShowHint(bool walks) {
    const float delta = GetEngine().time.delta;
    secondsWalking_ =
        walks ? std::min(std::max(secondsWalking_, 0.0f) + delta, DRAGGING_TIME_REQUIRED)
              : std::max(secondsWalking_ - delta, -SHOW_AGAIN_AFTER_NO_DRAG);
    if (secondsWalking_ >= DRAGGING_TIME_REQUIRED) SetActiveIfExists(moveTutorial, false);
    if (secondsWalking_ <= -SHOW_AGAIN_AFTER_NO_DRAG) SetActiveIfExists(moveTutorial, true);
}

// --- Ultimate and zones

bool UltimateTutorial::IsDone(Entity& hero) {
    return hero.UltimateCharge && hero.UltimateCharge->Active();
}

bool ZoneTutorial::IsDone(Entity& hero) {
    const auto* lesson = world_->Nodes->FindNodeType<LvlTutorialControlZonesNode>();
    if (!lesson) return false;
    const EntityControlZone* zone = second ? lesson->SecondControlZone : lesson->FirstControlZone;
    return zone && zone->OwningTeam() == hero.Team();
}

bool ScoreTutorial::IsDone(Entity& hero) {
    return world_->Scores->GetTeamScore(hero.Team()) >= points;
}

}  // namespace grindle
