/*
 * Decides how two steps become one, which screens show a step, in what order cards come and what
 * is reported for money. The joining methods answer false when the steps do not belong together,
 * and then they have changed nothing, so the caller must keep the later step on its own. Money and
 * cards add up the same way within a match and across matches; hero, player and arena steps join
 * only across matches. The later step must really be the later one, since its state "after"
 * replaces that of the first.
 */
#include "meta/economy/rewarding_steps.h"

#include <tuple>

#include "analytics/analytic_event_signal.h"
#include "config/meta/cards.h"
#include "config/meta/levelling.h"
#include "config/root/game_config.h"
#include "config/root/settings.h"
#include "config/rules/money.h"
#include "config/ui/menu.h"
#include "meta/economy/player_monies.h"
#include "meta/profile/player_profile.h"

namespace grindle {
namespace {

// With only one side present, that very group is returned and not a copy, so the joined step
// shares it with its source. With two, a new group is built from their raw steps, because asking
// for the finished ones would close them.
std::shared_ptr<RewardingGroup> Join(const std::shared_ptr<RewardingGroup>& first,
                                     const std::shared_ptr<RewardingGroup>& later) {
    if (!first || !later) return first ? first : later;
    const auto both = std::make_shared<RewardingGroup>(first->Profile);
    both->AddPlayerLevelingAtFinilization = false;
    both->Add(first->RawSteps());
    both->Add(later->RawSteps());
    return both;
}

}  // namespace

bool RewardingMoneyStep::IsTrophies() const {
    const auto& meta = Money.GetDb<GameConfig>().metaConfig;
    return meta && Money.currency_id && meta->trophiesCurrency_id == Money.currency_id;
}

bool RewardingMoneyStep::TryCollateWith(const RewardingStep& later) {
    const auto* more = dynamic_cast<const RewardingMoneyStep*>(&later);
    if (!more || more->Money.currency_id != Money.currency_id) return false;
    // MoneyBefore stays that of the first step: 100 with 50 gained, then 30 more, becomes 100 with
    // 80 gained. Name is made from the amount, so it has to be built again after the sum.
    Money.amount += more->Money.amount;
    Name = ToFriendlyString(Money);
    return true;
}

void RewardingMoneyStep::SendAnalytic(const RewardingGroup& parent, std::string_view source,
                                      AnalyticEventSignal& analyticsEvents) const {
    const CurrencyTemplate* currency = Money.currency();
    if (!currency) return;
    AnalyticEvent event = AnalyticEvent::CreateCollect(currency->idLabel, "currency");
    event.AddToAttribute("ig_item_quantity", Money.amount);
    if (!source.empty()) event.AddToAttribute("reward_source", source);
    parent.Profile.Monies.PopulateCurrencyParams(event);
    analyticsEvents.Dispatch(event);
}

std::vector<const ScenoAsset*> RewardingMoneyStep::GetScreenAssets(
    const UIRewardingConfig& config) const {
    return {IsTrophies() ? config.trophyRewardScreen() : config.currencyRewardScreen()};
}

bool RewardingCharacterCardGainedStep::TryCollateWith(const RewardingStep& later) {
    const auto* more = dynamic_cast<const RewardingCharacterCardGainedStep*>(&later);
    // Cards are the same when they point to the same template. Level and count before stay those
    // of the first step.
    if (!more || more->CardGained != CardGained) return false;
    CardCountGained += more->CardCountGained;
    return true;
}

std::vector<const ScenoAsset*> RewardingCharacterCardGainedStep::GetScreenAssets(
    const UIRewardingConfig& config) const {
    std::vector<const ScenoAsset*> screens;
    if (HeroJustUnlocked) screens.push_back(config.characterUnlockedScreen());
    screens.push_back(config.characterCardRewardScreen());
    return screens;
}

int RewardingCharacterCardGainedStep::CompareTo(
    const RewardingCharacterCardGainedStep& other) const {
    // New heroes first, then cards that the player had, then the common ones before the rare.
    const auto place = [](const RewardingCharacterCardGainedStep& step) {
        const auto* levels = step.CardGained ? step.CardGained->leveling() : nullptr;
        const auto* rarity = levels ? levels->rarity() : nullptr;
        // Tuples compare from left to right and false comes before true, hence the negation for
        // unlocked heroes. A card already owned with rarity order 3 gives (true, false, 3) and so
        // precedes a new one with order 1, (true, true, 1). A card without a rarity counts as
        // order 0.
        return std::tuple(!step.HeroJustUnlocked, step.CardLevelBefore == 0,
                          rarity ? rarity->order : 0);
    };
    return place(*this) < place(other) ? -1 : place(other) < place(*this) ? 1 : 0;
}

bool RewardingHeroXpStep::TryJoinWith(const RewardingStep& later) {
    const auto* more = dynamic_cast<const RewardingHeroXpStep*>(&later);
    if (!more || more->HeroLeveling != HeroLeveling) return false;
    // Gains are added, levels are taken over: from 2 to 3 with 40 XP, then from 3 to 5 with 90,
    // becomes from 2 to 5 with 130.
    HeroXpGained += more->HeroXpGained;
    HeroLevelAfter = more->HeroLevelAfter;
    HeroLevelUpRewards = Join(HeroLevelUpRewards, more->HeroLevelUpRewards);
    return true;
}

bool RewardingPlayerXpStep::TryJoinWith(const RewardingStep& later) {
    const auto* more = dynamic_cast<const RewardingPlayerXpStep*>(&later);
    if (!more) return false;
    // Level and XP are states here and not gains, so the later ones replace the first instead of
    // being added.
    PlayerLevelAfter = more->PlayerLevelAfter;
    PlayerXpAfter = more->PlayerXpAfter;
    PlayerLevelingRewards = Join(PlayerLevelingRewards, more->PlayerLevelingRewards);
    return true;
}

// A chest that was opened between the two steps begins anew.
bool RewardingArenaProgressStep::TryJoinWith(const RewardingStep& later) {
    const auto* more = dynamic_cast<const RewardingArenaProgressStep*>(&later);
    if (!more || more->ArenaProgressed.arena_id != ArenaProgressed.arena_id) return false;
    // The lower start wins. First from 20 and later from 50 stays at 20; first from 80 and later
    // from 10 means the chest was emptied in between, so the joined step starts at 10.
    if (more->ArenaProgressBefore < ArenaProgressBefore) {
        ArenaProgressBefore = more->ArenaProgressBefore;
    }
    ArenaProgressed = more->ArenaProgressed;
    ArenaProgressedLevel = more->ArenaProgressedLevel;
    return true;
}

}  // namespace grindle
