/*
 * Puts the overlays that the level's ruleset lists over each hero whose view is added. While the
 * user has no team, heroes are only noted by their Uid, and OnUpdate makes up for them once he has
 * one. Overlays come from the pool, which is filled beforehand according to the number of players.
 */
#include "worldview/overlays/per_entity_overlay_factory.h"

#include <utility>

#include "config/gameplay/level_rules.h"
#include "foundation/utils/lists.h"
#include "gameui/root/root_ui.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/world_entities.h"
#include "simulation/players/world_players.h"
#include "worldview/overlays/per_entity_overlay_base.h"
#include "worldview/overlays/pooled_overlays.h"
#include "worldview/views/world_view.h"

namespace grindle {

void PerEntityOverlayFactory::Inject(Container& scope) {
    scope.Get(world_, worldView_, ui_, goPool_);
}

void PerEntityOverlayFactory::OnInjected() {
    worldView_->Added.Add(Bind<&PerEntityOverlayFactory::OnEntityViewAdded>(this));
    const int players = OverlaysToPrePool(*world_->Rules);
    for (const ScenoAsset* overlay : world_->Setup.Ruleset.uiPerEntityOverlays()) {
        goPool_->PrePool(overlay, players, players);
    }
}

// Whoever joins a match that is under way has seen its heroes before he has a team.
void PerEntityOverlayFactory::OnUpdate() {
    if (without_.empty() || world_->Players->UserTeam() == 0) return;
    // The list is emptied first, because OnEntityViewAdded changes without_ while this loop still
    // needs the noted heroes. One who has no view now is dropped, and gets his overlays when his
    // view is added.
    const std::vector<int> without = std::exchange(without_, {});
    for (const Ref<Entity>& entity : world_->Entities->Entities()) {
        EntityView* view = Contains(without, entity->Uid) ? worldView_->Get(entity) : nullptr;
        if (view) OnEntityViewAdded(*view);
    }
}

void PerEntityOverlayFactory::OnEntityViewAdded(EntityView& view) {
    const Entity& entity = *view.GetEntity();
    if (entity.Parent() || !entity.CharacterTemplate) return;
    // Erasing before noting keeps each Uid in the list once at most, even if the hero's view comes
    // and goes several times.
    std::erase(without_, entity.Uid);
    if (world_->Players->UserTeam() == 0) return without_.push_back(entity.Uid);
    SceneObject& layer = ui_->GameUi().BottomLayer();
    for (const ScenoAsset* asset : world_->Setup.Ruleset.uiPerEntityOverlays()) {
        const PooledScenoObject* made = goPool_->TryGet(goPool_->Load(asset), &layer);
        // An overlay that the pool cannot give is passed over, and the others still come.
        if (!made) continue;
        SetParentLocal(made->Object(), layer);
        const bool isUser = &entity == world_->Players->UserEntity();
        if (!isUser) made->Object().SetSiblingIndex(0);  // behind his own name
        if (auto* overlay = made->Object().FindFirst<IPerEntityOverlay>()) overlay->SetEntity(view);
    }
}

}  // namespace grindle
