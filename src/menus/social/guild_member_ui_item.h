#pragma once

#include "engine/ui/controls/slider.h"
#include "engine/ui/graphics/label.h"
#include "foundation/signals/connection.h"
#include "gameui/players/player_avatar_panel.h"
#include "scenekit/pools/poolable.h"
#include "social/guilds/guild.h"
#include "uikit/controls/button_symbol.h"

namespace grindle {

class GameConfigHandle;
class UserProfile;

// A member of the player's guild: who he is, whether he is there, what he has done today, and a way
// into the match that he plays. It follows whatever changes about him.
class GuildMemberUiItem : public Component, public IPoolableScenoObject {
  public:
    Label* nameTxt = nullptr;
    SceneObject* onlineHolder = nullptr;
    SceneObject* offlineHolder = nullptr;
    ButtonSymbol* joinBattleBtn = nullptr;
    ButtonSymbol* watchBattleBtn = nullptr;
    PlayerAvatarPanel* avatarPanel = nullptr;
    Label* contributionTxt = nullptr;
    Slider* contributionProgress = nullptr;

    Signal<GuildMemberUiItem&> JoinBattleClicked;
    Signal<GuildMemberUiItem&> WatchBattleClicked;

    const GuildMemberPtr& Member() const { return member_; }
    void Populate(const GuildMemberPtr& member);

    void OnStart() override;
    void Inject(Container& scope) override;
    void OnPoolSleep() override;

    static constexpr auto Fields() {
        using G = GuildMemberUiItem;
        return FieldsOf<&G::nameTxt, &G::onlineHolder, &G::offlineHolder, &G::joinBattleBtn,
                        &G::watchBattleBtn, &G::avatarPanel, &G::contributionTxt,
                        &G::contributionProgress>();
    }

  private:
    void Redraw(GuildMember& member) const;
    void OnJoinClicked(ButtonSymbol&) { Tell(JoinBattleClicked); }
    void OnWatchClicked(ButtonSymbol&) { Tell(WatchBattleClicked); }
    void Tell(Signal<GuildMemberUiItem&>& clicked);

    GameConfigHandle* gameConfig_ = nullptr;
    UserProfile* user_ = nullptr;
    GuildMemberPtr member_;
    Connection changes_;
};

}  // namespace grindle
