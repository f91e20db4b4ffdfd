/*
 * Keeps a mark for each cooldown-bound state of the user's hero, and answers a try at a weapon on
 * cooldown with a sound and a warning. Setup hides the prototype and the warning, subscribes to
 * both signals and ties the follow rectangle to the hero's view. Late updates then add missing
 * marks and hand each its state by index. The panel serves a single view: it destroys itself once
 * that view changes, ends or is gone.
 */
#include "match/hud/abilities/abilities_hud.h"

#include "app/assets/game_asset_loader.h"
#include "match/runtime/match_signals.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/core/world.h"
#include "simulation/level/level_rules.h"
#include "uikit/tracking/qz_ui_world_tracker.h"
#include "worldview/views/entity_view.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {

void AbilitiesHud::Inject(Container& scope) {
    MatchPanel::Inject(scope);
    scope.Get(assets_, tried_);
}

void AbilitiesHud::OnInjected() {
    HideIfParented(cooldownsPrototype);
    SetActiveIfExists(abilityOnCooldownWarning, false);
    hooks_->UserEntityViewChanged.Add(Bind<&AbilitiesHud::OnUserEntityViewChanged>(this));
    tried_->Add(Bind<&AbilitiesHud::OnUserTriedWeaponOnCooldown>(this));
    FollowHero();
}

void AbilitiesHud::OnDestroy() {
    // Null until Inject has run; OnInjected has then added no handlers that need taking off.
    if (!tried_) return;
    hooks_->UserEntityViewChanged.Remove(Bind<&AbilitiesHud::OnUserEntityViewChanged>(this));
    tried_->Remove(Bind<&AbilitiesHud::OnUserTriedWeaponOnCooldown>(this));
}

void AbilitiesHud::FollowHero() const {
    EntityView* view = hooks_->UserEntityView();
    if (!entityFollow || !view) return;
    entityFollow->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    AddMissingComponent<QZUIWorldTracker>(entityFollow->Object())
        .Track(view->Object(), {0, 0}, entityFollowWorldOffset);
}

void AbilitiesHud::OnLateUpdate() {
    const EntityView* view = hooks_->UserEntityView();
    if (!view || view->HasEnded()) return Object().Destroy();
    const auto& states = view->GetEntity()->Abilities->CooldownBoundStates();
    // Marks are made on demand: with 1 mark and 3 states this adds 2, and later frames add none.
    while (cooldownsPrototype && cooldownRings_.size() < states.size()) {
        SceneObject* holder = cooldownsHolder ? cooldownsHolder : &Object();
        cooldownRings_.push_back(assets_->InstantiateInjected(cooldownsPrototype, holder));
    }
    for (size_t i = 0; i < cooldownRings_.size(); ++i) {
        cooldownRings_[i]->UpdateState(*states[i], i);
    }
}

void AbilitiesHud::OnUserTriedWeaponOnCooldown() {
    GetEngine().audio.Post("ability-cooldown");
    // The sound answers every try, the warning only those within the active time.
    if (world_->Rules->WithinActiveTime()) SetActiveIfExists(abilityOnCooldownWarning, true);
}

}  // namespace grindle
