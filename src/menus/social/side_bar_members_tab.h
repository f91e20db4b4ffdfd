#pragma once

#include "app/signals/scene_signals.h"
#include "gameui/lists/list_status.h"
#include "menus/social/guild_member_ui_item.h"

namespace grindle {

class GuildService;
class ScenoObjectPooling;

// The members of the player's guild. The whole list is asked for once a day; after that, the guild
// is kept up to date by what its members are told.
class SideBarMembersTab : public Component {
  public:
    GuildMemberUiItem* memberPrototype = nullptr;
    SceneObject* membersContainer = nullptr;
    ListStatus* status = nullptr;

    void OnWake() override;
    void Inject(Container& scope) override;
    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override { memberChanges_ = {}; }

    static constexpr auto Fields() {
        using S = SideBarMembersTab;
        return FieldsOf<&S::memberPrototype, &S::membersContainer, &S::status>();
    }

  private:
    void Repopulate();
    Routine Load(GuildPtr guild);
    void OnMembersChanged(Guild&) { Repopulate(); }
    // Makes a few rows in each frame, until there are as many as members.
    void Fill(const std::vector<GuildMemberPtr>& members);
    GuildMemberUiItem* AddRow();

    void OnJoinClicked(GuildMemberUiItem& item) { GoTo(LoginMode::JoinRoom, item); }
    void OnWatchClicked(GuildMemberUiItem& item) { GoTo(LoginMode::Spectate, item); }
    void GoTo(LoginMode mode, const GuildMemberUiItem& item) const;

    GuildService* guildService_ = nullptr;
    LoadLevelSignal* loadLevel_ = nullptr;
    ScenoObjectPooling* pool_ = nullptr;
    UserProfile* user_ = nullptr;
    std::vector<GuildMemberUiItem*> rows_;
    Connection memberChanges_;
    TaskletPtr loading_;
    GuildPtr shown_;
    bool invalidated_ = false;
};

}  // namespace grindle
