/*
 * Queues notices and shows them one at a time; a notice stays at the front while its dialog is
 * open, and OnClosed removes it.
 */
#include "gameui/dialogs/notices.h"

#include <algorithm>

#include "gameui/dialogs/basic_dialog.h"
#include "gameui/root/root_ui.h"

namespace grindle {

void Notices::Add(MetaUi::Message notice, MetaUi::Done read) {
    const auto isSame = [&](const Notice& other) { return other.message.Body == notice.Body; };
    // The body alone decides; the read callback of a repeated notice is dropped.
    if (std::ranges::any_of(waiting_, isSame)) return;
    waiting_.push_back({std::move(notice), std::move(read)});
}

bool Notices::ShowNext(const RootUI& ui) {
    if (waiting_.empty()) return false;
    const MetaUi::Message& next = waiting_.front().message;
    BasicDialog* dialog = ui.ShowDialog(next.Title, next.Body, next.Button);
    if (dialog) dialog->Closed.Add(Bind<&Notices::OnClosed>(this));
    return dialog != nullptr;
}

void Notices::OnClosed(QZBaseDialog&) {
    // Moved out and popped before the call, so that the callback finds the queue already advanced.
    const MetaUi::Done read = std::move(waiting_.front().read);
    waiting_.pop_front();
    if (read) read();
}

}  // namespace grindle
