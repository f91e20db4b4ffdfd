/*
 * When it wakes, sorts the marked renderers under the root by their x: above worldcentreX into
 * teamColors[1], otherwise into teamColors[0], so the list needs both entries.
 */
#include "worldview/views/colour/auto_team_tint_assigner.h"

namespace grindle {

void AutoTeamTintAssigner::OnWake() {
    if (!teamTintObjectRoot) return;
    std::vector<AutoTeamTintAssignee*> marked;
    teamTintObjectRoot->FindAll(marked);
    for (const AutoTeamTintAssignee* each : marked) {
        const SceneObject& object = each->Object();
        const size_t side = object.transform.Position().x > worldcentreX ? 1 : 0;
        if (auto* renderer = object.Get<Drawable>())
            teamColors[side]->renderers.push_back(renderer);
    }
}

}  // namespace grindle
