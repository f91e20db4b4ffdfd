/*
 * Shows what a player is given: the row of rewards after a match, and the full screens for money,
 * a card and a new hero. The last three fill a RewardingGroup made for the signed-in profile and
 * pass it to ShowScreen, which starts the sequence. The group must be complete by then.
 */
#include "config/ui/common.h"
#include "config/ui/menu.h"
#include "gameui/rewards/screens/rewards_screen_sequence.h"
#include "meta/economy/rewarding_steps.h"
#include "meta/economy/rewards_system.h"
#include "meta/meta_ui.h"
#include "tour/match_rewards.h"
#include "tour/tour.h"

namespace grindle {
namespace {

void ShowRow(TourStage& stage, TourData data) {
    PlayerProfile& profile = stage.SignIn(data);
    stage.Session().Get<MetaUi>().ShowReward(RewardMatch(profile, data, 120), {});
}

// The screens of a box: money, a card, and a hero who is new.
void ShowScreen(TourStage& stage, const std::shared_ptr<RewardingGroup>& rewards) {
    // The screen's prototype is found through the profile that the group carries, so no separate
    // config has to be passed.
    const auto& config = *rewards->Profile.Config().uiFrontEnd->rewarding;
    stage.Ui()
        .AddDialogPrototypeFromAsset<RewardsScreenSequence>(config.rewardsScreenSequence())
        ->StartSequence(rewards);
}
void ShowMoney(TourStage& stage, TourData data) {
    const auto rewards = std::make_shared<RewardingGroup>(stage.SignIn(data));
    // Only the fullest data changes the sum; ordinary and none both pay 25 and differ just in the
    // profile that signs in.
    Pay(1, data == TourData::Most ? 1'000'000 : 25, *rewards);
    ShowScreen(stage, rewards);
}
void ShowCard(TourStage& stage, TourData data) {
    PlayerProfile& profile = stage.SignIn(data);
    const auto rewards = std::make_shared<RewardingGroup>(profile);
    const CharacterCardTemplate& card = *profile.ConfigCache().AllCharacterCards.front();
    RewardsSystem::RewardCharacterCard(&card, data == TourData::Most ? 9999 : 3, *rewards);
    ShowScreen(stage, rewards);
}
void ShowHero(TourStage& stage, TourData data) {
    PlayerProfile& profile = stage.SignIn(data);
    const auto rewards = std::make_shared<RewardingGroup>(profile);
    // This step is written by hand instead of through RewardsSystem, so the hero counts as newly
    // unlocked whatever cards the profile already has.
    const auto step = std::make_shared<RewardingCharacterCardGainedStep>();
    step->CardGained = profile.ConfigCache().AllCharacterCards.back();
    step->HeroJustUnlocked = true;
    step->CardCountGained = 1;
    rewards->Add(step);
    ShowScreen(stage, rewards);
}

// The last number is the length of the strip in seconds, at four pictures a second and one more
// for the start: 3 gives 13 pictures.
const TourArea kArea("rewards", {{"row", ShowRow, 11, 13},
                                 {"money", ShowMoney, 3, 3},
                                 {"card", ShowCard, 3, 3},
                                 {"hero", ShowHero, 3, 3}});

}  // namespace
}  // namespace grindle
