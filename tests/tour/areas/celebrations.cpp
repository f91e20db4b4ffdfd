/*
 * Shows the dialogs that celebrate heroes, gear, levels and arenas, and the card dialog with its
 * upgrade. A scene signs in, takes the dialog's asset from the menu's or the match's
 * configuration, and lets Add put it on the stage. It then populates the dialog with templates
 * chosen by the amount of data and, where there are rewards, with a group from MakeRewards.
 * Nothing is really won or leveled up here, except that the card scenes add copies to the profile
 * and one of them clicks the upgrade.
 */
#include "config/gameplay/gear.h"
#include "config/meta/arenas.h"
#include "config/meta/cards.h"
#include "config/ui/common.h"
#include "config/ui/match.h"
#include "config/ui/menu.h"
#include "gameui/cards/character_card_dialog.h"
#include "gameui/celebrations/hero_dialogs.h"
#include "gameui/celebrations/player_leveled_up_dialog.h"
#include "gameui/celebrations/unlock_dialogs.h"
#include "meta/economy/player_character_cards.h"
#include "meta/economy/rewarding_steps.h"
#include "meta/economy/rewards_system.h"
#include "tour/tour.h"

namespace grindle {
namespace {

const UIRewardingConfig& Rewarding(const PlayerProfile& profile) {
    return *profile.Config().uiFrontEnd->rewarding;
}
const UIInGameEndingConfig& Ending(const PlayerProfile& profile) {
    return *profile.Config().uiInGame->ending;
}
// T has to be a class that the asset's dialog really has, as the result is used without a check.
template <class T>
T& Add(TourStage& stage, const ScenoAsset* asset) {
    return *stage.Ui().AddDialogPrototypeFromAsset<T>(asset);
}

// Rewards of a level: nothing, something, or much.
std::shared_ptr<RewardingGroup> MakeRewards(PlayerProfile& profile, TourData data) {
    const auto rewards = std::make_shared<RewardingGroup>(profile);
    // The number of rewards, which are not all of different currencies: see below.
    const int kinds = data == TourData::None ? 0 : data == TourData::Ordinary ? 2 : 5;
    for (int i = 0; i < kinds; ++i) {
        Money money;
        // Alternates between the currencies 1 and 2. Five rewards go 1, 2, 1, 2, 1, so with the
        // most data that makes 300000 of the first and 200000 of the second.
        money.SetCurrency(profile.Config().GetCurrencyById(1 + i % 2));
        money.amount = data == TourData::Most ? 100000 : 25;
        RewardsSystem::RewardMoney(money, nullptr, *rewards);
    }
    rewards->AddPlayerLevelingAtFinilization = false;
    return rewards;
}

// The data is the index into the cards, so the configuration needs a card for each of its values.
const EntityTemplate& Hero(const PlayerProfile& profile, TourData data) {
    return *profile.ConfigCache().AllCharacterCards[static_cast<size_t>(data)]->entity();
}

// Two different assets serve here, and both are populated through their common base, so either has
// to hold a HeroDialogBase.
void OpenHeroWon(TourStage& stage, TourData data) {
    PlayerProfile& profile = stage.SignIn(data);
    const ScenoAsset* asset = data == TourData::Most ? Rewarding(profile).heroRewardDialog()
                                                     : Rewarding(profile).heroUnlockedDialog();
    Add<HeroDialogBase>(stage, asset).PopulateAnimate(Hero(profile, data));
}

// Goes from 99 to 100 with the most data, where the number gets a digit more, and otherwise from 2
// to 3. The hero and the rewards change with the data too.
void OpenHeroLeveled(TourStage& stage, TourData data) {
    PlayerProfile& profile = stage.SignIn(data);
    const int level = data == TourData::Most ? 99 : 2;
    Add<HeroLeveledUpDialog>(stage, Ending(profile).heroLeveledUpDialog())
        .PopulateAnimate(Hero(profile, data), level, level + 1, MakeRewards(profile, data));
}

void OpenHeroBought(TourStage& stage, TourData data) {
    PlayerProfile& profile = stage.SignIn(data);
    Add<BuyHeroDialog>(stage, Rewarding(profile).buyHeroDialog())
        .Populate(MakeRewards(profile, data));
}

// Goes from 999 to 1000 with the most data, so that the longer number has to fit, and otherwise
// from 3 to 4.
void OpenPlayerLeveled(TourStage& stage, TourData data) {
    PlayerProfile& profile = stage.SignIn(data);
    const int level = data == TourData::Most ? 999 : 3;
    Add<PlayerLeveledUpDialog>(stage, Rewarding(profile).playerLeveledDialog())
        .PopulateAnimate(level, level + 1, MakeRewards(profile, data));
}

// Takes the arena at the index that the data gives, so there must be as many sorted arenas as
// there are values.
void OpenArenaUnlocked(TourStage& stage, TourData data) {
    const PlayerProfile& profile = stage.SignIn(data);
    Add<ModeUnlockedDialog>(stage, Rewarding(profile).modeUnlockDialog())
        .PopulateAnimate(*profile.ConfigCache().SortedArenas[static_cast<size_t>(data)]);
}

// Without data the step keeps the CardGained it was made with, and the dialog has to cope with
// that. The count is 9999 with the most data and 1 otherwise.
void OpenGearWon(TourStage& stage, TourData data) {
    PlayerProfile& profile = stage.SignIn(data);
    const auto step = std::make_shared<RewardingCharacterCardGainedStep>();
    const auto& cards = profile.ConfigCache().AllCharacterCards;
    if (data != TourData::None) step->CardGained = cards[static_cast<size_t>(data)];
    step->CardCountGained = data == TourData::Most ? 9999 : 1;
    Add<GearRewardDialog>(stage, Rewarding(profile).gearRewardDialog()).PopulateAnimated(step);
}

// The gear is the first one of the configuration in each case; only the level changes, from 0
// through 2 to 5.
void OpenGearLeveled(TourStage& stage, TourData data) {
    const PlayerProfile& profile = stage.SignIn(data);
    const int level = data == TourData::None ? 0 : data == TourData::Most ? 5 : 2;
    Add<GearLeveledUpDialog>(stage, Ending(profile).gearLeveledUpDialog())
        .Populate(*profile.Config().gears.front(), level, 0);
}

// A card with copies for many levels, with too few for the next one, and one that is not owned.
const CharacterCardTemplate& Card(PlayerProfile& profile, TourData data) {
    const CharacterCardTemplate& card = data == TourData::None
                                            ? *profile.ConfigCache().AllCharacterCards.back()
                                            : *profile.ConfigCache().AllCharacterCards.front();
    // Both other cases get the same 30 copies, on top of whatever the signed-in profile holds, so
    // a difference between them comes from that profile.
    if (data != TourData::None) profile.CharacterCards.Add(&card, 30);
    return card;
}

// The dialog is made before Card runs, but populated after it, so it is given a card whose copies
// are in the profile already.
void OpenCard(TourStage& stage, TourData data) {
    PlayerProfile& profile = stage.SignIn(data);
    const auto& dialogs = *profile.Config().uiFrontEnd->dialogs;
    Add<CharacterCardDialog>(stage, dialogs.characterCardDialog()).Populate(Card(profile, data));
}

// Lets the stage run for a moment between opening and clicking. The click goes straight to the
// button and not through the input, so it does not depend on where the button is.
void OpenCardUpgraded(TourStage& stage, TourData data) {
    OpenCard(stage, data);
    auto* dialog = dynamic_cast<CharacterCardDialog*>(stage.Ui().Dialogs().CurrentDialog());
    stage.Run(0.1);
    dialog->upgradeBtn->OnClick({});
}

const TourArea kArea("celebrations", {{"card", OpenCard},
                                      {"card_upgraded", OpenCardUpgraded, 2, 5},
                                      {"hero_won", OpenHeroWon, 1.2, 2},
                                      {"hero_leveled", OpenHeroLeveled, 3.2, 5},
                                      {"hero_bought", OpenHeroBought, 1.5},
                                      {"player_leveled", OpenPlayerLeveled, 3.2, 5},
                                      {"arena_unlocked", OpenArenaUnlocked, 1.2},
                                      {"gear_won", OpenGearWon},
                                      {"gear_leveled", OpenGearLeveled}});

}  // namespace
}  // namespace grindle
