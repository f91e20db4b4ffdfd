/*
 * Switches between the busy, empty and failed states through Show, and ends a long wait with a
 * message.
 */
#include "gameui/lists/list_status.h"

#include "engine/frame/engine.h"
#include "foundation/text/qz_lang.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void ListStatus::OnStart() {
    if (retryBtn) retryBtn->Clicked.Add(Bind<&ListStatus::OnRetryClicked>(this));
}

void ListStatus::OnUpdate() {
    constexpr double kLong = 4;
    if (!busy || !busy->Active()) return;
    secondsBusy_ += GetEngine().time.realDelta;
    // This turns busy off, so the check above stops the counting and the text is set once.
    if (secondsBusy_ > kLong) Show(false, QZLang::Tran("list-slow"), false);
}

void ListStatus::Show(bool isBusy, std::string_view text, bool canRetry) {
    // A later load thus gets its full 4 seconds.
    secondsBusy_ = 0;
    Object().SetActive(true);
    SetActiveIfExists(busy, isBusy);
    SetActiveIfExists(retryBtn, canRetry);
    if (message) message->SetText(text);
}

}  // namespace grindle
