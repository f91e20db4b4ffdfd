#include "meta/profile/player_level.h"

#include <algorithm>
#include <limits>

#include "config/rules/levels.h"
#include "config/transfer/profile_inventory.h"
#include "foundation/core/errors.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/rewards_system.h"
#include "meta/profile/player_heroes.h"
#include "meta/profile/player_profile.h"

namespace grindle {

// The level is stored as a currency, so that rewards and screens can treat it like one.
const CurrencyTemplate& PlayerLevel::LevelCurrency() const {
    const auto* currency = Profile().ConfigCache().GetCurrency(PlayerMonies::LEVEL_CURRENCY);
    if (!currency) throw Error("Can not find Player level currency playerLevel");
    return *currency;
}

int PlayerLevel::GetStoredLevel() const {
    return std::max(Profile().Monies.Get(&LevelCurrency()), 1);
}

int PlayerLevel::Level() {
    if (xp_ < 0) TryLevelUp();
    return GetStoredLevel();
}

int PlayerLevel::Xp() {
    if (xp_ < 0) TryLevelUp();
    return xp_;
}

const PlayerLevelTemplate* PlayerLevel::LevelTemplate() {
    const auto& levels = Profile().ConfigCache().PlayerLevels();
    // The game may have had more levels once.
    return levels.empty() ? nullptr : levels[std::min<size_t>(Level(), levels.size()) - 1];
}

const PlayerLevelTemplate* PlayerLevel::NextLevelTemplate() {
    const auto& levels = Profile().ConfigCache().PlayerLevels();
    const auto next = static_cast<size_t>(Level());
    return next < levels.size() ? levels[next] : nullptr;
}

int PlayerLevel::CalculateXP() const {
    int64_t sum = 0;
    for (const auto& hero : Profile().Heroes.GetHeroes()) {
        sum += Profile().Heroes.GetCumulativeHeroXP(hero->template_());
    }
    return static_cast<int>(std::min<int64_t>(sum, std::numeric_limits<int>::max()));
}

void PlayerLevel::TryLevelUp(RewardingGroup* group) {
    const int stored = GetStoredLevel();
    int level = 0;
    int xp = CalculateXP();
    UpdatePlayerLevelBasedOnXP(level, xp, Profile().ConfigCache());
    xp_ = xp;
    if (level < stored || Profile().ConfigCache().PlayerLevels().empty()) return;
    Profile().Monies.Set(&LevelCurrency(), level);
    for (int reached = stored + 1; reached <= level; ++reached) {
        const auto* row = Profile().ConfigCache().GetPlayerLevelTemplate(reached);
        if (!row) continue;
        RewardingGroup rewards(Profile());
        rewards.AddPlayerLevelingAtFinilization = false;
        RewardsSystem::ClaimRewards(row->rewards.Get(), nullptr, rewards);
        rewards.SendAnalytic(Profile().AnalyticalEvent, PlayerMonies::LEVEL_CURRENCY);
        if (group) group->AddPlayerLevelingReward(rewards);
    }
    Changed.Dispatch(*this);
}

void PlayerLevel::DebugResetStoredLevel() {
    Profile().Monies.Set(&LevelCurrency(), 1);
    Changed.Dispatch(*this);
}

}  // namespace grindle
