#pragma once

#include "foundation/signals/connection.h"
#include "menus/social/guild_ui_item.h"
#include "uikit/layouts/tabbed_ui.h"

namespace grindle {

class ChatChannels;
class UserProfile;

// What a member sees first of his guild, and the way out. A badge for a message leads to the chat.
class SideBarInGuild : public Component {
  public:
    GuildUiItem* guildUi = nullptr;
    ButtonSymbol* leaveButton = nullptr;
    TabbedUI* tabs = nullptr;
    ButtonSymbol* chatTab = nullptr;

    void Repopulate() const;

    void Inject(Container& scope) override;
    void OnStart() override;
    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override { memberChanges_ = {}; }

    static constexpr auto Fields() {
        using S = SideBarInGuild;
        return FieldsOf<&S::guildUi, &S::leaveButton, &S::tabs, &S::chatTab>();
    }

  private:
    void OnMembersChanged(Guild&) { Repopulate(); }
    void OnLeaveClicked(ButtonSymbol&);

    UserProfile* user_ = nullptr;
    ChatChannels* chatChannels_ = nullptr;
    bool hasJustCome_ = false;
    Connection memberChanges_;
};

}  // namespace grindle
