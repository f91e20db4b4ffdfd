/*
 * Keeps one current dialog and a stack of those that wait. A new dialog pushes the current one
 * onto the stack, and those still seen are hidden, left or closed. That a dialog has closed is
 * noticed only in OnLateUpdate, which brings back the last one queued that is still open or, if
 * there is none, puts the background away. Dialogs are held weakly, so a destroyed one counts as
 * closed.
 */
#include "uikit/dialogs/qz_ui_dialogs.h"

#include <algorithm>

#include "engine/frame/engine.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "uikit/root/qz_root_ui.h"

namespace grindle {

void QZUIDialogs::OnWake() {
    if (background) {
        background->SetActive(false);
        // The background reaches beyond its layer, which leaves the edges beside a notch free and
        // bright.
        const SceneObject& layer = Object().Get<QZRootUI>()->DialogLayer();
        background->SetParent(&Object(), false);
        const size_t behind = layer.SiblingIndex();
        // With the layer at 2 and the background at 5, the background goes to 2 and the layer
        // moves up to 3. A background that is already lower must stay, or it could end up in
        // front.
        if (background->SiblingIndex() > behind) background->SetSiblingIndex(behind);
    }
    if (backgroundBtn) backgroundBtn->Clicked.Add(Bind<&QZUIDialogs::BackgroundClicked>(this));
}

SceneObject* QZUIDialogs::AddDialogPrototype(const SceneObject* prototype, Container* scope) {
    if (!prototype) return nullptr;
    SceneObject& layer = Object().Get<QZRootUI>()->DialogLayer();
    SceneObject& dialog = GetEngine().Instantiate(*prototype, &layer, scope);
    AddDialog(dialog);
    return &dialog;
}

void QZUIDialogs::AddDialog(SceneObject& object) {
    if (!current_) {
        ShowBackground();
        FirstDialogOpened.Dispatch();
    }
    object.SetParent(&Object().Get<QZRootUI>()->DialogLayer(), false);
    hasDialog_ = true;
    auto& dialog = AddMissingComponent<QZBaseDialog>(object);
    // Must come before current_ is replaced, as it queues the old one; the new dialog is not in
    // the stack yet and so is not hidden with the rest.
    Queue(dialog.QueueBehaviour);
    current_ = &dialog;
    dialog.DialogShown();
    DialogOpened.Dispatch(dialog);
}

// All dialogs that are still seen are hidden or closed, not only the current one.
void QZUIDialogs::Queue(QueueBehaviours behaviour) {
    if (IsOpen(current_)) queued_.push_back(current_);
    // A copy, since closing calls listeners, and these may add dialogs and change queued_ during
    // the loop.
    const auto waiting = queued_;
    for (auto dialog = waiting.rbegin(); dialog != waiting.rend(); ++dialog) {
        // A dialog that is already hidden is passed over even by ForceCloseCurrent; it stays
        // queued and can come back later.
        if (!IsOpen(*dialog) || !(*dialog)->Object().Active()) continue;
        if (behaviour == QueueBehaviours::ForceCloseCurrent) {
            (*dialog)->Close();
        } else {
            (*dialog)->MovedToDialogQueue(behaviour == QueueBehaviours::QueueHideCurrent);
        }
    }
}

void QZUIDialogs::OnLateUpdate() {
    if (!hasDialog_ || IsOpen(current_)) return;
    current_ = nullptr;
    DialogClosed.Dispatch();
    // A listener of DialogClosed may have added a dialog; that one is current then, and the queue
    // goes on waiting.
    if (!current_) PromoteQueuedDialog();
    if (current_) return;
    hasDialog_ = false;
    HideBackground();
    LastDialogClosed.Dispatch();
}

void QZUIDialogs::PromoteQueuedDialog() {
    while (!queued_.empty() && !current_) {
        // Closed dialogs are dropped on the way: with A open below B, which has closed, B is
        // popped first and then A becomes current.
        if (IsOpen(queued_.back())) current_ = queued_.back();
        queued_.pop_back();
    }
    if (!current_) return;
    // One in transition may be on its way out though its object is still active, so it is brought
    // in as well.
    current_->MovedDialogToTop(!current_->Object().Active() || current_->IsTransitionActive());
}

void QZUIDialogs::CloseAllDialogs() {
    if (IsOpen(current_)) current_->Close();
    while (!queued_.empty()) {
        // Taken off the queue before it closes, so listeners may change the queue meanwhile.
        const Weak<QZBaseDialog> dialog = queued_.back();
        queued_.pop_back();
        if (IsOpen(dialog)) dialog->Close();
    }
}

bool QZUIDialogs::ContainsDialog(const std::function<bool(const QZBaseDialog&)>& predicate) const {
    const auto fits = [&](const Weak<QZBaseDialog>& dialog) {
        return dialog && predicate(*dialog.Get());
    };
    return fits(current_) || std::any_of(queued_.begin(), queued_.end(), fits);
}

void QZUIDialogs::ShowBackground() {
    SetActiveIfExists(background, true);
}
void QZUIDialogs::HideBackground() {
    SetActiveIfExists(background, false);
}

void QZUIDialogs::BackgroundClicked(ButtonSymbol&) {
    if (current_ && current_->HasComeIn()) current_->CloseFromBackground();
}

}  // namespace grindle
