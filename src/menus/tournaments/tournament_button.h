#pragma once

#include "menus/tournaments/base_tournament_panel_ui.h"

namespace grindle {

class UserProfile;

// Stands for a tournament among the arenas.
class TournamentButton : public Component {
  public:
    ButtonSymbol* Button = nullptr;
    BaseTournamentPanelUi* panel = nullptr;

    IPlayerTournament* Tournament() const { return panel->Tournament(); }
    void Populate(IPlayerTournament& tournament) const { panel->PopulateFromBase(tournament); }
    // What a tap on the tournament does.
    void Click();

    void Inject(Container& scope) override;
    void OnStart() override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        return FieldsOf<&TournamentButton::Button, &TournamentButton::panel>();
    }

  private:
    void OnClicked(ButtonSymbol&) { Click(); }

    UserProfile* user_ = nullptr;
};

}  // namespace grindle
