/*
 * Gathers the steps of a reward in order, for showing and for reports. The group is open until
 * GetFinalizedSteps is first called; that adds a step for the player's level when level or XP
 * changed since the group was made, and then closes it. The collated list and the reports both
 * start from the closed list and are made once. Steps in the list are shared and constant, so
 * changes go into copies.
 */
#include "meta/economy/rewarding_group.h"

#include <algorithm>
#include <map>
#include <ranges>

#include "analytics/analytic_event_signal.h"
#include "foundation/core/errors.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/rewarding_steps.h"
#include "meta/profile/player_level.h"
#include "meta/profile/player_profile.h"

namespace grindle {
namespace {

// Joins the step with those behind it that tell the same, up to the next heading.
void Collate(RewardingGroup::Steps& steps, size_t index) {
    // The copy is made only when there is a step to compare with. Joining into the original would
    // also change it in the list that the reports use.
    std::shared_ptr<RewardingStep> joined;
    for (size_t i = index + 1; i < steps.size() && steps[i]->CategoryName.empty();) {
        if (!joined) joined = steps[index]->Copy();
        if (joined->TryCollateWith(*steps[i])) {
            // The next step moves into this place, so the index stays. When A, B and C follow each
            // other and A takes in C, A and B remain.
            steps.erase(steps.begin() + static_cast<ptrdiff_t>(i));
        } else {
            ++i;
        }
    }
    if (joined) steps[index] = std::move(joined);
}

// Sorts the cards among their own places; everything else stays where it is.
void SortCards(RewardingGroup::Steps& steps) {
    using Card = const RewardingCharacterCardGainedStep*;
    const auto asCard = [](const auto& step) { return dynamic_cast<Card>(step.get()); };
    RewardingGroup::Steps cards;
    std::ranges::copy_if(steps, std::back_inserter(cards), asCard);
    std::ranges::stable_sort(
        cards, [&](const auto& a, const auto& b) { return asCard(a)->CompareTo(*asCard(b)) < 0; });
    auto next = cards.begin();
    // Money, card 9, XP, card 2 becomes money, card 2, XP, card 9. There are as many sorted cards
    // as card places, so the iterator cannot run out.
    for (auto& step : steps) {
        if (asCard(step)) step = *next++;
    }
}

}  // namespace

// Level and XP are the mark for the later comparison; a group made after the XP was given would
// show no gain.
RewardingGroup::RewardingGroup(PlayerProfile& profile)
    : Profile(profile),
      playerLevelBefore_(profile.Level.Level()),
      playerXpBefore_(profile.Level.Xp()) {}

void RewardingGroup::Add(std::shared_ptr<RewardingStep> step) {
    if (step->CategoryName.empty()) step->CategoryName = currentCategoryName_;
    Append(std::move(step));
}

void RewardingGroup::CheckOpen() const {
    if (finalized_) throw Error("Rewarding group already finalized, can not add new steps");
}

void RewardingGroup::Append(std::shared_ptr<const RewardingStep> step) {
    CheckOpen();
    steps_.push_back(std::move(step));
}

void RewardingGroup::Add(const Steps& steps) {
    for (const auto& step : steps) {
        // Only a step that has to take on the current heading is copied, since the given ones may
        // belong to another group too.
        if (step->CategoryName.empty() && !currentCategoryName_.empty()) {
            Add(step->Copy());
        } else {
            Append(step);
        }
    }
}

void RewardingGroup::AddPlayerLevelingReward(const RewardingGroup& reward) {
    if (!playerLevelingRewards_) {
        playerLevelingRewards_ = std::make_shared<RewardingGroup>(Profile);
        // Otherwise the inner group could add a level step of its own when it is closed.
        playerLevelingRewards_->AddPlayerLevelingAtFinilization = false;
    }
    playerLevelingRewards_->Add(reward.RawSteps());
}

int RewardingGroup::GetPlayerLevelingMoney(std::optional<uint32_t> currencyId) const {
    int sum = 0;
    if (!playerLevelingRewards_) return sum;
    for (const auto& step : playerLevelingRewards_->RawSteps()) {
        const auto* money = dynamic_cast<const RewardingMoneyStep*>(step.get());
        if (money && money->Money.currency_id == currencyId) sum += money->Money.amount;
    }
    return sum;
}

void RewardingGroup::PutPlayerLevelingMoneyLast() {
    // The money from leveling is shown after all other gains, so its counting starts at the
    // present balance less all of it. With a balance of 100 and leveling steps of 10 and 20, the
    // first starts at 70 and the second at 80, which ends at 100.
    std::map<std::optional<uint32_t>, int> shown;
    for (auto& step : playerLevelingRewards_->steps_) {
        const auto* money = dynamic_cast<const RewardingMoneyStep*>(step.get());
        if (!money) continue;
        const auto currency = money->Money.currency_id;
        // The start is entered once for each currency; later steps find the running balance.
        const auto before = shown
                                .try_emplace(currency, Profile.Monies.Get(currency) -
                                                           GetPlayerLevelingMoney(currency))
                                .first;
        const auto moved = std::make_shared<RewardingMoneyStep>(*money);
        moved->MoneyBefore.amount = before->second;
        before->second += money->Money.amount;
        step = moved;
    }
}

const RewardingGroup::Steps& RewardingGroup::GetFinalizedSteps() {
    if (finalized_) return steps_;
    const int level = Profile.Level.Level();
    const int xp = Profile.Level.Xp();
    if (AddPlayerLevelingAtFinilization && (level != playerLevelBefore_ || xp != playerXpBefore_)) {
        const auto step = std::make_shared<RewardingPlayerXpStep>();
        step->PlayerLevelBefore = playerLevelBefore_;
        step->PlayerXpBefore = playerXpBefore_;
        step->PlayerLevelAfter = level;
        step->PlayerXpAfter = xp;
        // This reads the present balance, so all money must have been paid before the group is
        // closed.
        if (playerLevelingRewards_) PutPlayerLevelingMoneyLast();
        step->PlayerLevelingRewards = playerLevelingRewards_;
        steps_.push_back(step);
    }
    finalized_ = true;
    return steps_;
}

const RewardingGroup::Steps& RewardingGroup::GetCollatedSteps() {
    if (collated_) return collatedSteps_;
    collatedSteps_ = GetFinalizedSteps();
    // The size is read anew each time, for Collate shortens the list.
    for (size_t i = 0; i < collatedSteps_.size(); ++i) Collate(collatedSteps_, i);
    SortCards(collatedSteps_);
    collated_ = true;
    return collatedSteps_;
}

void RewardingGroup::SendAnalytic(AnalyticEventSignal& analyticsEvents, std::string_view source) {
    // Only the first source is reported. After TryPurchase has sent the steps, a call of Finish
    // just saves the profile.
    if (analyticsSent_) return;
    analyticsSent_ = true;
    for (const auto& step : GetFinalizedSteps()) step->SendAnalytic(*this, source, analyticsEvents);
}

void RewardingGroup::Finish(std::string_view source) {
    SendAnalytic(Profile.AnalyticalEvent, source);
    Profile.SaveNow();
}

}  // namespace grindle
