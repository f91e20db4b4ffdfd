#include "config/gameplay/entities.h"
#include "gameui/rewards/screens/rewards_screen_sequence.h"
#include "meta/arenas/player_arenas.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/rewarding_steps.h"
#include "meta/economy/rewards_system.h"
#include "meta/meta_ui.h"
#include "meta/profile/player_heroes.h"
#include "tour/tour.h"

namespace grindle {
namespace {

void Pay(uint32_t currency, int amount, RewardingGroup& rewards) {
    Money money;
    money.SetCurrency(rewards.Profile.Config().GetCurrencyById(currency));
    money.amount = amount;
    RewardsSystem::RewardMoney(money, nullptr, rewards);
}

void FillChest(RewardingGroup& rewards) {
    PlayerArenas& arenas = rewards.Profile.Arenas;
    const ArenaTemplate& arena = *rewards.Profile.ConfigCache().SortedArenas.front();
    const PlayerArenaProgressTO* progress = arenas.GetArenaProgress(arena);
    if (!progress) return;
    const auto step = std::make_shared<RewardingArenaProgressStep>();
    step->ArenaProgressed = *progress;
    step->ArenaProgressed.chestProgress = step->ArenaProgressed.chestProgressTarget / 2;
    rewards.Add(step);
}

// All kinds of cards, one after the other.
void ShowRow(TourStage& stage, TourData data) {
    PlayerProfile& profile = stage.SignIn(data);
    const auto rewards = std::make_shared<RewardingGroup>(profile);
    if (data != TourData::None) {
        const int size = data == TourData::Most ? 10000 : 1;
        rewards->SetCategoryNameNewSteps("Match rewards");
        const CharacterCardTemplate& card = *profile.ConfigCache().AllCharacterCards.front();
        rewards->Add(profile.Heroes.RewardHeroXp(*card.entity(), 120 * size, *rewards));
        Pay(1, 25 * size, *rewards);
        Pay(profile.Monies.TrophiesCurrency()->id, 12 * size, *rewards);
        FillChest(*rewards);
        RewardsSystem::RewardCharacterCard(&card, 3 * size, *rewards);
    }
    stage.Session().Get<MetaUi>().ShowReward(rewards, {});
}

// The screens of a box: money, a card, and a hero who is new.
void ShowScreen(TourStage& stage, const std::shared_ptr<RewardingGroup>& rewards) {
    const auto& config = *rewards->Profile.Config().uiFrontEnd->rewarding;
    stage.Ui()
        .AddDialogPrototypeFromAsset<RewardsScreenSequence>(config.rewardsScreenSequence())
        ->StartSequence(rewards);
}
void ShowMoney(TourStage& stage, TourData data) {
    const auto rewards = std::make_shared<RewardingGroup>(stage.SignIn(data));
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
    const auto step = std::make_shared<RewardingCharacterCardGainedStep>();
    step->CardGained = profile.ConfigCache().AllCharacterCards.back();
    step->HeroJustUnlocked = true;
    step->CardCountGained = 1;
    rewards->Add(step);
    ShowScreen(stage, rewards);
}

const TourArea kArea("rewards", {{"row", ShowRow, 11, 13},
                                 {"money", ShowMoney, 3, 3},
                                 {"card", ShowCard, 3, 3},
                                 {"hero", ShowHero, 3, 3}});

}  // namespace
}  // namespace grindle
