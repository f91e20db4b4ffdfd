/*
 * Runs the celebrations for heroes who are unlocked, given as a reward, levelled up or bought. The
 * populate methods fill the parts that exist, start a routine and return its tasklet. The routine
 * then plays its steps one after another and closes the dialog. Unlocked and rewarded heroes share
 * one routine and differ only in how long they stay; the other two dialogs show rewards instead of
 * waiting.
 */
#include "gameui/celebrations/hero_dialogs.h"

#include "app/config/game_config_handle.h"
#include "config/gameplay/entities.h"
#include "config/meta/tutorials.h"
#include "config/root/settings.h"
#include "config/rules/ui_measures.h"
#include "config/transfer/profile_inventory.h"
#include "config/ui/menu.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "foundation/text/number_text.h"
#include "foundation/text/qz_lang.h"
#include "gameui/guidance/tutorial_tryptic_dialog.h"
#include "gameui/root/root_ui.h"
#include "meta/profile/user_profile.h"

namespace grindle {

std::string GetLevelChangeText(int levelFrom, int levelTo) {
    return QZLang::Tran("level-change",
                        {{"from", AddCommasToInt(levelFrom)}, {"to", AddCommasToInt(levelTo)}},
                        "Level [from] > [to]");
}

TaskletPtr HeroDialogBase::PopulateAnimate(const EntityTemplate& hero) {
    if (portrait) portrait->Populate(hero, false);
    if (portrait3D) portrait3D->Populate(hero);
    return StartRoutine(Common());
}

TaskletPtr HeroDialogBase::PopulateAnimate(const PlayerHeroTO& heroTO) {
    if (portrait) portrait->Populate(heroTO, false);
    // The record may lack its template, and then the 3D portrait is left as it is.
    if (portrait3D && heroTO.template_()) portrait3D->Populate(*heroTO.template_());
    return StartRoutine(Common());
}

// Shared by both overloads once the portraits are filled. Close comes last, so the tasklet they
// return lasts through the intro and the delay.
Routine HeroDialogBase::Common() {
    // No intro means no sound either; the dialog then just waits out its delay and closes.
    if (introAnimation) GetEngine().audio.Post("levelUp_hero");
    co_await PlayIntro();
    co_await Seconds{GetPostDelaySeconds()};
    Close();
}

const UIMainMenuDialogs& HeroDialogBase::Delays() const {
    return MenuDialogsOf(gameConfig_->Data());
}
float HeroUnlockedDialog::GetPostDelaySeconds() const {
    return Delays().heroUnlockDelaySecs;
}
float HeroRewardDialog::GetPostDelaySeconds() const {
    return Delays().heroRewardDelaySecs;
}

TaskletPtr HeroLeveledUpDialog::PopulateAnimate(const EntityTemplate& hero, int levelFrom,
                                                int levelTo,
                                                std::shared_ptr<RewardingGroup> rewards) {
    GetEngine().audio.Post("levelUp_hero");
    if (lvledUpHero) {
        lvledUpHero->SetText(
            QZLang::Tran("hero-leveled-up", {{"hero", hero.name}}, "[hero] Leveled Up!"));
    }
    if (lvlTxt) lvlTxt->SetText(GetLevelChangeText(levelFrom, levelTo));
    if (portrait) portrait->Populate(hero, false);
    if (portrait3D) portrait3D->Populate(hero);
    // The routine takes the pointer by value, so it holds on to the rewards while it is suspended,
    // even after the caller has dropped them.
    return StartRoutine(Animate(std::move(rewards)));
}

Routine HeroLeveledUpDialog::Animate(std::shared_ptr<RewardingGroup> rewards) {
    co_await PlayIntro();
    // Waits until the cards are done, so the dialog does not close under them. Without rewards
    // this ends at once and the dialog closes right after the intro.
    co_await ShowRewards(std::move(rewards), rewardHolder, true);
    Close();
}

void BuyHeroDialog::Inject(Container& scope) {
    CelebrationDialog::Inject(scope);
    scope.Get(user_);
}

TaskletPtr BuyHeroDialog::Populate(std::shared_ptr<RewardingGroup> rewardsGroup) {
    return StartRoutine(Animate(std::move(rewardsGroup)));
}

Routine BuyHeroDialog::Animate(std::shared_ptr<RewardingGroup> rewardsGroup) {
    // No holder is given, so the cards are placed in the dialog itself.
    co_await ShowRewards(std::move(rewardsGroup), nullptr, true);
    Close();
    // Marked only after the rewards have been shown and the dialog has been told to close.
    user_->MarkDirty();
}

void BuyHeroDialog::CompleteEndTutorial() const {
    const auto* tryptic = OrDefault(gameConfig_->Data().Settings).firstTutorialTryptic();
    // Without a tryptic in the settings no dialog is asked for, and nothing happens.
    auto* dialog =
        tryptic ? ui_->AddDialogPrototypeFromAsset<TutorialTrypticDialog>(tryptic->prototype())
                : nullptr;
    if (dialog) dialog->Populate(*tryptic);
}

}  // namespace grindle
