#include "gameui/players/player_panel.h"

#include "config/transfer/match.h"
#include "foundation/text/char_array.h"

namespace grindle {

void PlayerPanel::Populate(const WorldPlayerTO& player) const {
    if (nameTxt) nameTxt->SetText(player.name);
    if (currentLvlShortTxt) {
        currentLvlShortTxt->SetText(CharArray::CleanShared().Write(player.playerLevel).View());
    }
    if (avatar) avatar->Populate(player.avatarId);
}

}  // namespace grindle
