#include "worldview/overlays/health_bar_overlay_factory.h"

#include "config/gameplay/entities.h"
#include "config/root/game_config.h"
#include "config/rules/ui_measures.h"
#include "gameui/root/root_ui.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/players/world_players.h"
#include "worldview/overlays/health_bar_overlay.h"
#include "worldview/overlays/health_bar_ring.h"
#include "worldview/overlays/pooled_overlays.h"
#include "worldview/views/world_view.h"

namespace grindle {

void HealthBarOverlayFactory::Inject(Container& scope) {
    scope.Get(world_, worldView_, worldUi_, ui_, goPool_);
}

void HealthBarOverlayFactory::OnInjected() {
    worldView_->Added.Add(Bind<&HealthBarOverlayFactory::OnEntityViewAdded>(this));
}

void HealthBarOverlayFactory::PrePool() {
    const int players = OverlaysToPrePool(*world_->Rules);
    goPool_->PrePool(Look().healthBarOverlay(), players, players);
    goPool_->PrePool(Look().healthBarOverlayForUser(), 1, 1);
}

const UIOverlayConfig& HealthBarOverlayFactory::Look() const {
    return OverlayUiOf(world_->Setup.Config);
}

void HealthBarOverlayFactory::OnEntityViewAdded(EntityView& view) {
    const Entity& entity = *view.GetEntity();
    const auto& healthBar = entity.TemplateClass().healthBar;
    if (!healthBar) return;
    if (ShouldCreateHealthbarHandle && !ShouldCreateHealthbarHandle(view)) return;
    if (healthBar->useRing) {
        const auto& looks = WorldspaceUiOf(world_->Setup.Config);
        auto* ring = worldUi_->AddPrototypeFromAsset<HealthBarRing>(looks.healthBarRing());
        if (ring) ring->Init(view);
        return;
    }
    const ScenoAsset* own = Look().healthBarOverlayForUser();
    const bool isUser = &entity == world_->Players->UserEntity() && goPool_->Load(own);
    SceneObject& layer = ui_->GameUi().BottomLayer();
    auto* bar =
        TakeOverlay<HealthBarOverlay>(*goPool_, isUser ? own : Look().healthBarOverlay(), layer);
    if (!bar) return;
    bar->SetEntity(view);
    if (!isUser) bar->Object().SetSiblingIndex(0);  // in a crowd the user's own is in front
}

}  // namespace grindle
