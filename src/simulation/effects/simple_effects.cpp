/*
 * Small effects that do their work when they are attached. The first two put something on the
 * carrier and take the same thing off in End. The cancelling one acts a single time, and the
 * display one only keeps two times for others to read.
 */
#include "simulation/effects/simple_effects.h"

#include "simulation/core/world.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/entity_character_input.h"

namespace grindle {

void ValueModiferEffect::SetParent(EffectGroup& group) {
    AbstractEntityEffect::SetParent(group);
    entity->Modifiers->Add(settings.modifiers);
}
void ValueModiferEffect::End() {
    entity->Modifiers->RemoveOnce(settings.modifiers);
}

void EntityVisualEffect::SetParent(EffectGroup& group) {
    AbstractEntityEffect::SetParent(group);
    if (!settings.visible) invisibility_ = entity->Effects->InvisibilityLock.Lock();
    const FixedNumber scale = GetModified(settings.scale);
    // A scale of one, zero or less takes no token, so scale_ stays as it was made.
    if (scale > 0 && scale != FixedNumber::One) {
        scale_ = entity->Effects->VisualScale.Multiply(scale);
    }
}
void EntityVisualEffect::End() {
    invisibility_.Release();
    scale_.Release();
}

void CancelEffect::SetParent(EffectGroup& group) {
    AbstractEntityEffect::SetParent(group);
    if (settings.cancelAim && entity->ControlInput) {
        entity->ControlInput->SetUserAim(FVector(), FixedNumber::Half);
    }
}

void BuffDisplayEffect::SetParent(EffectGroup& group) {
    AbstractEntityEffect::SetParent(group);
    const auto& push = group.Effect.pushPull;
    countsPush_ = settings.usePushPull && push && push->distance && push->speed;
    // A push of distance 6 at speed 3, both after modifiers, counts down from 2. Without a push
    // the life of the effect counts.
    totalTime_ = countsPush_ ? GetModified(push->distance) / GetModified(push->speed)
                             : GetModified(group.Effect.lifeTime);
    remainingTime_ = totalTime_;
}
void BuffDisplayEffect::Tick() {
    // The effect's time may have grown, when the same effect was given once more.
    const FixedNumber before = countsPush_ ? remainingTime_ : Parent->LifeLeft;
    remainingTime_ = FixedMath::Max(FixedNumber::Zero, before - World->TickDeltaTime());
    // The total follows upwards, so what remains is never more than it: 4 in total with 6 left
    // becomes 6.
    totalTime_ = FixedMath::Max(totalTime_, remainingTime_);
}

}  // namespace grindle
