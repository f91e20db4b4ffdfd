#pragma once

#include "gameui/players/player_avatar_panel.h"
#include "uikit/controls/button_symbol.h"

namespace grindle {

class UserProfile;
struct PlayerAvatar;

// One of the pictures that the player may choose.
class PlayerAvatarButton : public ButtonSymbol {
  public:
    PlayerAvatarPanel* avatarPanel = nullptr;
    SceneObject* selectedIcon = nullptr;

    void Populate(const PlayerAvatar& avatar);
    const PlayerAvatar* Avatar() const { return avatar_; }
    void SetSelected(bool selected);

    static constexpr auto Fields() {
        using B = PlayerAvatarButton;
        return FieldsOf<&B::avatarPanel, &B::selectedIcon>(ButtonSymbol::Fields());
    }

  private:
    const PlayerAvatar* avatar_ = nullptr;
};

// All pictures; the one that is pressed is the player's from then on.
class PlayerAvatarList : public Component {
  public:
    PlayerAvatarButton* prototype = nullptr;
    SceneObject* parent = nullptr;
    float itemRevealDelaySecs = 0;
    float itemRevealSecs = 0;

    void Inject(Container& scope) override;
    void OnInjected() override;

    static constexpr auto Fields() {
        using L = PlayerAvatarList;
        return FieldsOf<&L::prototype, &L::parent, &L::itemRevealDelaySecs, &L::itemRevealSecs>();
    }

  private:
    void OnClicked(ButtonSymbol& button);
    void ShowSelected() const;

    PlayerAvatarUtil* avatarUtil_ = nullptr;
    GameAssetLoader* assets_ = nullptr;
    UserProfile* user_ = nullptr;
    std::vector<PlayerAvatarButton*> buttons_;
};

}  // namespace grindle
