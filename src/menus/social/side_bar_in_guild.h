#pragma once

#include "foundation/signals/connection.h"
#include "menus/social/guild_ui_item.h"

namespace grindle {

class UserProfile;

// What a member sees first of his guild, and the way out.
class SideBarInGuild : public Component {
  public:
    GuildUiItem* guildUi = nullptr;
    ButtonSymbol* leaveButton = nullptr;

    void Repopulate() const;

    void Inject(Container& scope) override;
    void OnStart() override;
    void OnEnable() override;
    void OnDisable() override { memberChanges_ = {}; }

    static constexpr auto Fields() {
        return FieldsOf<&SideBarInGuild::guildUi, &SideBarInGuild::leaveButton>();
    }

  private:
    void OnMembersChanged(Guild&) { Repopulate(); }
    void OnLeaveClicked(ButtonSymbol&);

    UserProfile* user_ = nullptr;
    Connection memberChanges_;
};

}  // namespace grindle
