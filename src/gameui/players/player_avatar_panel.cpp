#include "gameui/players/player_avatar_panel.h"

#include "app/assets/game_asset_loader.h"
#include "app/config/game_config_handle.h"
#include "config/meta/levelling.h"
#include "config/root/game_config.h"
#include "config/rules/avatars.h"
#include "engine/container/container.h"

namespace grindle {

void PlayerAvatarUtil::Inject(Container& scope) {
    scope.Get(assets_, gameConfig_);
}

std::vector<const PlayerAvatar*> PlayerAvatarUtil::GetAllAvatars() const {
    std::vector<const PlayerAvatar*> avatars;
    for (const auto& avatar : gameConfig_->Data().playerAvatars) {
        if (avatar->icon()) avatars.push_back(avatar.Get());
    }
    return avatars;
}

const PlayerAvatar* PlayerAvatarUtil::Find(uint32_t avatarId) const {
    const PlayerAvatar* avatar = gameConfig_->Data().GetPlayerAvatarById(avatarId);
    return avatar && avatar->icon() ? avatar : FindFirstValidAvatar(gameConfig_->Data());
}

std::shared_ptr<const Sprite> PlayerAvatarUtil::Load(uint32_t avatarId) const {
    const PlayerAvatar* avatar = Find(avatarId);
    return avatar ? assets_->Load<Sprite>(avatar->icon()) : nullptr;
}

void PlayerAvatarPanel::Inject(Container& scope) {
    scope.Get(avatarUtil_);
}

void PlayerAvatarPanel::Populate(uint32_t avatarId) const {
    if (!icon) return;
    if (auto picture = avatarUtil_->Load(avatarId)) icon->SetSprite(std::move(picture));
}

}  // namespace grindle
