/*
 * Declares a dialog that puts one card view together with an upgrade button and a price, and lists
 * those three parts along with the fields of its base dialog.
 */
#pragma once

#include "gameui/cards/character_card_ui.h"
#include "gameui/dialogs/base_dialog.h"

namespace grindle {

// Only pointers and references to these two appear below, so a forward declaration is enough; code
// that calls into them has to include their headers.
class BuyingHelper;
class RewardingGroup;

// A weapon card of the player, and what its next level costs.
class CharacterCardDialog : public BaseDialog {
  public:
    CharacterCardUi* cardUi = nullptr;
    ButtonSymbol* upgradeBtn = nullptr;
    CurrencySymbol* upgradeCost = nullptr;

    void Populate(const CharacterCardTemplate& card);

    void OnWake() override;
    void Inject(Container& scope) override;
    void MovedDialogToTop(bool wasHidden) override;

    static constexpr auto Fields() {
        using C = CharacterCardDialog;
        return FieldsOf<&C::cardUi, &C::upgradeBtn, &C::upgradeCost>(BaseDialog::Fields());
    }

  private:
    void ShowOffer(const CharacterCardTO* owned) const;
    void OnUpgradeClicked(ButtonSymbol&);
    void ShowUpgrade(const RewardingGroup& rewards);

    UserProfile* user_ = nullptr;
    BuyingHelper* buying_ = nullptr;
    const CharacterCardTemplate* card_ = nullptr;
};

}  // namespace grindle
