#pragma once

#include <string_view>

#include "engine/ui/graphics/label.h"
#include "foundation/signals/connection.h"
#include "gameui/bars/level_bars.h"
#include "gameui/players/player_avatar_panel.h"

namespace grindle {

class Guild;
class PlayerLevel;
class PlayerProfile;
class UserProfile;
struct AllianceMemberDataTO;
struct PlayerBasicInfoTO;
struct WorldPlayerTO;

// Who a player is. Each part may be missing.
class PlayerPanel : public Component {
  public:
    Label* nameTxt = nullptr;
    Label* currentLvlShortTxt = nullptr;
    Label* guildNameTxt = nullptr;
    PlayerLevelBar* lvlBar = nullptr;
    PlayerAvatarPanel* avatar = nullptr;
    bool AutoProfile = false;  // shows the user from the start

    void Populate(PlayerProfile& player);
    void Populate(const WorldPlayerTO& player) const;
    void Populate(const PlayerBasicInfoTO& player) const;
    void Populate(const AllianceMemberDataTO& member) const;
    // Follows whatever changes about a profile, until it is given another one, or none.
    void SetAsAutoProfile(PlayerProfile* profile);

    void OnCreate() override;
    void Inject(Container& scope) override;
    void OnStart() override;

    static constexpr auto Fields() {
        using P = PlayerPanel;
        return FieldsOf<&P::nameTxt, &P::currentLvlShortTxt, &P::guildNameTxt, &P::lvlBar,
                        &P::avatar, &P::AutoProfile>();
    }

  private:
    void Show(std::string_view name, int level, uint32_t avatarId,
              std::string_view guild = "") const;
    void OnProfileChanged();
    void OnGuildChanged(Guild*) { OnProfileChanged(); }
    void ShowLevel(PlayerLevel& level);

    UserProfile* user_ = nullptr;  // none where nobody is signed in
    Weak<PlayerProfile> followed_;
    Connection nameChanges_;
    Connection avatarChanges_;
    Connection levelChanges_;
    Connection guildChanges_;
};

}  // namespace grindle
