#pragma once

#include "gameui/cards/card_upgrade.h"
#include "gameui/cards/character_card_ui.h"
#include "gameui/dialogs/base_dialog.h"

namespace grindle {

// How a card has gone up a level. It stays until the player has seen enough.
class CharacterCardUpgradedDialog : public BaseDialog {
  public:
    CharacterCardUi* charUi = nullptr;
    EntityPortraitPanel* entityUi = nullptr;  // the hero, who may learn more now
    UiRect* leveledBounceTarget = nullptr;    // bounces when the level jumps

    void PopulateUpgraded(const RewardingCharacterCardUpgradedStep& upgradeStep);

    void Inject(Container& scope) override;
    // The dialog stays in sight behind others: hidden, it would stand still.
    void MovedToDialogQueue(bool) override {}

    static constexpr auto Fields() {
        using C = CharacterCardUpgradedDialog;
        return FieldsOf<&C::charUi, &C::entityUi, &C::leveledBounceTarget>(BaseDialog::Fields());
    }

  private:
    UserProfile* user_ = nullptr;
};

}  // namespace grindle
