/*
 * Makes up the rewards that a tour screen shows after a match. RewardMatch opens a group for the
 * profile and fills it in a fixed order: hero experience, two kinds of money, progress of a chest
 * and cards. TourData::None leaves the group empty, and TourData::Most multiplies the amounts by
 * 10000 to try the widest numbers. Only the chest ignores that factor.
 */
#include "tour/match_rewards.h"

#include "config/gameplay/entities.h"
#include "config/meta/levelling.h"
#include "meta/arenas/player_arenas.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/rewarding_steps.h"
#include "meta/economy/rewards_system.h"
#include "meta/profile/player_heroes.h"

namespace grindle {
namespace {

void FillChest(RewardingGroup& rewards) {
    PlayerArenas& arenas = rewards.Profile.Arenas;
    const ArenaTemplate& arena = *rewards.Profile.ConfigCache().SortedArenas.front();
    const PlayerArenaProgressTO* progress = arenas.GetArenaProgress(arena);
    if (!progress) return;
    const auto step = std::make_shared<RewardingArenaProgressStep>();
    step->ArenaProgressed = *progress;
    // Half of the target, rounded down: 5 gives 2. Only the copy in the step changes, not the
    // progress in the profile.
    step->ArenaProgressed.chestProgress = step->ArenaProgressed.chestProgressTarget / 2;
    rewards.Add(step);
}

}  // namespace

void Pay(uint32_t currency, int amount, RewardingGroup& rewards) {
    Money money;
    money.SetCurrency(rewards.Profile.Config().GetCurrencyById(currency));
    money.amount = amount;
    RewardsSystem::RewardMoney(money, nullptr, rewards);
}

std::shared_ptr<RewardingGroup> RewardMatch(PlayerProfile& profile, TourData data, int xp) {
    const auto rewards = std::make_shared<RewardingGroup>(profile);
    if (data == TourData::None) return rewards;
    // With Most, 25 becomes 250000. The products are plain ints, so xp has to stay below 214749.
    const int size = data == TourData::Most ? 10000 : 1;
    rewards->SetCategoryNameNewSteps("Match rewards");
    const CharacterCardTemplate& card = *profile.ConfigCache().AllCharacterCards.front();
    rewards->Add(profile.Heroes.RewardHeroXp(*card.entity(), xp * size, *rewards));
    Pay(1, 25 * size, *rewards);
    Pay(profile.Monies.TrophiesCurrency()->id, 12 * size, *rewards);
    FillChest(*rewards);
    RewardsSystem::RewardCharacterCard(&card, 3 * size, *rewards);
    return rewards;
}

}  // namespace grindle
