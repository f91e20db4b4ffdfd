#include "meta/profile/player_dailies.h"

#include "config/rules/bonuses.h"
#include "meta/economy/gacha_boxes_system.h"
#include "meta/economy/rewarding_group.h"
#include "meta/profile/player_profile.h"

namespace grindle {

std::shared_ptr<RewardingGroup> PlayerDailies::TryClaimMatchWinDaily(
    const ValueModifiers& modifiers) {
    const auto& meta = Profile().Config().metaConfig;
    const FirstWinBonusConfig* bonus = meta ? meta->firstWinBonus.Get() : nullptr;
    const GachaBoxTemplate* box = bonus ? bonus->gachaBox() : nullptr;
    const int64_t now = Profile().NowMs();
    if (!box || !IsFirstWinBonusDue(*bonus, Read().lastFirstWinBonusTime, now)) {
        return nullptr;
    }
    auto rewards = std::make_shared<RewardingGroup>(Profile());
    Data().lastFirstWinBonusTime = now;
    GachaBoxesSystem::ClaimGachBox(*box, &modifiers, *rewards);
    return rewards;
}

void PlayerDailies::DebugResetTimers() {
    Data().lastFirstWinBonusTime = 0;
}

void PlayerDailies::CorrectTimes(const ClockStep& step) {
    const int64_t last = Read().lastFirstWinBonusTime;
    if (last > 0) Data().lastFirstWinBonusTime = step.Correct(last);
}

}  // namespace grindle
