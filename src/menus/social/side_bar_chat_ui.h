#pragma once

#include "engine/ui/controls/text_field.h"
#include "foundation/signals/connection.h"
#include "social/chat/chat_channels.h"
#include "uikit/controls/button_symbol.h"
#include "uikit/lists/qz_pooled_table_viewport.h"

namespace grindle {

class GameConfigHandle;
class GameNotificationService;
class ScenoObjectPooling;
class UserProfile;

// A talk, the newest message on top, and a field to take part in it.
class SideBarChatUi : public Component, private QZPooledTableViewport::DataProvider {
  public:
    QZPooledTableViewport* chatsTable = nullptr;
    ChatChannelKey channel = ChatChannelKey::GuildChat;
    TextField* chatInputField = nullptr;
    ButtonSymbol* chatSubmitBtn = nullptr;
    SceneObject* hasNewChatsHolder = nullptr;  // there is something above what is read
    SceneObject* emptyHolder = nullptr;        // nobody has said anything yet
    SceneObject* silentHolder = nullptr;       // nobody could say so: the service does not answer

    void Inject(Container& scope) override;
    void OnStart() override;
    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override { news_ = {}; }

    static constexpr auto Fields() {
        using S = SideBarChatUi;
        return FieldsOf<&S::chatsTable, &S::channel, &S::chatInputField, &S::chatSubmitBtn,
                        &S::hasNewChatsHolder, &S::emptyHolder, &S::silentHolder>();
    }

  private:
    UiRect* GetObjectAtIndex(int index) override;
    void ReleaseObject(SceneObject& row) override;

    void OnAdded(const ChatEntry&);
    void MarkSeen() const;
    void OnSubmitted(const std::string&) { writesOn_ = Send(); }
    void OnEdited(const std::string&);
    void OnSendClicked(ButtonSymbol&) { Send(); }
    bool Send();  // unless there is nothing to say

    ChatChannels* chatChannels_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    GameNotificationService* notifications_ = nullptr;
    ScenoObjectPooling* pool_ = nullptr;
    UserProfile* user_ = nullptr;
    ChatChannel* chat_ = nullptr;
    int clearIndex_ = -1;  // the chat's ClearIndex when the table was filled
    Connection news_;
    bool hasUnread_ = false;
    bool writesOn_ = false;  // whether the field stays open after Enter
};

}  // namespace grindle
