/*
 * Tells gained experience by moving a level bar from its old state to its new one.
 * PopulateAnimated sets the bar to the state before, waits a moment and hands both states to Fill,
 * which animates one level at a time. The hero's end state is worked out here from the XP gained,
 * while the player's comes ready in the step. Celebrate opens a dialog for the rewards of a new
 * level and waits until it is done.
 */
#include "gameui/rewards/level_reward_cards.h"

#include <algorithm>

#include "app/config/game_config_handle.h"
#include "config/gameplay/entities.h"
#include "config/rules/levels.h"
#include "config/rules/ui_measures.h"
#include "config/ui/menu.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "foundation/core/error_codes.h"
#include "foundation/logging/logger.h"
#include "foundation/text/number_text.h"
#include "foundation/text/qz_lang.h"
#include "gameui/celebrations/hero_dialogs.h"
#include "gameui/celebrations/player_leveled_up_dialog.h"
#include "gameui/root/root_ui.h"
#include "meta/economy/rewarding_steps.h"
#include "meta/profile/player_heroes.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void LevelRewardCard::Inject(Container& scope) {
    AbstractRewardCard::Inject(scope);
    scope.Get(user_);
}

void LevelRewardCard::ShowXpGained(int xp) const {
    if (xpGainedTxt)
        xpGainedTxt->SetText("+" + QZLang::Tran("hero-xp", {{"xp", AddCommasToInt(xp)}}));
}

// Going from level 3 with 40 XP to level 5 with 10, the bar runs to {4, 0}, then to {5, 0}, and at
// last to {5, 10}. Within one level the loop is skipped and only the last run takes place.
Routine LevelRewardCard::Fill(AbstractLevelBar& bar, LevelAndXp from, LevelAndXp to,
                              bool marksLevels) {
    const auto fillTo = [&](LevelAndXp next) {
        bar.SetAnimated(next, 0, 0.5f);
        GetEngine().audio.Post("menu_xp");
    };
    for (; from.Level < to.Level; from = {from.Level + 1, 0}) {
        fillTo({from.Level + 1, 0});
        while (bar.IsAnimating(0)) co_await EndOfFrame{};
        if (marksLevels) SetActiveIfExists(leveledUpHolder, true);
    }
    // After the loop, from is the new level with 0 XP, so the last run starts at the beginning of
    // that level.
    bar.Set(from, 0);
    fillTo(to);
    while (bar.IsAnimating(0)) co_await EndOfFrame{};
}

Routine HeroLevelingRewardCard::PopulateAnimated(std::shared_ptr<const RewardingStep> step) {
    // Casting a reference throws std::bad_cast if the step is of another type. The routine holds
    // step by value, so gained stays valid across the waits.
    const auto& gained = dynamic_cast<const RewardingHeroXpStep&>(*step);
    const CharacterEntityTemplate* hero = gained.HeroLeveling;
    SetActiveIfExists(leveledUpHolder, false);
    SetActiveIfExists(bankedContainer, gained.HeroXpBanked);
    if (!hero || !hero->leveling()) co_return;
    // Banked XP may belong to a hero whom the player does not own yet; other XP may not.
    if (!gained.HeroXpBanked && !user_->Profile.Heroes.OwnsHero(*hero)) {
        Logger::ErrorCh("rewards", ErrorCodes::PlayerHeroes,
                        "Trying to show a reward card when you don't own the hero.");
        co_return;
    }
    if (portrait) portrait->Populate(*hero, false);
    if (nameTxt) nameTxt->SetText(hero->name);
    ShowXpGained(gained.HeroXpGained);
    if (!levelBar) co_return;

    const LevelAndXp before{gained.HeroLevelBefore, gained.HeroXpBefore};
    // Starts as the old level with all XP piled on it: level 3 with 40 XP and 100 gained is {3,
    // 140}. The next call turns that into the level and XP really reached.
    LevelAndXp after{before.Level, before.Xp + gained.HeroXpGained};
    UpdateLevelBasedOnXP(hero->leveling(), after.Level, after.Xp);
    levelBar->Hero = hero;
    levelBar->Set(before, {gained.HeroLevelCapBefore, gained.HeroXpCapBefore});
    co_await Seconds{1.5};
    co_await Fill(*levelBar, before, after, !gained.HeroXpBanked);
}

Routine HeroLevelingRewardCard::Celebrate(std::shared_ptr<const RewardingStep> step) {
    const auto& gained = dynamic_cast<const RewardingHeroXpStep&>(*step);
    const std::shared_ptr<RewardingGroup>& rewards = gained.HeroLevelUpRewards;
    if (!rewards || gained.HeroXpBanked) co_return;
    const auto& config = EndingUiOf(gameConfig_->Data());
    auto* dialog =
        ui_->AddDialogPrototypeFromAsset<HeroLeveledUpDialog>(config.heroLeveledUpDialog());
    if (!dialog) co_return;
    // The step is const, but the group it points to is not, so whoever shares the group sees this
    // change. It is made after the dialog is known to exist; without one, the flag stays as it
    // was.
    rewards->AddPlayerLevelingAtFinilization = false;
    co_await dialog->PopulateAnimate(*gained.HeroLeveling, gained.HeroLevelBefore,
                                     gained.HeroLevelAfter, rewards);
}

Routine PlayerLevelRewardCard::PopulateAnimated(std::shared_ptr<const RewardingStep> step) {
    const auto& gained = dynamic_cast<const RewardingPlayerXpStep&>(*step);
    SetActiveIfExists(leveledUpHolder, false);
    if (avatar) avatar->Populate(user_->Profile.AvatarId());
    if (nameTxt) nameTxt->SetText(user_->Profile.Name());
    if (!levelBar) co_return;

    const LevelAndXp before{gained.PlayerLevelBefore, gained.PlayerXpBefore};
    const LevelAndXp after{gained.PlayerLevelAfter, gained.PlayerXpAfter};
    // The bar itself serves to measure the gain: raw XP of 250 after and 180 before gives 70. The
    // state before is set last because the animation starts there, and with no wait in between the
    // state after is not seen early.
    levelBar->Set(after, 0);
    const int rawAfter = levelBar->GetRawXpOfBar(0);
    levelBar->Set(before, 0);
    ShowXpGained(std::max(0, rawAfter - levelBar->GetRawXpOfBar(0)));
    co_await Seconds{1.5};
    co_await Fill(*levelBar, before, after, true);
}

Routine PlayerLevelRewardCard::Celebrate(std::shared_ptr<const RewardingStep> step) {
    const auto& gained = dynamic_cast<const RewardingPlayerXpStep&>(*step);
    const std::shared_ptr<RewardingGroup>& rewards = gained.PlayerLevelingRewards;
    // Rewards alone are not enough here: going from level 4 to level 4 opens no dialog.
    if (!rewards || gained.PlayerLevelAfter <= gained.PlayerLevelBefore) co_return;
    const auto& config = RewardingUiOf(gameConfig_->Data());
    auto* dialog =
        ui_->AddDialogPrototypeFromAsset<PlayerLeveledUpDialog>(config.playerLeveledDialog());
    if (!dialog) co_return;
    rewards->AddPlayerLevelingAtFinilization = false;
    co_await dialog->PopulateAnimate(gained.PlayerLevelBefore, gained.PlayerLevelAfter, rewards);
}

}  // namespace grindle
