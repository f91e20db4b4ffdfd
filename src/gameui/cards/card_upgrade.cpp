/*
 * Stages a card upgrade as a chain of awaited beats. ShowCardUpgrade first puts the view, and the
 * hero if his cap rises, back to the state before the upgrade; then it awaits SpendCopies, counts
 * up the stats one by one and last awaits RaiseCap. Tweens and sounds are started without being
 * awaited, so the pauses of kBeat alone pace the steps.
 */
#include "gameui/cards/card_upgrade.h"

#include "config/gameplay/entities.h"
#include "config/meta/cards.h"
#include "config/transfer/profile_inventory.h"
#include "engine/frame/engine.h"
#include "engine/tweens/properties.h"
#include "engine/tweens/wobble.h"
#include "foundation/text/number_text.h"
#include "foundation/text/qz_lang.h"
#include "gameui/cards/character_card_ui.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {
namespace {

constexpr Seconds kBeat{0.5};

// A null target is passed over, since the labels and the bouncing rect are optional.
void PunchScale(const Component* target, float amount) {
    if (!target) return;
    SceneObject& object = target->Object();
    object.GetEngine()->tweens.Start(
        Punch(ScaleOf(object), glm::vec3(amount), 10, 1, {.seconds = kBeat.value}));
}

void ShakeScale(const Component* target) {
    if (!target) return;
    SceneObject& object = target->Object();
    object.GetEngine()->tweens.Start(
        Shake(ScaleOf(object), glm::vec3(0.5f), 15, 90, {.seconds = kBeat.value}));
}

Routine SpendCopies(CharacterCardUi* view, RewardingCharacterCardUpgradedStep step,
                    CardUpgradeSounds sounds, const UiRect* bounces) {
    CharacterCardLevelBar* bar = view->LevelBar;
    view->GetEngine().audio.Post(sounds.changeCardCount);
    // The gain is a change and negative for copies that were spent: 12 before and a gain of -10
    // leave 2.
    const int left = step.CardCountBefore + step.CardCountGained;
    bar->AnimateToCardNumber(left, kBeat.value, true);
    ShakeScale(bar->cardsTxt);
    co_await kBeat;
    view->GetEngine().audio.Post(sounds.populateBar);
    // A step stands for one level, so a card that was at 3 is now shown at 4, with the copies that
    // are left.
    bar->Populate(*step.CardUpgraded.template_(), step.CardLevelBefore + 1, left);
    PunchScale(bar->levelTxt, 0.4f);
    PunchScale(bounces, 0.25f);
}

// The cap of a hero is the second bar: how far he may get.
Routine RaiseCap(HeroLevelBar* bar, PlayerHeroTO hero, CardUpgradeSounds sounds) {
    constexpr int kCapBar = 1;
    bar->GetEngine().audio.Post(sounds.levelCap);
    bar->SetMainBarIndex(kCapBar, true);
    SetActiveIfExists(bar->reachedCapGO, false);
    bar->SetXpText(QZLang::Tran("card-cap-increased"));
    SetActiveIfExists(bar->capRisesTxt, true);
    if (bar->capRisesTxt) {
        bar->capRisesTxt->SetText(QZLang::Tran(
            "card-cap-explained",
            {{"hero", bar->Hero->name}, {"level", AddCommasToInt(hero.heroLevelCap)}}));
    }
    // The cap bar moves only for a hero whose level equals his new cap, such as level 7 with cap
    // 7. At level 5 this beat is skipped and the punch follows at once.
    if (hero.heroLevel == hero.heroLevelCap) {
        bar->SetAnimated(hero.heroLevel, hero.heroXPCap, kCapBar, kBeat.value);
        co_await kBeat;
    }
    PunchScale(bar, 0.25f);
    co_await kBeat;
    // Undoes the switch to the cap bar above.
    bar->SetMainBarIndex(0, false);
    SetActiveIfExists(bar->capRisesTxt, false);
}

}  // namespace

// Step, hero and sounds are held by value because the routine goes on after the call that started
// it; view, heroView and bounces are plain pointers and must last until it ends.
Routine ShowCardUpgrade(CharacterCardUi* view, EntityPortraitPanel* heroView,
                        RewardingCharacterCardUpgradedStep step, PlayerHeroTO hero,
                        CardUpgradeSounds sounds, const UiRect* bounces) {
    view->Populate(*step.CardUpgraded.template_(), step.CardLevelBefore, step.CardCountBefore);
    if (!heroView) heroView = view->entityPortrait;
    HeroLevelBar* heroBar = heroView ? heroView->lvlBar : nullptr;
    if (heroBar && step.HeroXpUncapped > 0) {
        // The hero passed in has the new caps already, so a copy with the old ones is shown first
        // for RaiseCap to start from.
        PlayerHeroTO before = hero;
        before.heroLevelCap = step.HeroLevelCapBefore;
        before.heroXPCap = step.HeroXpCapBefore;
        heroView->Populate(before, false);
    }
    view->GetEngine().audio.Post(sounds.showDialog);
    co_await kBeat;
    if (view->LevelBar) co_await SpendCopies(view, step, sounds, bounces);
    // The stats go one beat apart, so three of them take about 1.5 seconds.
    for (ModifierStatDisplayUi* stat : view->Stats()) {
        view->GetEngine().audio.Post(sounds.upgradeStat);
        stat->ShowDeltaTextAndAnimateToCurrentText(0.4f);
        co_await kBeat;
    }
    co_await kBeat;
    // The same test as above: the cap rises on screen only if the old one was shown first.
    if (!heroBar || step.HeroXpUncapped <= 0) co_return;
    // The risen cap is explained where the card was described.
    if (view->descTxt) view->descTxt->SetText("");
    co_await RaiseCap(heroBar, hero, sounds);
    if (view->descTxt) view->descTxt->SetText(step.CardUpgraded.template_()->desc);
}

}  // namespace grindle
