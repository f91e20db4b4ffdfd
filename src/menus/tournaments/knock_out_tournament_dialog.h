#pragma once

#include "gameui/dialogs/base_dialog.h"
#include "menus/tournaments/knock_out_tournament_panel_ui.h"

namespace grindle {

class BuyingHelper;
class MetaUi;

// The whole of a knock-out tournament, with all that can be done in it.
class KnockOutTournamentDialog : public BaseDialog {
  public:
    KnockOutTournamentPanelUi* panel = nullptr;
    ButtonSymbol* enrolBtn = nullptr;
    ButtonSymbol* buyLifeBtn = nullptr;
    ButtonSymbol* prestigeBtn = nullptr;
    ButtonSymbol* claimBtn = nullptr;

    void Populate(PlayerKnockOutTournament& tournament);

    void Inject(Container& scope) override;
    void OnStart() override;
    void OnUpdate() override;
    ButtonSymbol* ButtonForEnter() const override;

    static constexpr auto Fields() {
        using K = KnockOutTournamentDialog;
        return FieldsOf<&K::panel, &K::enrolBtn, &K::buyLifeBtn, &K::prestigeBtn, &K::claimBtn>(
            BaseDialog::Fields());
    }

  private:
    void OnEnrolClicked(ButtonSymbol& button);
    void OnBuyLifeClicked(ButtonSymbol& button);
    void OnPrestigeClicked(ButtonSymbol& button);
    void OnClaimClicked(ButtonSymbol& button);
    void Buy(Purchase (PlayerKnockOutTournament::*offer)());

    Weak<PlayerKnockOutTournament> tournament_;
    BuyingHelper* buying_ = nullptr;
    MetaUi* metaUi_ = nullptr;
};

}  // namespace grindle
