/*
 * Fills one name plate with a player's name, level and avatar, and shows or hides the mark of the
 * best player; parts not set are skipped.
 */
#include "worldview/stage/round_results_name_display.h"

#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/players/world_player.h"

namespace grindle {

void RoundResultsNameDisplay::Populate(const WorldPlayer& profile, bool mvp) const {
    if (Name) Name->SetText(profile.Name());
    if (Level) Level->SetText(std::to_string(profile.PlayerTO().playerLevel));
    if (AvatarPanel) AvatarPanel->Populate(profile.PlayerTO().avatarId);
    SetActiveIfExists(MvpHolder, mvp);
}

}  // namespace grindle
