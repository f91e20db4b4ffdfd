/*
 * Builds the slots for boosters, the running ones first and the free ones behind them. Repopulate
 * destroys them all and reads the profile again; the start, a booster that ran out and a closed
 * dialog all lead there. Pressing a free slot opens the dialog for choosing a booster.
 */
#include "menus/boosters/boosts_list.h"

#include "app/assets/game_asset_loader.h"
#include "config/root/game_config.h"
#include "gameui/root/root_ui.h"
#include "menus/boosters/choose_booster_dialog.h"
#include "meta/economy/player_boosters.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void BoostsList::OnCreate() {
    HideIfParented(itemPrototype, &Object());
}

void BoostsList::Inject(Container& scope) {
    scope.Get(assets_, user_, ui_);
}

// The places are hidden while the game has no boosters.
void BoostsList::Repopulate() {
    if (!slotsContainer || !itemPrototype) return;
    DestroyChildren(slotsContainer, true);
    PlayerBoosters& boosters = user_->Profile.Boosters;
    // Done before the lookup, so that expired boosters take up no slot and the pointers fetched
    // next are not affected by the cleaning.
    boosters.CleanUpExpiredBoosters();
    const auto running = boosters.FindActiveBoosters();
    const bool isGameWithout = user_->Profile.Config().boosters.empty();
    const size_t count = isGameWithout ? 0 : static_cast<size_t>(boosters.MaxActiveBoosters());
    const bool isMarked = roosterNextAvailable && boosters.GetRoosterCount() > 0;
    for (size_t i = 0; i < count; ++i) {
        // With three places and one running booster, slot 0 shows it, slot 1 may be marked and
        // slot 2 is plainly free. When all places are taken, no index matches and nothing is
        // marked.
        AddSlot(i < running.size() ? running[i] : nullptr, isMarked && i == running.size());
    }
}

void BoostsList::AddSlot(const BoosterTO* running, bool isMarked) {
    BoosterUi* slot = assets_->InstantiateInjected(itemPrototype, slotsContainer);
    slot->Object().SetActive(true);
    if (running) {
        slot->Populate(*running);
    } else {
        slot->PopulateEmpty();
    }
    slot->SetRooster(isMarked);
    slot->RanOut.Add(Bind<&BoostsList::Repopulate>(this));
    if (!slot->UseButton) return;
    slot->UseButton->UserData = slot;
    slot->UseButton->Clicked.Add(Bind<&BoostsList::OnSlotClicked>(this));
}

void BoostsList::OnSlotClicked(ButtonSymbol& button) {
    // Asked at the press, because a slot may have become free since it was made.
    if (std::any_cast<BoosterUi*>(button.UserData)->IsRunning()) return;
    auto* dialog = ui_->AddDialogPrototype<ChooseBoosterDialog>(chooseDialog);
    if (dialog) dialog->Closed.Add(Bind<&BoostsList::OnDialogClosed>(this));
}

}  // namespace grindle
