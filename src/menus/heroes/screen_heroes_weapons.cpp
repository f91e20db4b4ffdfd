/*
 * Shows the cards of the current hero as large views, and opens a dialog for the one that is
 * pressed. RePopulateCards replaces the whole set, with or without animation, and cardUis_ holds
 * just the present set. After a press a routine waits for the dialogs to close and then fills the
 * cards again from the profile.
 */
#include "menus/heroes/screen_heroes_weapons.h"

#include <ranges>

#include "app/assets/game_asset_loader.h"
#include "app/config/game_config_handle.h"
#include "config/meta/cards.h"
#include "config/rules/ui_measures.h"
#include "config/ui/menu.h"
#include "gameui/cards/character_card_dialog.h"
#include "gameui/root/root_ui.h"
#include "menus/heroes/screen_hero_population_data.h"
#include "meta/economy/player_character_cards.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void ScreenHeroesWeapons::OnWake() {
    ScreenBase::OnWake();
    HideIfParented(cardPrototype);
}

void ScreenHeroesWeapons::Inject(Container& scope) {
    ScreenBase::Inject(scope);
    scope.Get(populationData_, assets_, user_, ui_);
}

void ScreenHeroesWeapons::RemoveCards(bool animated) {
    constexpr float kDelay = 0.05f;
    float delay = 0;
    // The list is emptied before the loop, so it never keeps a view that is on its way out, and
    // AddCard can fill it at once.
    for (CharacterCardUi* card : std::exchange(cardUis_, {})) {
        SceneObject& object = card->Object();
        // Delays run 0, 0.05, 0.1 and so on, in the order of the cards.
        const float outroDelay = std::exchange(delay, delay + kDelay);
        if (!animated || !card->Outro) {
            object.Destroy();
            continue;
        }
        object.SetParent(&Object());  // out of the way of the new ones
        card->Outro->Delay = outroDelay;
        if (const auto outro = card->Outro->OnTriggerSequence()) {
            outro->onComplete.emplace_back([&object] { object.Destroy(); });
        }
    }
}

void ScreenHeroesWeapons::RePopulateCards(bool animated) {
    if (!populationData_->Entity || !cardsContainer || !cardPrototype) return;
    // Has to be counted before RemoveCards empties the list.
    const auto before = static_cast<float>(cardUis_.size());
    RemoveCards(animated);
    for (const CharacterCardTemplate* card : gameConfig_->Cache().AllCharacterCards) {
        if (card->entity() == populationData_->Entity) AddCard(*card);
    }
    // The intros wait longer the more cards leave. After 4 old cards the last new one starts at
    // 0.12 seconds, and the one before it at 0.19.
    float delay = before * 0.03f;
    for (const CharacterCardUi* card : cardUis_ | std::views::reverse) {
        if (!animated || !card->Intro) continue;
        card->Intro->Delay = std::exchange(delay, delay + 0.07f);
        card->Intro->OnTriggerSequence();
    }
}

void ScreenHeroesWeapons::AddCard(const CharacterCardTemplate& card) {
    auto* view = assets_->InstantiateInjected(cardPrototype, cardsContainer);
    view->Object().SetActive(true);
    view->PopulateOwnedOrNot(card, user_->Profile.CharacterCards.FindCardTo(&card));
    cardUis_.push_back(view);
    auto* button = view->Object().Get<ButtonSymbol>();
    // A card without a button on its own object is still shown, but cannot be pressed.
    if (!button) return;
    button->UserData = &card;
    button->Clicked.Add(Bind<&ScreenHeroesWeapons::OnCardClicked>(this));
}

void ScreenHeroesWeapons::OnCardClicked(ButtonSymbol& button) {
    const auto& dialogs = MenuDialogsOf(gameConfig_->Data());
    auto* dialog =
        ui_->AddDialogPrototypeFromAsset<CharacterCardDialog>(dialogs.characterCardDialog());
    if (!dialog) return;
    dialog->Populate(*std::any_cast<const CharacterCardTemplate*>(button.UserData));
    StartRoutine(WaitForDialogsAndRepopulate());
}

// The cards are shown anew after a dialog: the player may have raised one there.
Routine ScreenHeroesWeapons::WaitForDialogsAndRepopulate() {
    // Waits until no dialog is open at all, so one that was opened on top of the card's dialog
    // holds the refresh back too.
    co_await NextFrame{};
    while (ui_->Dialogs().HasDialog()) co_await NextFrame{};
    co_await NextFrame{};
    // Without animation the old views are destroyed at once and the new ones stand there with no
    // intro.
    RePopulateCards(false);
}

}  // namespace grindle
