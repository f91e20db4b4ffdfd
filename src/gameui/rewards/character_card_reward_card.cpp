#include "gameui/rewards/character_card_reward_card.h"

#include <algorithm>

#include "app/config/game_config_handle.h"
#include "config/gameplay/entities.h"
#include "config/rules/levels.h"
#include "config/rules/ui_measures.h"
#include "config/ui/menu.h"
#include "engine/frame/engine.h"
#include "engine/tweens/value_tween.h"
#include "foundation/text/number_text.h"
#include "gameui/celebrations/hero_dialogs.h"
#include "gameui/root/root_ui.h"
#include "meta/economy/rewarding_steps.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void CharacterCardRewardCard::ShowCopies(int count) {
    copies_ = count;
    const bool hasNext = required_ > 0;
    SetActiveIfExists(copies, hasNext);
    if (copies && hasNext) {
        copies->SetValue(std::min(1.0f, static_cast<float>(count) / static_cast<float>(required_)));
    }
    if (!copiesTxt) return;
    copiesTxt->SetText(AddCommasToInt(count) + (hasNext ? "/" + AddCommasToInt(required_) : ""));
}

Routine CharacterCardRewardCard::PopulateAnimated(std::shared_ptr<const RewardingStep> step) {
    const auto& gained = dynamic_cast<const RewardingCharacterCardGainedStep&>(*step);
    const CharacterCardTemplate* card = gained.CardGained;
    if (!card) co_return;
    if (portrait && card->entity()) portrait->Populate(*card->entity(), false);
    if (nameTxt) nameTxt->SetText(card->name);
    if (cardsGainedTxt) cardsGainedTxt->SetText("x" + AddCommasToInt(gained.CardCountGained));

    required_ = GetCardsRequiredToNextLevel(card->leveling(), std::max(1, gained.CardLevelBefore));
    const int after = gained.CardCountBefore + gained.CardCountGained;
    const bool wasReady = required_ >= 0 && gained.CardCountBefore >= required_;
    const bool isReady = required_ >= 0 && after >= required_;
    SetActiveIfExists(readyToLevelUp, wasReady);
    SetActiveIfExists(newCardGO, false);
    ShowCopies(gained.CardCountBefore);
    const auto& dialogs = OrDefault(OrDefault(gameConfig_->Data().uiFrontEnd).dialogs);
    co_await Seconds{dialogs.perkUnlockDelaySecs};

    const auto shown =
        PropertyOf<&CharacterCardRewardCard::Copies, &CharacterCardRewardCard::ShowCopies>(this);
    GetEngine().tweens.Start(To(shown, after, {.seconds = 0.5}));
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
    const auto& config = OrDefault(OrDefault(gameConfig_->Data().uiFrontEnd).rewarding);
    auto* dialog = ui_->AddDialogPrototypeFromAsset<HeroUnlockedDialog>(config.heroUnlockedDialog());
    if (dialog) co_await dialog->PopulateAnimate(*hero);
}

}  // namespace grindle
