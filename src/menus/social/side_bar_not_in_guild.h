#pragma once

#include "gameui/lists/list_status.h"
#include "menus/social/guild_ui_item.h"

namespace grindle {

class GameAllianceService;
class GameAssetLoader;
class GameConfigHandle;
class RootUI;
class UserProfile;

// The panel of who is in no guild: those that would take him, and a way to found his own.
class SideBarNotInGuild : public Component {
  public:
    GuildUiItem* guildItemPrototype = nullptr;
    ButtonSymbol* createGuildItem = nullptr;  // the last in the list
    SceneObject* allianceItemsHolder = nullptr;
    ListStatus* status = nullptr;

    void OnWake() override;
    void Inject(Container& scope) override;
    void OnEnable() override { Search(); }

    static constexpr auto Fields() {
        using S = SideBarNotInGuild;
        return FieldsOf<&S::guildItemPrototype, &S::createGuildItem, &S::allianceItemsHolder,
                        &S::status>();
    }

  private:
    void Search() { StartRoutine(SearchGuilds()); }
    Routine SearchGuilds();
    void Show(const std::vector<GuildPtr>& guilds);
    void OnJoinClicked(GuildUiItem& item);
    void OnCreateClicked(ButtonSymbol&);

    GameAllianceService* guildService_ = nullptr;
    GameAssetLoader* assets_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    RootUI* ui_ = nullptr;
    UserProfile* user_ = nullptr;
    std::vector<GuildUiItem*> rows_;
};

}  // namespace grindle
