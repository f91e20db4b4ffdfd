/*
 * Turns damage signals into a flash of the model and a cry. A hit leaves a colour and perhaps a
 * cry behind, and the next update picks them up, starts the clock and from then on writes the
 * flash strength into the materials until it is back at 0. Several hits between two updates make
 * one flash, in the colour of the last one. Without settings or a skin view no signal is attached,
 * so nothing ever flashes.
 */
#include "worldview/views/entity_damage_indicator.h"

#include "config/gameplay/abilities.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/gameplay_settings.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/render/colour_text.h"
#include "engine/render/stage/mesh_drawable.h"
#include "scenekit/signals/auto_signal_detach.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "worldview/views/entity_vfx_view.h"
#include "worldview/views/skin/entity_skin_view.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {
namespace {

const std::string& CryOf(const Entity& hero) {
    const EntityClassTemplate& kind = hero.TemplateClass();
    const FixedNumber health = hero.Health();
    const FixedNumber full = hero.MaxHealth();
    // With a full health of 1000, 329 gives voPainHigh, 500 gives voPainMid and 700 gives
    // voPainLow.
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
    auto* skinView = Object().Get<EntitySkinView>();
    if (!settings_ || !skinView) return;
    skinView->OnCreated.AddUnique(Bind<&EntityDamageIndicator::OnSkinViewCreated>(this));
    // A skin that is already there may have been announced before this listener was added, so its
    // meshes are collected now.
    if (skinView->Skin()) OnSkinViewCreated(*skinView);
    AutoSignalDetach::Get(*this).Add(entity.Abilities->PostReceiveDamage,
                                     Bind<&EntityDamageIndicator::OnPostReceiveDamage>(this));
}

// The flash is taken back, as the model is used again by others.
void EntityDamageIndicator::CleanUp() {
    // Has to come before skins_ is cleared, because Flash reaches the materials through that list.
    Flash(0);
    skins_.clear();
    isNew_ = false;
    cry_ = nullptr;
    isFlashing_ = false;
}

void EntityDamageIndicator::OnSkinViewCreated(EntitySkinView& view) {
    std::vector<SkinnedMeshRenderer*> skins;
    view.Skin()->FindAll(skins, SceneObject::Search::All);
    skins_.assign(skins.begin(), skins.end());
}

void EntityDamageIndicator::OnPostReceiveDamage(CastData& cast, CastDataTarget& target) {
    const AbilityOutput* output = cast.Output;
    if (output && output->damage && output->damage->displayMode == DamageDisplayMode::Hide) return;
    if (target.ReceivedDamage == 0) return;
    const Entity& hero = *target.Target;
    isNew_ = true;
    // Negative damage is healing. It returns before a cry is chosen, but a cry noted earlier in
    // the same frame stays.
    if (target.ReceivedDamage < 0) {
        colour_ = GetColorFromHexString(settings_->flashColorHeal);
        return;
    }
    const bool isFriend = hero.Team() == hooks_->UserTeam();
    colour_ = GetColorFromHexString(isFriend ? settings_->flashColorFriendly
                                             : settings_->flashColorOpponent);
    const Entity* user = hooks_->UserEntity();
    // The root parent is compared, so a hit by something that belongs to the user counts as his
    // own.
    if (user && (user == &hero || user == &cast.Producer->GetRootParent())) cry_ = &CryOf(hero);
}

void EntityDamageIndicator::OnUpdate() {
    if (std::exchange(isNew_, false)) React();
    if (!isFlashing_) return;
    since_ += GetEngine().time.delta;
    const float on = settings_->flashDurationOnSecs;
    const float fade = settings_->flashDurationFadeSecs;
    isFlashing_ = since_ < on + fade;
    float strength = 0;
    // With 0.1 s on and 0.3 s fade, the strength is 0.5 at 0.05 s, 0.5 again at 0.25 s, and 0 from
    // 0.4 s. A duration of 0 skips its branch, so there is no division by zero. The update that
    // ends the flash still writes the 0.
    if (since_ < on) {
        strength = since_ / on;
    } else if (isFlashing_) {
        strength = 1 - (since_ - on) / fade;
    }
    Flash(strength);
}

void EntityDamageIndicator::Flash(float strength) const {
    for (const Weak<SkinnedMeshRenderer>& skin : skins_) {
        // The renderers are held weakly, so those that are gone are skipped.
        if (skin) skin->OwnMaterial().flashColour = colour_.WithAlpha(colour_.a * strength);
    }
}

void EntityDamageIndicator::React() {
    // A hit during a flash starts it again from the beginning.
    since_ = 0;
    isFlashing_ = true;
    const std::string* cry = std::exchange(cry_, nullptr);
    auto* vfxView = Object().Get<EntityVfxView>();
    if (cry && vfxView) vfxView->PostVoiceEvent(*cry);
}

}  // namespace grindle
