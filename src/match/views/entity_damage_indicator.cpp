/*
 * Makes an entity flash in a colour when it is hurt or healed, and lets it cry out when the user
 * is involved. OnPostReceiveDamage only stores the colour, the direction and the cry; the next
 * OnUpdate starts the flash through React and then writes the fading colour to the skin. Several
 * hits between two pictures thus give one flash, in the colour of the last.
 */
#include "match/views/entity_damage_indicator.h"

#include "config/gameplay/abilities.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/gameplay_settings.h"
#include "engine/animation/animator.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/render/colour_text.h"
#include "engine/render/stage/mesh_drawable.h"
#include "match/runtime/world_sceno_hooks.h"
#include "match/views/entity_vfx_view.h"
#include "scenekit/signals/auto_signal_detach.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"

namespace grindle {
namespace {

const std::string& CryOf(const Entity& hero) {
    const EntityClassTemplate& kind = hero.TemplateClass();
    const FixedNumber health = hero.Health();
    const FixedNumber full = hero.MaxHealth();
    // Of 1000 health, 300 left gives the high cry, 500 the mid one and 700 the low one.
    if (health < full * FixedNumber::FromTwoDecimal(33)) return kind.voPainHigh;
    if (health < full * FixedNumber::FromTwoDecimal(66)) return kind.voPainMid;
    return kind.voPainLow;
}

}  // namespace

void EntityDamageIndicator::Inject(Container& scope) {
    scope.Get(hooks_);
    settings_ = scope.Get<GameWorld>().Setup.Gameplay.characterAnimation.Get();
}

void EntityDamageIndicator::Init(Entity& entity) {
    animator_ = Object().Get<Animator>();
    skin_ = Object().Get<SkinnedMeshRenderer>();
    // Without the listener isNew_ stays false, so OnUpdate never reaches a missing setting or
    // skin. The animator may be missing: React checks it.
    if (!settings_ || !skin_) return;
    AutoSignalDetach::Get(*this).Add(entity.Abilities->PostReceiveDamage,
                                     Bind<&EntityDamageIndicator::OnPostReceiveDamage>(this));
}

void EntityDamageIndicator::OnPostReceiveDamage(CastData& cast, CastDataTarget& target) {
    const AbilityOutput* output = cast.Output;
    if (output && output->damage && output->damage->displayMode == DamageDisplayMode::Hide) return;
    if (target.ReceivedDamage == 0) return;
    const Entity& hero = *target.Target;
    isNew_ = true;
    // Healing comes as negative damage: -20 flashes in the heal colour, without a cry or the hit
    // animation.
    isHurt_ = target.ReceivedDamage > 0;
    if (!isHurt_) {
        colour_ = GetColorFromHexString(settings_->flashColorHeal);
        return;
    }
    const bool isFriend = hero.Team() == hooks_->UserTeam();
    colour_ = GetColorFromHexString(isFriend ? settings_->flashColorFriendly
                                             : settings_->flashColorOpponent);
    const Entity* user = hooks_->UserEntity();
    if (user && (user == &hero || user == &cast.Producer->GetRootParent())) cry_ = &CryOf(hero);
}

void EntityDamageIndicator::OnUpdate() {
    if (std::exchange(isNew_, false)) React();
    if (!isFlashing_) return;
    since_ += GetEngine().time.delta;
    const float on = settings_->flashDurationOnSecs;
    const float fade = settings_->flashDurationFadeSecs;
    // With 0.1 s on and 0.2 s fade, the strength is 0.5 at 0.05 s and again at 0.2 s. Past 0.3 s
    // it stays 0 and is written once more, which clears the flash. A duration of 0 skips its
    // branch, so nothing divides by it.
    isFlashing_ = since_ < on + fade;
    float strength = 0;
    if (since_ < on) {
        strength = since_ / on;
    } else if (isFlashing_) {
        strength = 1 - (since_ - on) / fade;
    }
    skin_->OwnMaterial().flashColour = colour_.WithAlpha(colour_.a * strength);
}

void EntityDamageIndicator::React() {
    // A hit during a flash starts it again from nothing.
    since_ = 0;
    isFlashing_ = true;
    if (isHurt_ && animator_) animator_->SetTrigger("onHit");
    const std::string* cry = std::exchange(cry_, nullptr);
    auto* vfxView = Object().Get<EntityVfxView>();
    if (cry && vfxView) vfxView->PostVoiceEvent(*cry);
}

}  // namespace grindle
