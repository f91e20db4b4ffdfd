#pragma once

#include "gameui/players/player_panel.h"

namespace grindle {

struct ChatEntry;

// One message of a chat, with who wrote it.
class ChatNotificationUiItem : public Component {
  public:
    PlayerPanel* playerPanel = nullptr;
    Label* messageTxt = nullptr;

    void Populate(const ChatEntry& entry) const;

    static constexpr auto Fields() {
        return FieldsOf<&ChatNotificationUiItem::playerPanel,
                        &ChatNotificationUiItem::messageTxt>();
    }
};

}  // namespace grindle
