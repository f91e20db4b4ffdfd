#include "worldview/overlays/flags/flag_overlay.h"

#include <utility>

#include "app/pools/sceno_object_pooling.h"
#include "config/root/game_config.h"
#include "config/rules/ui_measures.h"
#include "gameui/root/game_root_ui.h"
#include "gameui/utils/pictures.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/level/nodes/flag_node.h"
#include "simulation/level/nodes/world_nodes.h"
#include "worldview/overlays/flags/flag_point_scored_overlay.h"
#include "worldview/overlays/pooled_overlays.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {

void FlagOverlay::Inject(Container& scope) {
    AbstractFlagOverlay::Inject(scope);
    scope.Get(hooks_, ui_, pool_);
    looks_ = &OverlayUiOf(world_->Setup.Config);
}

void FlagOverlay::Init() {
    AbstractFlagOverlay::Init();
    const EntityFlagsPickedUp* flags = FlagsPickedUp();
    flagNode_ = flags && !flags->FlagNodes.empty()
                    ? flags->FlagNodes.front()
                    : world_->Nodes->FindNodeType<LvlPickupFlagSpawnNode>();
    lastPercent_ = flagNode_ ? flagNode_->AccmulatedScore().FloatValue() : 0;
}

void FlagOverlay::OnLateUpdate() {
    AbstractFlagOverlay::OnLateUpdate();
    if (!GetEntity() || !flagNode_) return;
    if (flagNode_->IsFlagOnGround()) return Drop();
    const float percent = flagNode_->AccmulatedScore().FloatValue();
    if (pointFillImg) SetSmoothFillAmount(*pointFillImg, percent);
    Entity* carrier = flagNode_->CarryingEntity();
    if (!carrier) return;
    if (teamColor) teamColor->Team = carrier->Team();
    if (percent < std::exchange(lastPercent_, percent)) SpawnPoint(*carrier);
}

void FlagOverlay::SpawnPoint(Entity& carrier) {
    if (!IsPlaying() || hooks_->ShowsThePast) return;
    if (looks_->flagPointScoreJustUser && &carrier != hooks_->UserEntity()) return;
    auto* point = TakeOverlay<FlagPointScoredOverlay>(*pool_, looks_->flagOverlayPointScore(),
                                                      ui_->HudLayer());
    if (!point) return;
    const SceneObject& start = pointScoredPosition ? *pointScoredPosition : Object();
    point->Object().transform.SetPosition(start.transform.Position());
    point->Init(carrier);
}

}  // namespace grindle
