#pragma once

#include "gameui/players/player_panel.h"
#include "uikit/tracking/qz_ui_world_tracker.h"

namespace grindle {

struct CharacterTO;

// Over a hero on the stage: whose he is.
class ChooseClassNameDisplay : public QZUIWorldTracker {
  public:
    PlayerPanel* playerPanel = nullptr;
    Label* heroTxt = nullptr;

    void Populate(const WorldPlayerTO& player, const CharacterTO& hero) const;

    static constexpr auto Fields() {
        using C = ChooseClassNameDisplay;
        return FieldsOf<&C::playerPanel, &C::heroTxt>(QZUIWorldTracker::Fields());
    }
};

}  // namespace grindle
