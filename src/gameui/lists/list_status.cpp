#include "gameui/lists/list_status.h"

#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void ListStatus::OnStart() {
    if (retryBtn) retryBtn->Clicked.Add(Bind<&ListStatus::OnRetryClicked>(this));
}

void ListStatus::Show(bool isBusy, std::string_view text, bool canRetry) {
    Object().SetActive(true);
    SetActiveIfExists(busy, isBusy);
    SetActiveIfExists(retryBtn, canRetry);
    if (message) message->SetText(text);
}

}  // namespace grindle
