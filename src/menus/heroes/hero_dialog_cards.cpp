/*
 * Builds a small button for each card of the hero in the population data, and one large view for
 * the card that is selected. A selection, by press or by SelectSoon, goes through OnCardClicked,
 * which remembers the button, hands the card on as PreviewingCard and replaces the large view.
 * Equipping and upgrading go to the profile first, and the buttons and the view are then filled
 * again from the records found there. The handlers of the large view count on selectedCardBtn_,
 * which is set before that view is made.
 */
#include "menus/heroes/hero_dialog_cards.h"

#include <algorithm>
#include <ranges>

#include "app/assets/game_asset_loader.h"
#include "app/config/game_config_handle.h"
#include "config/gameplay/entities.h"
#include "config/rules/levels.h"
#include "engine/frame/engine.h"
#include "foundation/text/qz_lang.h"
#include "gameui/cards/card_upgrade.h"
#include "gameui/utils/reveal.h"
#include "menus/heroes/screen_hero_population_data.h"
#include "meta/arenas/player_arenas.h"
#include "meta/economy/buying_helper.h"
#include "meta/economy/player_character_cards.h"
#include "meta/profile/player_heroes.h"
#include "meta/profile/player_roosters.h"
#include "meta/profile/user_profile.h"

namespace grindle {

void HeroDialogCards::OnCreate() {
    HideIfParented(smallCardPrototype);
    HideIfParented(cardDetailsPrototype);
}

void HeroDialogCards::Inject(Container& scope) {
    scope.Get(populationData_, assets_, gameConfig_, user_, buying_);
}

void HeroDialogCards::OnStart() {
    if (!populationData_->Entity || !smallCardPrototype) return;
    for (const CharacterCardTemplate* card : SortedCards()) AddCardButton(*card);
    SelectFirst();
}

// The saved state is shown: what was about to be told has ended with the tab that the player has
// left.
void HeroDialogCards::OnEnable() {
    // Before any button exists this loop does nothing, and SelectFirst then returns at once.
    for (CharacterCardButton* button : smallCards_) {
        button->Populate(*button->Card(), RecordOf(button->Card()));
    }
    if (selectedCardBtn_) {
        ShowSaved(*selectedCardBtn_->Card());
    } else {
        // A selection may still be pending here. Starting a second one does no harm, as SelectSoon
        // looks again whether a card is selected before it picks one.
        SelectFirst();
    }
}

// Prefers the equipped card. If none is equipped, the front button is taken, which is the first in
// the order of SortedCards.
void HeroDialogCards::SelectFirst() {
    if (smallCards_.empty()) return;
    const auto equipped = std::ranges::find_if(smallCards_, [this](CharacterCardButton* button) {
        const CharacterCardTO* record = RecordOf(button->Card());
        return record && record->selected;
    });
    StartRoutine(SelectSoon(equipped == smallCards_.end() ? smallCards_.front() : *equipped));
}

// Cards are sorted: those that the player owns, then those within reach, then those that his
// division still locks.
std::vector<const CharacterCardTemplate*> HeroDialogCards::SortedCards() const {
    std::vector<const CharacterCardTemplate*> cards;
    for (const auto* card : gameConfig_->Cache().AllCharacterCards | std::views::reverse) {
        if (card->entity() == populationData_->Entity) cards.push_back(card);
    }
    // Being stable, the sort keeps the reversed config order within each group. If the config
    // lists A, B, C, D, with A and C owned, B within reach and D locked, the reversed list D, C,
    // B, A becomes C, A, B, D.
    std::ranges::stable_sort(cards, {}, [this](const CharacterCardTemplate* card) {
        if (RecordOf(card)) return 0;
        return user_->Profile.Arenas.HasReached(card->minDivision()) ? 1 : 2;
    });
    return cards;
}

const CharacterCardTO* HeroDialogCards::RecordOf(const CharacterCardTemplate* card) const {
    return user_->Profile.CharacterCards.FindCardTo(card);
}

void HeroDialogCards::AddCardButton(const CharacterCardTemplate& card) {
    constexpr int kFirstIndex = 2;
    auto* button = assets_->InstantiateInjected(smallCardPrototype, cardsContainer);
    button->Object().SetActive(true);
    const CharacterCardTO* record = RecordOf(&card);
    button->Populate(card, record);
    button->SetEquipped(record && record->selected);
    button->Clicked.Add(Bind<&HeroDialogCards::OnCardClicked>(this));
    // The index is taken before the button joins smallCards_, so the first button gets 2 and the
    // third gets 4.
    RevealTableItem(button->Object(), kFirstIndex + static_cast<int>(smallCards_.size()),
                    itemRevealSecs, itemRevealDelaySecs, 0.15f);
    smallCards_.push_back(button);
}

// A card that the player presses during the wait stays selected. The call to OnCardClicked comes
// last, since it leads to StopRoutines in PopulateCardDetail.
Routine HeroDialogCards::SelectSoon(CharacterCardButton* first) {
    co_await Seconds{0.2};
    if (!selectedCardBtn_) OnCardClicked(*first);
}

void HeroDialogCards::OnCardClicked(CharacterCardButton& button) {
    // A second press on the selected card changes nothing, so the large view is not built again
    // and its intro does not replay.
    if (&button == selectedCardBtn_) return;
    if (selectedCardBtn_) selectedCardBtn_->SetSelected(false);
    selectedCardBtn_ = &button;
    button.SetSelected(true);
    populationData_->PreviewingCard = button.Card();
    // Has to come before the button is populated again: MarkSeen is called in here, and the button
    // should be drawn from the state after it.
    PopulateCardDetail(*button.Card());
    button.Populate(*button.Card(), RecordOf(button.Card()));  // it is not new any more
}

void HeroDialogCards::PopulateCardDetail(const CharacterCardTemplate& card) {
    // Ends a pending SelectSoon, and an UpgradeSequence that still holds a plain pointer to the
    // view that is about to go.
    StopRoutines();
    user_->Profile.Roosters.MarkSeen(PlayerRoosters::GetQueryForCard(card));
    if (CharacterCardUi* old = currentCardDetails_.Get()) {
        // The old view outlives this call if it has an outro to play, and is destroyed when that
        // completes. Without a sequence it is destroyed at once.
        const auto outro = old->Outro ? old->Outro->OnTriggerSequence() : nullptr;
        if (outro) {
            outro->onComplete.emplace_back([object = &old->Object()] { object->Destroy(); });
        } else {
            old->Object().Destroy();
        }
    }
    if (!cardDetailsPrototype) return;
    auto* view =
        assets_->InstantiateInjected(cardDetailsPrototype, cardDetailsPrototype->Object().Parent());
    view->Object().SetActive(true);
    // Must be set before ShowSaved below, which returns early while there is no current view.
    currentCardDetails_ = view;
    if (view->External_EquipBtn) {
        view->External_EquipBtn->Clicked.Add(Bind<&HeroDialogCards::OnEquipClicked>(this));
    }
    if (view->External_UpgradeBtn) {
        view->External_UpgradeBtn->Clicked.Add(Bind<&HeroDialogCards::OnUpgradeClicked>(this));
    }
    ShowSaved(card);
    if (view->Intro) view->Intro->OnTriggerSequence();
}

void HeroDialogCards::ShowSaved(const CharacterCardTemplate& card) {
    if (!currentCardDetails_) return;
    currentCardDetails_->PopulateOwnedOrNot(card, RecordOf(&card));
    UpdateButtons(card);
}

// Needs a current view, which callers have to make sure of. A card without a record shows neither
// button.
void HeroDialogCards::UpdateButtons(const CharacterCardTemplate& card) const {
    const CharacterCardTO* record = RecordOf(&card);
    if (ButtonSymbol* upgrade = currentCardDetails_->External_UpgradeBtn) {
        // Shown only for an owned card that has a next level. If the cards for that level are
        // still lacking, the button is visible but disabled; at the last level it is hidden.
        upgrade->Object().SetActive(record && GetNextCardLevel(card.leveling(), record->level));
        const bool isReady = record && user_->Profile.CharacterCards.HasCardsToUpgrade(*record);
        upgrade->SetInteractivity(isReady ? Interactivities::Enabled : Interactivities::Disabled);
    }
    if (ButtonSymbol* equip = currentCardDetails_->External_EquipBtn) {
        const bool isEquipped = record && record->selected;
        equip->Object().SetActive(record != nullptr);
        equip->SetText(QZLang::Tran(isEquipped ? "card-equipped" : "card-equip"));
        equip->SetInteractivity(isEquipped ? Interactivities::Disabled : Interactivities::Enabled);
    }
}

void HeroDialogCards::OnEquipClicked(ButtonSymbol&) {
    const CharacterCardTemplate& card = *selectedCardBtn_->Card();
    if (!RecordOf(&card)) return;
    user_->Profile.CharacterCards.SetCardSelected(card);
    user_->MarkDirty();
    // Reads the record again after SetCardSelected, which is what turns the equip button into its
    // disabled, equipped state.
    UpdateButtons(card);
    for (CharacterCardButton* button : smallCards_) button->SetEquipped(button->Card() == &card);
}

void HeroDialogCards::OnUpgradeClicked(ButtonSymbol&) {
    const CharacterCardTemplate& card = *selectedCardBtn_->Card();
    // The answer may come after this component is gone, hence the weak reference. The card is held
    // by plain reference, so its template has to stay valid until then. Null rewards leave
    // everything as it is.
    buying_->Buy(user_->Profile.CharacterCards.Upgrade(card),
                 [self = Weak<HeroDialogCards>(this),
                  &card](const std::shared_ptr<RewardingGroup>& rewards) {
                     if (self && rewards) self->OnUpgraded(card, *rewards);
                 });
}

// The player may have gone on to another card meanwhile.
void HeroDialogCards::OnUpgraded(const CharacterCardTemplate& card, const RewardingGroup& rewards) {
    // The small button is refreshed even if another card is selected by now; only the sequence on
    // the large view depends on the selection.
    for (CharacterCardButton* button : smallCards_) {
        if (button->Card() == &card) button->Populate(card, RecordOf(&card));
    }
    if (selectedCardBtn_->Card() != &card || !currentCardDetails_) return;
    for (const auto& step : rewards.RawSteps()) {
        const auto* upgraded = dynamic_cast<const RewardingCharacterCardUpgradedStep*>(step.get());
        if (!upgraded) continue;
        StopRoutines();
        StartRoutine(UpgradeSequence(*upgraded));
    }
}

// The step is taken by value because the routine goes on after OnUpgraded has returned, when a
// reference into the rewards might no longer hold.
Routine HeroDialogCards::UpgradeSequence(RewardingCharacterCardUpgradedStep step) {
    CharacterCardUi* view = currentCardDetails_.Get();
    const CharacterCardTemplate& card = *step.CardUpgraded.template_();
    // Hidden while the upgrade is shown. ShowSaved at the end brings the button back through
    // UpdateButtons if there is a further level.
    SetActiveIfExists(view->External_UpgradeBtn, false);
    const PlayerHeroTO hero = user_->Profile.Heroes.GetOrCreateHeroTO(*card.entity());
    const CardUpgradeSounds sounds;
    co_await ShowCardUpgrade(view, nullptr, step, hero, sounds);
    ShowSaved(card);
}

}  // namespace grindle
