#include "worldview/overlays/extra/stat_display_overlay.h"

#include "config/gameplay/entities.h"
#include "engine/container/container.h"
#include "foundation/text/char_array.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/level/nodes/area_nodes.h"
#include "simulation/level/nodes/objective_nodes.h"
#include "simulation/level/nodes/world_nodes.h"
#include "simulation/players/world_player.h"

namespace grindle {

void StatDisplayOverlay::Inject(Container& scope) {
    scope.Get(world_);
    for (const auto& node : world_->Nodes->AllNodes()) {
        const auto* scores = dynamic_cast<const LvlScoreStatNode*>(node.get());
        if (!scores) continue;
        for (const LevelNode* trigger : scores->Triggers()) {
            const auto* area = dynamic_cast<const LvlWithinAreaNode*>(trigger);
            if (area) withinAreasToTrack_.push_back(area);
        }
    }
}

void StatDisplayOverlay::Init() {
    PerEntityOverlayBase::Init();
    SetActiveIfExists(RootVisibility, false);
    if (teamColor) teamColor->Team = GetEntity()->Team();
}

glm::vec3 StatDisplayOverlay::GetWorldOffset() const {
    constexpr float DefaultWorldOffsetY = 3.5f;
    const auto& own = GetEntity()->Template.height;
    const float height =
        own ? ValueModifierUtils::GetModified(own, GetEntity()->Modifiers).FloatValue()
            : DefaultWorldOffsetY;
    return {0, height, 0};
}

void StatDisplayOverlay::OnLateUpdate() {
    PerEntityOverlayBase::OnLateUpdate();
    if (!GetEntity()) return;
    const int kills = GetEntity()->Owner.StatsTracker.GetKillsThisSpawn();
    SetActiveIfExists(RootVisibility, kills > 0);
    if (killsThisSpawn) killsThisSpawn->SetText(CharArray::CleanShared().WriteRaw(kills).View());
    if (timerImage) timerImage->SetFillAmount(TimeToStay());
}

float StatDisplayOverlay::TimeToStay() const {
    for (const LvlWithinAreaNode* area : withinAreasToTrack_) {
        const FixedNumber left = area->GetTimerForEntity(*GetEntity());
        if (left >= 0 && area->GetMaxTimer() > 0) return (left / area->GetMaxTimer()).FloatValue();
    }
    return 0;
}

}  // namespace grindle
