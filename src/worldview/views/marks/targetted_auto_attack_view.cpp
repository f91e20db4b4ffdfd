/*
 * Shows the mark that the user's auto attack has put on an entity, with a ring for the time it has
 * left. Init looks for the effect group that the user gave, takes a ring from the pool and lets it
 * track that group. The ring then follows the view by itself and goes back to the pool when its
 * entity is dead or gone, while disabling the mark releases a ring that is still there.
 */
#include "worldview/views/marks/targetted_auto_attack_view.h"

#include <algorithm>
#include <utility>

#include "app/features/game_features.h"
#include "app/pools/sceno_object_pooling.h"
#include "config/gameplay/effects.h"
#include "engine/frame/engine.h"
#include "engine/math/rotation.h"
#include "engine/render/stage/camera.h"
#include "gameui/root/root_ui.h"
#include "gameui/utils/pictures.h"
#include "simulation/core/world.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/effects/targetted_auto_attack_effect.h"
#include "simulation/players/world_players.h"

namespace grindle {

// --- The ring

void WorldSpaceEffectLifeUIRing::Inject(Container& scope) {
    scope.Get(features_);
}

void WorldSpaceEffectLifeUIRing::Track(EntityView& entityView, EffectGroup& effectGroup) {
    entityView_ = &entityView;
    effectGroup_ = effectGroup;
}

void WorldSpaceEffectLifeUIRing::OnUpdate() {
    if (!effectGroup_ || !ring) return;
    if (!entityView_ || !entityView_->GetEntity() || entityView_->GetEntity()->IsDead()) {
        return PooledScenoObject::Release(&Object());
    }
    Transform& transform = Object().transform;
    if (const Camera* camera = GetEngine().stage.MainCamera()) {
        // Only the turn about the vertical axis is taken, so the ring faces with the camera but
        // does not tilt with it.
        const float turn = ToEuler(camera->Object().transform.Rotation()).y;
        transform.SetRotation(FromEuler({0, turn, 0}));
    }
    transform.SetPosition(entityView_->Position());
    const FixedNumber life =
        ValueModifierUtils::GetInitialValue(effectGroup_->Effect.lifeTime.Get());
    // With 3 left of a life of 4 this is 0.75, shown as 0.25 if rings fill up. The lower bound of
    // one keeps a life of 0 from dividing by zero.
    const float left =
        (effectGroup_->LifeLeft / FixedMath::Max(FixedNumber::One, life)).FloatValue();
    SetSmoothFillAmount(*ring, features_->Instance.UI_CooldownRingFillsUp ? 1 - left : left);
}

// --- The mark

void TargettedAutoAttackView::Inject(Container& scope) {
    scope.Get(world_, pool_, worldUi_);
}

EffectGroup* TargettedAutoAttackView::FindMarkOfUser(const Entity& marked) const {
    const Entity* user = world_->Players->UserEntity();
    const auto* attack = user ? user->Effects->FindEffect<TargettedAutoAttackEffect>() : nullptr;
    const EffectTemplate* tracker = attack ? attack->TrackerEffectTemplate() : nullptr;
    if (!tracker) return nullptr;
    for (const Ref<EffectGroup>& group : marked.Effects->Groups()) {
        // The template is compared by address, and the giver counts as well: the same mark from
        // another player does not match.
        if (&group->Effect == tracker && group->EffectGiver == user) return group.Get();
    }
    return nullptr;
}

void TargettedAutoAttackView::Init(EntityView& producerView) {
    EffectGroup* mark = FindMarkOfUser(*producerView.GetEntity());
    if (!mark) {
        // Without a mark of the user, the object goes back to its pool only if it is meant for him
        // alone; otherwise it stays, without a ring.
        if (showUserTrackedOnly) PooledScenoObject::Release(&Object());
        return;
    }
    auto* ring = pool_->TryGetC(worldUiPrototype, static_cast<SceneObject*>(nullptr));
    if (!ring) return;
    uiRing_ = ring->Object().Get<PooledScenoObject>();
    worldUi_->Add(&ring->Object());
    ring->Track(producerView, *mark);
}

void TargettedAutoAttackView::OnDisable() {
    const PooledReference ring = std::exchange(uiRing_, {});
    // The ring may have released itself before, so its target is checked first.
    if (ring.Target()) ring.Target()->Release();
}

}  // namespace grindle
