/*
 * Gathers the collated steps of matches until the menu opens, then joins them into one new group
 * and shows it. While they wait, WasSeen can take steps out again. However many matches are added,
 * only one request to the menu is pending.
 */
#include "meta/economy/unseen_rewards.h"

#include <algorithm>
#include <utility>

#include "engine/container/container.h"
#include "meta/economy/rewarding_steps.h"
#include "meta/profile/user_profile.h"

namespace grindle {
namespace {

// Joins what two matches have brought alike. The player's own level comes last, as after a
// match.
std::vector<std::shared_ptr<RewardingStep>> Join(const RewardingGroup::Steps& steps) {
    std::vector<std::shared_ptr<RewardingStep>> joined;
    for (const auto& step : steps) {
        // A successful try has already merged the step into the first one, and none_of stops
        // there, so no step is counted twice.
        const auto takes = [&](const auto& first) {
            return first->CategoryName == step->CategoryName && first->TryJoinWith(*step);
        };
        // Later steps are merged into this one, so it must be a copy: the original still belongs
        // to its match.
        if (std::ranges::none_of(joined, takes)) joined.push_back(step->Copy());
    }
    std::ranges::stable_partition(joined, [](const auto& step) {
        return !dynamic_cast<const RewardingPlayerXpStep*>(step.get());
    });
    return joined;
}

}  // namespace

void UnseenRewards::Inject(Container& session) {
    session.Get(user_, ui_);
}

void UnseenRewards::Add(RewardingGroup& match) {
    const RewardingGroup::Steps& steps = match.GetCollatedSteps();
    steps_.insert(steps_.end(), steps.begin(), steps.end());
    if (steps.empty() || std::exchange(waits_, true)) return;
    // Done is called even if this object is gone by then.
    ui_->WhenMenuOpens(
        [self = Weak(this)](MetaUi::Done done) { self ? self->Show(std::move(done)) : done(); });
}

void UnseenRewards::WasSeen(const RewardingStep& step) {
    // Compares addresses, so a copy of the step would remove nothing.
    std::erase_if(steps_, [&](const auto& each) { return each.get() == &step; });
}

void UnseenRewards::Show(MetaUi::Done done) {
    waits_ = false;
    const auto rewards = std::make_shared<RewardingGroup>(user_->Profile);
    rewards->AddPlayerLevelingAtFinilization = false;  // the steps have that already
    for (auto& step : Join(std::exchange(steps_, {}))) rewards->Add(std::move(step));
    rewards->HasRewards() ? ui_->ShowReward(rewards, std::move(done)) : done();
}

}  // namespace grindle
