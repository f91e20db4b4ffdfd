/*
 * Shows one chat entry by copying its writer's name and avatar into a player record for the panel.
 */
#include "menus/social/chat_notification_ui_item.h"

#include "config/transfer/profile.h"
#include "social/chat/chat_channels.h"

namespace grindle {

void ChatNotificationUiItem::Populate(const ChatEntry& entry) const {
    PlayerBasicInfoTO player;
    player.name = entry.name;
    player.avatarId = entry.avatarId;
    playerPanel->Populate(player);
    messageTxt->SetText(entry.text);
}

}  // namespace grindle
