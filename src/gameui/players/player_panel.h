#pragma once

#include "engine/ui/graphics/label.h"
#include "gameui/players/player_avatar_panel.h"

namespace grindle {

struct WorldPlayerTO;

// Who a player is. Each part may be missing.
class PlayerPanel : public Component {
  public:
    Label* nameTxt = nullptr;
    Label* currentLvlShortTxt = nullptr;
    PlayerAvatarPanel* avatar = nullptr;

    void Populate(const WorldPlayerTO& player) const;

    static constexpr auto Fields() {
        using P = PlayerPanel;
        return FieldsOf<&P::nameTxt, &P::currentLvlShortTxt, &P::avatar>();
    }
};

}  // namespace grindle
