#include "gameui/players/player_avatar_list.h"

#include "app/assets/game_asset_loader.h"
#include "config/meta/levelling.h"
#include "config/root/game_config.h"
#include "engine/container/container.h"
#include "gameui/utils/reveal.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void PlayerAvatarButton::Populate(const PlayerAvatar& avatar) {
    avatar_ = &avatar;
    if (avatarPanel) avatarPanel->Populate(avatar.id);
}

void PlayerAvatarButton::SetSelected(bool selected) {
    SetActiveIfExists(selectedIcon, selected);
}

void PlayerAvatarList::Inject(Container& scope) {
    scope.Get(avatarUtil_, assets_, user_);
}

void PlayerAvatarList::OnInjected() {
    if (!prototype || !parent) return;
    HideIfParented(prototype);
    for (const PlayerAvatar* avatar : avatarUtil_->GetAllAvatars()) {
        PlayerAvatarButton* button = assets_->InstantiateInjected(prototype, parent);
        if (!button) continue;
        button->Populate(*avatar);
        button->Clicked.Add(Bind<&PlayerAvatarList::OnClicked>(this));
        RevealTableItem(button->Object(), static_cast<int>(buttons_.size()), itemRevealSecs,
                        itemRevealDelaySecs, 0.15f);
        buttons_.push_back(button);
    }
    ShowSelected();
}

void PlayerAvatarList::OnClicked(ButtonSymbol& button) {
    user_->Profile.SetAvatarId(static_cast<PlayerAvatarButton&>(button).Avatar()->id);
    ShowSelected();
}

void PlayerAvatarList::ShowSelected() const {
    const PlayerAvatar* chosen = avatarUtil_->Find(user_->Profile.AvatarId());
    for (auto* button : buttons_) button->SetSelected(button->Avatar() == chosen);
}

}  // namespace grindle
