/*
 * Arranges the parts of an effect around the caster, the point aimed for and the target. Both
 * forms of Init begin by hiding the parts, so a reused effect shows nothing of its last cast, and
 * then show those that apply. OnLateUpdate moves the caster's parts and the line along if
 * trackProducer is set, and disabling hides the parts again.
 */
#include "worldview/views/ability_vfx.h"

#include <glm/geometric.hpp>

#include "config/gameplay/abilities.h"
#include "engine/container/container.h"
#include "simulation/combat/cast_data.h"
#include "worldview/views/entity_view.h"
#include "worldview/views/world_view.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {
namespace {

constexpr glm::vec3 kMuzzleOffset{0, 0.85f, 0};
constexpr glm::vec3 kChestHeight{0, 1, 0};

// Up stands in when there is no way along the ground, as a zero vector cannot be normalized: (3,
// 0, 4) gives (0.6, 0, 0.8), and an offset of zero gives (0, 1, 0).
glm::vec3 DirectionTo(glm::vec3 offset) {
    return offset.x == 0 && offset.z == 0 ? glm::vec3(0, 1, 0) : glm::normalize(offset);
}

void Show(SceneObject* part, glm::vec3 position, const glm::quat& rotation) {
    if (!part) return;
    part->transform.SetPose(position, rotation);
    part->SetActive(true);
}

}  // namespace

void AbilityVfx::Inject(Container& scope) {
    scope.Get(worldView_);
}

void AbilityVfx::HideParts() {
    for (SceneObject* part : {producerVfx, muzzleVfx, targetPositionVfx, targetEntityVfx, hitVfx}) {
        if (part) part->SetActive(false);
    }
    if (line) line->Object().SetActive(false);
}

void AbilityVfx::Init(EntityView& producerView) {
    HideParts();
    producerView_ = &producerView;
    // Cleared before the parts are placed, or a reused effect would still point along its last
    // cast.
    way_ = {};
    if (unparent) Object().SetParent(&worldView_->Object());  // the effect ends with the match
    PositionProducerVfxs();
    if (teamColoring) teamColoring->Team = producerView.GetEntity()->Team();
}

void AbilityVfx::Init(const CastData& cast, FVector way, EntityView& producerView,
                      EntityView* targetView) {
    Init(producerView);
    // Set only now, because the Init above clears it; hence the caster's parts are placed a second
    // time.
    way_ = way;
    PositionProducerVfxs();
    const glm::vec3 producer = producerView.Object().transform.Position();
    const glm::vec3 point = WorldViewUtils::ToVector3XZ(cast.TargetPosition);
    Show(targetPositionVfx, point, WorldViewUtils::LookAlong(-DirectionTo(point - producer)));
    if (targetView) {
        const glm::vec3 target = targetView->Object().transform.Position();
        const glm::vec3 back = DirectionTo(producer - target);
        Show(targetEntityVfx, target, WorldViewUtils::LookAlong(back));
        // Half a unit towards the caster and one up: with the caster at (0, 0, 0) and the target
        // at (4, 0, 0) it is (3.5, 1, 0).
        Show(hitVfx, target + back * 0.5f + kChestHeight, WorldViewUtils::LookAlong(back));
    }
    EntityView* first = worldView_->Get(cast.FirstTarget());
    if (line && first) {
        line->Object().SetActive(true);
        line->Init(producerView, first);
    }
    if (cast.Ability) FitControls(cast, point);
}

void AbilityVfx::FitControls(const CastData& cast, glm::vec3 point) {
    const float distance = cast.GetModified(cast.Ability->distance).FloatValue();
    for (const VfxControl& control : controls) {
        if (!control.Target) continue;
        Transform& transform = control.Target->transform;
        glm::vec3 scale = control.DistanceScale * distance;
        // An axis with 0 gets 1, so that the part does not go flat: (0, 0, 0.5) at distance 6
        // gives (1, 1, 3).
        for (int axis = 0; axis < 3; ++axis) {
            if (scale[axis] == 0) scale[axis] = 1;
        }
        transform.SetLocalScale(scale);
        if (!control.Aim) continue;
        const glm::vec3 way = point - transform.Position();
        transform.SetRotation(WorldViewUtils::LookAlong(DirectionTo(way)));
    }
}

void AbilityVfx::OnLateUpdate() {
    if (!trackProducer || !producerView_ || !producerView_->GetEntity()) return;
    PositionProducerVfxs();
    if (line) line->UpdatePositioning();
}

void AbilityVfx::PositionProducerVfxs() {
    const Transform& producer = producerView_->Object().transform;
    // The way of the cast goes first, then the entity's facing, and last the way the view itself
    // is turned.
    const FVector way = way_.HasMagnitude() ? way_ : producerView_->GetEntity()->Facing();
    const glm::vec3 forward =
        way.HasMagnitude() ? WorldViewUtils::ToVector3XZ(way) : producer.Forward();
    const glm::quat rotation = WorldViewUtils::LookAlong(DirectionTo({forward.x, 0, forward.z}));
    Show(producerVfx, producer.Position(), rotation);
    Show(muzzleVfx, producer.Position() + forward + kMuzzleOffset, rotation);
}

}  // namespace grindle
