#pragma once

#include "gameui/dialogs/base_dialog.h"
#include "menus/tournaments/trial_card_tournament_panel_ui.h"

namespace grindle {

class BuyingHelper;

// The whole of a trial-card tournament, where the worst cards can be cleared.
class TrialCardTournamentDialog : public BaseDialog {
  public:
    TrialCardTournamentPanelUi* panel = nullptr;
    ButtonSymbol* clearBtn = nullptr;

    void Populate(PlayerTrialCardTournament& tournament);

    void Inject(Container& scope) override;
    void OnStart() override;
    void OnUpdate() override;
    ButtonSymbol* ButtonForEnter() const override;

    static constexpr auto Fields() {
        using T = TrialCardTournamentDialog;
        return FieldsOf<&T::panel, &T::clearBtn>(BaseDialog::Fields());
    }

  private:
    void RemoveRedsButtonClicked(ButtonSymbol& button);

    Weak<PlayerTrialCardTournament> tournament_;
    BuyingHelper* buying_ = nullptr;
};

}  // namespace grindle
