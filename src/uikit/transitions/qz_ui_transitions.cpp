/*
 * Keeps a weak reference to the cover shown last and decides whether it can serve a new request or
 * another has to be made. New covers are copies of registered prototypes, or the default one,
 * placed in the root's transition layer. The other calls are passed on to the current cover.
 */
#include "uikit/transitions/qz_ui_transitions.h"

#include <algorithm>

#include "engine/frame/engine.h"
#include "uikit/root/qz_root_ui.h"
#include "uikit/transitions/qz_ui_default_transition.h"

namespace grindle {

void QZUITransitions::RegisterTransitionType(const SceneObject* prototype, std::string_view name) {
    // Only the pointer is kept, so the prototype has to outlive its use here. The same name again
    // replaces the earlier entry.
    prototypes_[std::string(name)] = prototype;
}

QZUITransition& QZUITransitions::TryShow(std::string_view name, bool inPassing) {
    // One in passing need not hide anything: who needs more gets another one in front of it.
    const bool serves = Transitioning() && (inPassing || current_->LocksInteraction());
    if (serves) return *current_.Get();
    // The root UI has to sit on this same object.
    auto& root = *Object().Get<QZRootUI>();
    Begin(root, name);
    if (inPassing) {
        current_->LetInteractionThrough();
    } else {
        current_->LockInteraction(root);
    }
    return *current_.Get();
}

void QZUITransitions::Begin(QZRootUI& root, std::string_view name) {
    // Drops only the reference: an older cover goes on fading out by itself.
    current_ = nullptr;
    const auto known = prototypes_.find(name);
    if (known != prototypes_.end() && known->second) {
        current_ =
            GetEngine().Instantiate(*known->second, &root.TransitionLayer()).Get<QZUITransition>();
    }
    // Reached for an unknown name, a null prototype, or a copy that has no transition on it.
    if (!current_) {
        current_ = &GetEngine()
                        .Create("DefaultTransition", &root.TransitionLayer())
                        .Add<QZUIDefaultTransition>();
    }
    current_->Object().SetActive(true);
}

void QZUITransitions::ReleaseAllLocks() {
    if (current_) current_->ReleaseAll();
}
void QZUITransitions::SetText(std::string_view text, int layer) {
    if (current_) current_->SetText(text, layer);
}
void QZUITransitions::SetProgress(float progress) {
    if (current_) current_->SetProgress(progress);
}
void QZUITransitions::AddFakeProgress() {
    // Adds a quarter per second up to 0.75, then slows with what is left: a frame of 0.1 seconds
    // adds 0.025 at 0.5, but 0.01 at 0.9.
    SetProgress(Progress() + GetEngine().time.delta * std::min(0.25f, 1 - Progress()));
}
void QZUITransitions::FastForward() {
    if (current_) current_->FastForward();
}

}  // namespace grindle
