/*
 * Keeps a row of pips in step with the combo effect of an entity. OnUpdate asks for the effect
 * each time, rebuilds the row when the cap differs from the number of pips, and repaints only when
 * the count has changed.
 */
#include "worldview/overlays/extra/combo_counter_view.h"

#include <utility>

#include "app/assets/game_asset_loader.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/effects/combo_counter_effect.h"

namespace grindle {

void ComboCounterViewElement::SetEnabled(bool enabled) const {
    SetAllActive(enabled, toEnable);
    if (enableSequence) enableSequence->OnTriggerSequence();
}

void ComboCounterView::Inject(Container& scope) {
    scope.Get(assets_);
}

void ComboCounterView::Init(Entity& entity, EntityView&) {
    CleanUp();
    HideIfParented(prototype);
    if (container && prototype) entity_ = entity;
}

void ComboCounterView::CleanUp() {
    entity_ = nullptr;
    MakePips(0);
}

void ComboCounterView::OnUpdate() {
    const auto* combo = ComboCounterUtils::FindFirstEffectComponent(entity_);
    const int most = combo ? combo->GetMaximumCap() : 0;
    // Without a combo the cap is 0, which clears the row.
    if (static_cast<int>(counterList_.size()) != most) MakePips(most);
    // shown_ takes the new count before Show reads it.
    if (combo && std::exchange(shown_, combo->GetCounter()) != combo->GetCounter()) Show(shown_);
}

void ComboCounterView::MakePips(int count) {
    for (const auto* pip : std::exchange(counterList_, {})) pip->Object().Destroy();
    for (int i = 0; i < count; ++i) {
        counterList_.push_back(assets_->InstantiateInjected(prototype, container));
        counterList_.back()->Object().SetActive(true);
    }
    SetAllActive(false, enabledWhenAtCap);
    // No count equals -1, so fresh pips are painted even when the combo stands at 0.
    shown_ = -1;
}

void ComboCounterView::Show(int count) {
    for (size_t i = 0; i < counterList_.size(); ++i) {
        // With a count of 2 and a cap of 3, the first two pips are on and the third is off.
        counterList_[i]->SetEnabled(static_cast<int>(i) < count);
    }
    SetAllActive(count == static_cast<int>(counterList_.size()), enabledWhenAtCap);
}

}  // namespace grindle
