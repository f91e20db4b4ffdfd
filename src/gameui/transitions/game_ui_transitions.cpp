/*
 * Puts the cover that a record names inside one outer cover and hands out a lock on the outer one,
 * so that the lock stays good while the covers within change.
 */
#include "gameui/transitions/game_ui_transitions.h"

#include "app/assets/game_asset_loader.h"
#include "app/config/game_config_handle.h"
#include "config/rules/ui_measures.h"
#include "gameui/transitions/ui_transition_transitioner.h"

namespace grindle {

void GameUiTransitions::Inject(Container& scope) {
    scope.Get(assets_, gameConfig_);
}

QZUITransitionLockPtr GameUiTransitions::ShowTransitionable(const ScenoAsset* asset) {
    const auto* prototype = assets_->Load<QZUITransition>(asset);
    if (!prototype) return Show();
    RegisterTransitionType(
        assets_->Load<SceneObject>(UiCommonOf(gameConfig_->Data()).transitionTransitioner()), NAME);
    QZUITransition& shown = TryShow(NAME);
    QZUITransitionLockPtr lock = shown.Retain();
    // A cover that is up already may be another one than the record names.
    auto* transitioner = dynamic_cast<UITransitionTransitioner*>(&shown);
    // Comparing the ids first avoids creating a cover that TransitionTo would turn down and that
    // would then stay unused under the outer one.
    if (transitioner && transitioner->ActiveTransitionAsset() != asset->id) {
        auto* cover = assets_->InstantiateInjected(prototype, &transitioner->Object());
        cover->Object().SetActive(true);
        transitioner->TransitionTo(*cover, asset->id);
    }
    return lock;
}

}  // namespace grindle
