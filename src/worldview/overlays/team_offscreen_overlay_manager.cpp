/*
 * Decides who gets a bubble at the edge of the screen: mates of the user, neutral entities with a
 * control zone, and the flag or its carrier. The first two are added as their views come, while
 * the flag is looked up in each update because its carrier changes. Bubbles are taken from the
 * pool, kept in currentOverlays_ and given back in OnOverlayEnded.
 */
#include "worldview/overlays/team_offscreen_overlay_manager.h"

#include <utility>

#include "config/root/game_config.h"
#include "config/rules/ui_measures.h"
#include "gameui/root/game_root_ui.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity_revivable.h"
#include "simulation/entities/world_entities.h"
#include "simulation/level/nodes/flag_node.h"
#include "simulation/level/nodes/world_nodes.h"
#include "simulation/players/world_players.h"
#include "worldview/overlays/pooled_overlays.h"
#include "worldview/views/world_view.h"

namespace grindle {

void TeamOffscreenOverlayManager::Inject(Container& scope) {
    scope.Get(world_, worldView_, gameUi_, goPool_);
}

void TeamOffscreenOverlayManager::OnInjected() {
    worldView_->Added.Add(Bind<&TeamOffscreenOverlayManager::OnEntityViewAdded>(this));
    const int mates = world_->Rules->PlayersPerTeam() - 1;
    goPool_->PrePool(Look().teamMemberScreenBubble(), mates, mates);
    goPool_->PrePool(Look().objectiveOffScreenBubble(), 1, 1);
    teamChanged_ = Connection(world_->Players->TeamChanged,
                              Bind<&TeamOffscreenOverlayManager::OnTeamChanged>(this));
    flagNode_ = world_->Nodes->FindNodeType<LvlPickupFlagSpawnNode>();
}

const UIOverlayConfig& TeamOffscreenOverlayManager::Look() const {
    return OverlayUiOf(world_->Setup.Config);
}

void TeamOffscreenOverlayManager::LeaveOutObjectives() {
    // Set before the rebuild, since OnEntityViewAdded reads it; the flag's bubble ends there too,
    // and OnUpdate no longer brings it back.
    leavesOutObjectives_ = true;
    AddAllAnew();
}

void TeamOffscreenOverlayManager::OnUpdate() {
    // The rebuild comes before the flag, whose bubble it ends as well, so UpdateFlag can make a
    // new one in the same update.
    if (std::exchange(teamsChanged_, false)) AddAllAnew();
    if (flagNode_ && !leavesOutObjectives_) UpdateFlag();
}

// All bubbles are made anew when somebody changes sides: he must not be given away to those who
// were his mates.
void TeamOffscreenOverlayManager::AddAllAnew() {
    while (!currentOverlays_.empty()) OnOverlayEnded(*currentOverlays_.front());
    // Entities that have no view yet are left out here and come through Added.
    for (const Ref<Entity>& entity : world_->Entities->Entities()) {
        if (EntityView* view = worldView_->Get(entity)) OnEntityViewAdded(*view);
    }
}

void TeamOffscreenOverlayManager::OnEntityViewAdded(EntityView& view) {
    const Entity& entity = *view.GetEntity();
    const int team = world_->Players->UserTeam();
    if (entity.Parent() || team == 0) return;
    // Besides heroes, whatever has an EntityRevivable counts as a mate.
    const bool isMate = entity.CharacterTemplate || entity.GetComponent<EntityRevivable>();
    if (entity.Team() == team && isMate) {
        AddOverlay(view, Look().teamMemberScreenBubble());
    } else if (entity.Team() == 0 && entity.ControlZone && !leavesOutObjectives_) {
        AddOverlay(view, Look().objectiveOffScreenBubble());
    }
}

void TeamOffscreenOverlayManager::UpdateFlag() {
    const Entity* carrier = flagNode_->CarryingEntity();
    // When the flag is picked up, the view changes from the flag's to the carrier's, so the old
    // bubble ends and a new one is made. With the same view, or neither view nor bubble, nothing
    // happens.
    EntityView* view = worldView_->Get(carrier ? carrier : flagNode_->FlagEntity());
    if (view == (flagBubble_ ? flagBubble_->View() : nullptr)) return;
    // This also sets flagBubble_ to null, which is what remains if there is no view to follow.
    if (flagBubble_) OnOverlayEnded(*flagBubble_);
    if (view) flagBubble_ = AddOverlay(*view, Look().objectiveOffScreenBubble());
}

OffscreenEntityOverlay* TeamOffscreenOverlayManager::AddOverlay(EntityView& view,
                                                                const ScenoAsset* asset) {
    auto* overlay = TakeOverlay<OffscreenEntityOverlay>(*goPool_, asset, gameUi_->BottomLayer());
    if (!overlay) return nullptr;
    overlay->Ended.Add(Bind<&TeamOffscreenOverlayManager::OnOverlayEnded>(this));
    // The bubble keeps the address of this list and reads it in each update out of sight, so the
    // list must outlive its bubbles.
    overlay->Populate(view, currentOverlays_);
    overlay->Object().SetSiblingIndex(0);
    // New bubbles go to the front, and since Crowding counts only those behind, the newer one
    // gives way to the older.
    currentOverlays_.insert(currentOverlays_.begin(), overlay);
    return overlay;
}

void TeamOffscreenOverlayManager::OnOverlayEnded(OffscreenEntityOverlay& overlay) {
    // The bubble leaves the list and flagBubble_ before it goes back to the pool, so that neither
    // points at one that sleeps. AddAllAnew also relies on this: its loop ends only because each
    // call shortens the list.
    std::erase(currentOverlays_, &overlay);
    if (flagBubble_ == &overlay) flagBubble_ = nullptr;
    PooledScenoObject::Release(&overlay.Object());
}

}  // namespace grindle
