#include "worldview/overlays/flags/flag_overlay_creator.h"

#include <utility>

#include "app/pools/sceno_object_pooling.h"
#include "config/root/game_config.h"
#include "config/rules/ui_measures.h"
#include "gameui/root/game_root_ui.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {

void FlagOverlayCreator::Inject(Container& scope) {
    scope.Get(world_, hooks_, ui_, pool_);
}

const AbstractFlagOverlay* FlagOverlayCreator::Prototype(int team) const {
    if (flagOverlay) return flagOverlay;
    const auto& looks = OverlayUiOf(world_->Setup.Config);
    const bool isOurs = team == hooks_->UserOrSpectateTeam();
    const SceneObject* prototype =
        pool_->Load(isOurs ? looks.flagOverlayPlayerTeam() : looks.flagOverlayEnemyTeam());
    return prototype ? prototype->Get<AbstractFlagOverlay>() : nullptr;
}

void FlagOverlayCreator::Init(EntityView& producerView) {
    RemoveOverlay();
    carrier_ = producerView.GetEntity();
    SceneObject& layer = ui_->BottomLayer();
    AbstractFlagOverlay* overlay = pool_->TryGetC(Prototype(carrier_->Team()), &layer);
    if (!overlay) return;
    SetParentLocal(overlay->Object(), layer);
    overlay_ = overlay->Object().Get<PooledScenoObject>();
    overlay->SetEntity(producerView);
}

void FlagOverlayCreator::OnUpdate() {
    if (carrier_ && carrier_->IsDead()) RemoveOverlay();
}

void FlagOverlayCreator::RemoveOverlay() {
    carrier_ = nullptr;
    const PooledReference overlay = std::exchange(overlay_, {});
    if (overlay.Target()) overlay.Target()->Object().Get<AbstractFlagOverlay>()->Drop();
}

}  // namespace grindle
