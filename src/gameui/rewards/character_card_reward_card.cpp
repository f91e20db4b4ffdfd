#include "gameui/rewards/character_card_reward_card.h"

#include <algorithm>

#include "app/config/game_config_handle.h"
#include "config/gameplay/entities.h"
#include "config/rules/levels.h"
#include "config/rules/ui_measures.h"
#include "config/ui/menu.h"
#include "engine/frame/engine.h"
#include "foundation/text/number_text.h"
#include "gameui/celebrations/hero_dialogs.h"
#include "gameui/root/root_ui.h"
#include "meta/economy/rewarding_steps.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

Routine CharacterCardRewardCard::PopulateAnimated(std::shared_ptr<const RewardingStep> step) {
    const auto& gained = dynamic_cast<const RewardingCharacterCardGainedStep&>(*step);
    const CharacterCardTemplate* card = gained.CardGained;
    if (!card) co_return;
    // The level is shown as 1 at least: a new card comes at its first level.
    const int level = std::max(1, gained.CardLevelBefore);
    if (cardUi) cardUi->Populate(*card, level, gained.CardCountBefore);
    if (cardsGainedTxt) cardsGainedTxt->SetText("x" + AddCommasToInt(gained.CardCountGained));

    const int required = GetCardsRequiredToNextLevel(card->leveling(), level);
    const int after = gained.CardCountBefore + gained.CardCountGained;
    const bool wasReady = required >= 0 && gained.CardCountBefore >= required;
    const bool isReady = required >= 0 && after >= required;
    SetActiveIfExists(readyToLevelUp, wasReady);
    SetActiveIfExists(newCardGO, false);
    const auto& dialogs = MenuDialogsOf(gameConfig_->Data());
    co_await Seconds{dialogs.perkUnlockDelaySecs};

    if (cardUi && cardUi->LevelBar) cardUi->LevelBar->AnimateToCardNumber(after, 0.5f, false);
    const auto mark = [this](SceneObject& object, const char* sound) {
        object.SetActive(true);  // its own animation starts with it
        GetEngine().audio.Post(sound);
    };
    if (isReady && !wasReady && readyToLevelUp) {
        co_await Seconds{0.1};
        mark(*readyToLevelUp, "ui-card-xp-up");
    } else if (wasReady && !alreadyReadyToLevelUpSound.empty()) {
        co_await Seconds{0.3};
        GetEngine().audio.Post(alreadyReadyToLevelUpSound);
    }
    if (gained.CardLevelBefore == 0 && newCardGO) {
        co_await Seconds{0.1};
        mark(*newCardGO, "lootbox-dupe");
    }
    co_await Seconds{0.5};
}

Routine CharacterCardRewardCard::Celebrate(std::shared_ptr<const RewardingStep> step) {
    const auto& gained = dynamic_cast<const RewardingCharacterCardGainedStep&>(*step);
    const EntityTemplate* hero = gained.CardGained ? gained.CardGained->entity() : nullptr;
    if (!gained.HeroJustUnlocked || !hero) co_return;
    const auto& config = RewardingUiOf(gameConfig_->Data());
    auto* dialog =
        ui_->AddDialogPrototypeFromAsset<HeroUnlockedDialog>(config.heroUnlockedDialog());
    if (dialog) co_await dialog->PopulateAnimate(*hero);
}

}  // namespace grindle
