#include "gameui/dialogs/notices.h"

#include <algorithm>

#include "gameui/dialogs/basic_dialog.h"
#include "gameui/root/root_ui.h"

namespace grindle {

void Notices::Add(MetaUi::Message notice) {
    const auto same = std::ranges::find(waiting_, notice.Body, &MetaUi::Message::Body);
    if (same == waiting_.end()) waiting_.push_back(std::move(notice));
}

bool Notices::ShowNext(const RootUI& ui) {
    if (waiting_.empty()) return false;
    const MetaUi::Message& next = waiting_.front();
    BasicDialog* dialog = ui.ShowDialog(next.Title, next.Body, next.Button);
    if (dialog) dialog->Closed.Add(Bind<&Notices::OnClosed>(this));
    return dialog != nullptr;
}

}  // namespace grindle
