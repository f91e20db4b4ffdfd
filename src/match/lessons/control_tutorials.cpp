/*
 * Decides for each lesson step whether the user's hero has done what it teaches. LessonStep calls
 * IsDone from its update, and only with an active hero, so the time counted here stands still
 * without one. Aiming and scoring also listen to signals of the match; their handlers only note a
 * hit or a score, and the next IsDone judges it. Once a step has answered true, it is not asked
 * again.
 */
#include "match/lessons/control_tutorials.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "gameui/root/root_ui.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/combat/cast_data.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/entity_ultimate_charge.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_character_input.h"
#include "simulation/entities/entity_control_zone.h"
#include "simulation/entities/entity_position.h"
#include "simulation/level/level_payload_manager.h"
#include "simulation/level/level_scores.h"
#include "simulation/level/nodes/flag_node.h"
#include "simulation/level/nodes/tutorial_nodes.h"
#include "simulation/level/nodes/world_nodes.h"
#include "simulation/players/world_players.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {

// --- Aim

void AimTutorial::OnStart() {
    LessonStep::OnStart();
    if (landScapeAdvicePrototype) {
        GetEngine().Instantiate(*landScapeAdvicePrototype, Object().Parent());
    }
}

// Ties the step to this hero. Hits and aiming time are not reset, so what he did before carries
// over to a new hero.
void AimTutorial::Watch(Entity& hero) {
    const auto onHit = Bind<&AimTutorial::OnProducedDamage>(this);
    hero_ = hero;
    hits_ = Connection(hero.Abilities->PostProducedDamage, onHit);
    // Damage reported by this second signal runs through the same handler and adds to the same
    // count.
    shotsHit_ = Connection(hero.Abilities->ChildPostProducedDamage, onHit);
}

// Who only taps fires to where his hero looks.
void AimTutorial::LookThere(const Entity& hero) const {
    constexpr FixedNumber kSeconds = FixedNumber::FromTwoDecimal(50);
    const FVector way = WorldViewUtils::ToVectorXZ(place) - hero.Position();
    // A hero who stands right on the place gives a way without length, which has no direction to
    // normalize.
    if (hero.ControlInput && way.HasMagnitude()) {
        hero.ControlInput->SetUserAim(way.Normalized(), kSeconds);
    }
}

// A hit counts on enemies: the hero's own wounds are no targets.
void AimTutorial::OnProducedDamage(CastData&, CastDataTarget& target) {
    if (hero_ && target.Target && target.Target->Team() != hero_->Team()) ++hitCount_;
}

bool AimTutorial::IsDone(Entity& hero) {
    constexpr float kSecondsRequired = 1;
    constexpr int kOften = 3;
    // True on the first call, too, since hero_ starts empty.
    if (hero_.Get() != &hero) {
        Watch(hero);
        LookThere(hero);
    }
    const auto* controls = hero.ControlInput;
    if (controls && controls->ActiveAimingWeapon != WeaponTypeAssignment::None) {
        secondsAiming_ += GetEngine().time.delta;
    }
    // Three hits are enough by themselves. With one or two he must also have aimed for a second in
    // all: one hit and 0.6 seconds leave the step open.
    return hitCount_ >= kOften || (hitCount_ > 0 && secondsAiming_ >= kSecondsRequired);
}

// --- Walk

void MoveTutorial::Inject(Container& scope) {
    LessonStep::Inject(scope);
    scope.Get(floor_);
}

void MoveTutorial::OnStart() {
    LessonStep::OnStart();
    if (!ring) return;
    // The ring hangs under the floor and not under this step, so it does not go with the step's
    // object; OnDestroy has to remove it.
    shownRing_ =
        &GetEngine().Instantiate(*ring, place, ring->transform.Rotation(), &floor_->Object());
}

void MoveTutorial::OnDestroy() {
    if (shownRing_) shownRing_->Destroy();
}

bool MoveTutorial::IsDone(Entity& hero) {
    // The hint is updated before the distance is judged, so it follows the hero in each call.
    ShowHint(hero.Positioning->MovementDirectionIsMoving());
    const glm::vec3 at = WorldViewUtils::ToVector3XZ(hero.Position());
    return glm::distance(at, place) <= radius;
}

void MoveTutorial::ShowHint(bool walks) {
    const float delta = GetEngine().time.delta;
    // Above 0 he walks, below 0 he stands. Walking starts from 0 at the least, so 0.5 seconds hide
    // the hint however long he stood. Standing counts down from where walking ended: from 0.5 to
    // -2 it takes 2.5 seconds until the hint is back. Between the two limits the hint stays as it
    // is.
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
    // Without the lesson's node or its zone the step stays open.
    const auto* lesson = world_->Nodes->FindNodeType<LvlTutorialControlZonesNode>();
    if (!lesson) return false;
    const EntityControlZone* zone = second ? lesson->SecondControlZone : lesson->FirstControlZone;
    if (!zone) return false;
    // Friends may take the first one without him. The lesson then goes on, and so does its list.
    if (!second && lesson->CurrentControlZone != zone) return true;
    // One visit is remembered, so he may be elsewhere when the zone falls to his team.
    hasBeenThere_ |= zone->WithinZoneRadius(hero);
    return hasBeenThere_ && zone->OwningTeam() == hero.Team();
}

void ScoreTutorial::OnInjected() {
    flag_ = world_->Nodes->FindNodeType<LvlPickupFlagSpawnNode>();
    cart_ = world_->FindComponent<LevelPayloadManager>();
    scores_ = Connection(world_->Scores->TeamScoreChanged,
                         Bind<&ScoreTutorial::OnTeamScoreChanged>(this));
}

// In a level with a cart only the cart counts, and the flag is not looked at. Otherwise the flag
// must be carried by his own team within 8 of him; he may be the carrier himself.
bool ScoreTutorial::IsByObjective(const Entity& hero) const {
    constexpr FixedNumber kWithCarrier = FixedNumber::FromInt(8);
    if (cart_) return cart_->KartControlZone().WithinZoneRadius(hero);
    const Entity* carrier = flag_ ? flag_->CarryingEntity() : nullptr;
    return carrier && carrier->Team() == hero.Team() &&
           carrier->Position().InRange(hero.Position(), kWithCarrier);
}

void ScoreTutorial::OnTeamScoreChanged(int team, int score) {
    constexpr FixedNumber kSeconds = FixedNumber::FromInt(2);
    // The place was noted by an earlier IsDone, so the score may come a little later. Last there
    // at 10, a score at 11.5 counts and one at 12 does not. A negative lastThere_ means that he
    // was never there.
    const bool wasThere = lastThere_ >= 0 && world_->Time() - lastThere_ < kSeconds;
    hasScored_ |= score > 0 && team == world_->Players->UserTeam() && wasThere;
}

bool ScoreTutorial::IsDone(Entity& hero) {
    // Friends may have pushed the cart past its mark without him, and at the end of the line the
    // enemies hold it up for long: who stays beside it has learnt enough.
    constexpr float kSecondsByCart = 12;
    if (IsByObjective(hero)) {
        lastThere_ = world_->Time();
        // The seconds add up over several visits; leaving the cart does not set them back.
        if (cart_) secondsByCart_ += GetEngine().time.delta;
    }
    return hasScored_ || secondsByCart_ >= kSecondsByCart;
}

}  // namespace grindle
