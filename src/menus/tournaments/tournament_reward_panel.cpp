#include "menus/tournaments/tournament_reward_panel.h"

#include "config/meta/rewards.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void TournamentRewardPanel::Populate(const RewardTemplate* reward) const {
    const bool hasBox = reward && box && box->Populate(*reward);
    const Money* first = reward && !reward->monies.empty() ? reward->monies[0].Get() : nullptr;
    SetActiveIfExists(box, hasBox);
    SetActiveIfExists(money, !hasBox && first);
    if (money && !hasBox && first) money->Set(*first);
    Object().SetActive(hasBox || first);
}

}  // namespace grindle
