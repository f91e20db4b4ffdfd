#pragma once

#include "gameui/arenas/trophy_division_ui.h"
#include "gameui/cards/character_card_ui.h"
#include "gameui/players/player_panel.h"
#include "uikit/tracking/qz_ui_world_tracker.h"

namespace grindle {

struct CharacterTO;

// Over a hero on the stage: whose he is, how far that player has come, and with which weapon.
class ChooseClassNameDisplay : public QZUIWorldTracker {
  public:
    PlayerPanel* playerPanel = nullptr;
    Label* heroTxt = nullptr;
    CharacterCardUi* cardPanel = nullptr;
    TrophyDivisionUi* playerDivision = nullptr;

    void Populate(const WorldPlayerTO& player, const CharacterTO& hero) const;

    static constexpr auto Fields() {
        using C = ChooseClassNameDisplay;
        return FieldsOf<&C::playerPanel, &C::heroTxt, &C::cardPanel, &C::playerDivision>(
            QZUIWorldTracker::Fields());
    }
};

}  // namespace grindle
