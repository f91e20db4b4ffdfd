/*
 * Runs a chat panel: the channel's entries fill a pooled table, the text field sends, and the
 * latest message is recorded as seen. OnUpdate fills the table again when clearIndex_ differs from
 * the chat's own, and Send sets it to -1 to force that. New messages are heard through a
 * connection held from OnEnable to OnDisable. The table gets and returns its rows through the two
 * data provider methods.
 */
#include "menus/social/side_bar_chat_ui.h"

#include "app/config/game_config_handle.h"
#include "app/pools/sceno_object_pooling.h"
#include "config/root/game_config.h"
#include "config/rules/ui_measures.h"
#include "config/ui/menu.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/ui/events/event_system.h"
#include "foundation/text/character_classes.h"
#include "menus/social/chat_notification_ui_item.h"
#include "meta/guild/game_notification_service.h"
#include "meta/profile/player_roosters.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {
namespace {
constexpr float kSecondsToTop = 0.5f;
}

void SideBarChatUi::Inject(Container& scope) {
    scope.Get(chatChannels_, gameConfig_, notifications_, pool_, user_);
    // The channel is read here, so it has to be set before injection.
    chat_ = &chatChannels_->GetChannel(channel);
}

void SideBarChatUi::OnStart() {
    chatInputField->submitted.Add(Bind<&SideBarChatUi::OnSubmitted>(this));
    chatInputField->edited.Add(Bind<&SideBarChatUi::OnEdited>(this));
    chatSubmitBtn->Clicked.Add(Bind<&SideBarChatUi::OnSendClicked>(this));
}

void SideBarChatUi::OnEnable() {
    news_ = Connection(chat_->Added, Bind<&SideBarChatUi::OnAdded>(this));
    hasUnread_ = false;
    SetActiveIfExists(hasNewChatsHolder, false);
    if (chatsTable->IsAtTop()) chatsTable->ScrollToTop(kSecondsToTop);
    MarkSeen();
}

// The latest message is looked up, as missed ones may come after new ones.
void SideBarChatUi::MarkSeen() const {
    const auto latest = chat_->CalculateLatestNotification();
    if (latest) user_->Profile.Roosters.SetLastSeenChat(*latest);
}

void SideBarChatUi::OnUpdate() {
    const int count = static_cast<int>(chat_->Entries().size());
    const bool isWorking = notifications_->IsWorking();
    SetActiveIfExists(emptyHolder, count == 0 && isWorking);
    SetActiveIfExists(silentHolder, !isWorking);
    if (clearIndex_ != chat_->ClearIndex()) {
        chatsTable->RemoveAll();
        // Leaves clearIndex_ unmatched while the chat is empty, so the table is filled on the
        // first update that finds an entry.
        if (count == 0) return;
        clearIndex_ = chat_->ClearIndex();
        // Passes the index of the last entry, 41 for 42 entries, in the same numbering that
        // GetObjectAtIndex uses.
        chatsTable->Populate(this, count - 1);
        chatsTable->PrePopulateNow(7);
        chatsTable->ScrollToTop(kSecondsToTop);
    }
    if (hasUnread_ && chatsTable->IsAtTop()) hasUnread_ = false;
    SetActiveIfExists(hasNewChatsHolder, hasUnread_);
}

void SideBarChatUi::OnAdded(const ChatEntry&) {
    // At the top the list follows the new message. Further down it keeps its place and the hint
    // comes on, provided that rows are drawn. The message is marked as seen in both cases.
    if (chatsTable->IsAtTop()) {
        chatsTable->ScrollToTop(kSecondsToTop);
    } else {
        hasUnread_ = chatsTable->DrawnCellsCount() > 0;
    }
    MarkSeen();
}

// --- Rows

UiRect* SideBarChatUi::GetObjectAtIndex(int index) {
    const auto& entries = chat_->Entries();
    // Null stands for no row, both outside the entries and when the pool gives none.
    if (index < 0 || index >= std::ssize(entries)) return nullptr;
    const auto& guilds = GuildUiOf(gameConfig_->Data());
    auto* row = pool_->TryGetC<ChatNotificationUiItem>(guilds.chatNotification(), &Object());
    if (!row) return nullptr;
    row->Populate(entries[static_cast<size_t>(index)]);
    return row->Object().Get<UiRect>();
}

void SideBarChatUi::ReleaseObject(SceneObject& row) {
    PooledScenoObject::Release(&row);
}

// --- Taking part

// The field stays open after Enter, which ends the writing: he may have more to say.
void SideBarChatUi::OnEdited(const std::string&) {
    // The exchange uses the flag up, so the field is selected again just once after a message sent
    // with Enter. Writing that ends otherwise stays ended.
    if (!std::exchange(writesOn_, false)) return;
    auto* events = GetEngine().scenes.FindFirst<EventSystem>();
    if (events) events->Select(&chatInputField->Object());
}

bool SideBarChatUi::Send() {
    const std::string text(Trim(chatInputField->Text()));
    // Blanks alone are not sent and stay in the field, and the false result lets Enter end the
    // writing.
    if (text.empty()) return false;
    chat_->Send(text);
    chatInputField->SetText("");
    if (!chatsTable->IsAtTop()) clearIndex_ = -1;  // shows his words, wherever he was reading
    return true;
}

}  // namespace grindle
