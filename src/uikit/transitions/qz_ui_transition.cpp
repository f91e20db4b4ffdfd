/*
 * Runs the life of a cover from its locks and its state. Starting a fade sets the state and leaves
 * the drawing to the subclass, which reports back when it is done. Late updates begin the fade out
 * once no lock has been held for a short while, and the last report ends the object.
 */
#include "uikit/transitions/qz_ui_transition.h"

#include <sstream>

#include "engine/frame/engine.h"
#include "engine/ui/canvas/canvas_group.h"
#include "foundation/logging/logger.h"
#include "foundation/platform/developer_run.h"
#include "foundation/platform/stack_trace.h"
#include "uikit/root/qz_root_ui.h"

namespace grindle {

using State = QZUITranstionState;

namespace {

void LogHold(const char* what, const QZUITransitionLock& token) {
    if (!IsDeveloperRun()) return;
    std::ostringstream name;
    // The token's address is its name in the log, so that a release can be matched with its
    // retain.
    name << &token;
    Logger::DebugCh(TransitionLocker::CH, "Transition", what, name.str(), CallStack());
}

}  // namespace

QZUITransitionLockPtr TransitionLocker::Retain() {
    QZUITransitionLockPtr token = QZLocker::Retain();
    LogHold("Show", *token);
    return token;
}

void TransitionLocker::Release(QZUITransitionLock& token) {
    LogHold("Release", token);
    QZLocker::Release(token);
}

bool QZUITransitionLock::FadedIn() const {
    return !parent_ || parent_->State() == State::FadedIn;
}
bool QZUITransitionLock::FadedOut() const {
    return !parent_ || parent_->State() == State::FadedOut;
}
void QZUITransitionLock::FastForward() const {
    if (parent_) parent_->FastForward();
}
Routine QZUITransitionLock::WaitForFadeIn() const {
    // A weak copy of its own keeps the loop from reaching through the lock after each pause, and
    // ends the wait if the cover is destroyed.
    const Weak<QZUITransition> parent = parent_;
    while (parent && parent->State() == State::FadingIn) co_await NextFrame{};
}

QZUITransitionLockPtr QZUITransition::Retain() {
    QZUITransitionLockPtr lock = locker_.Retain();
    // Without a parent the lock would report both fades as done.
    lock->parent_ = this;
    return lock;
}

void QZUITransition::LockInteraction(QZRootUI& root) {
    interactionLock_ = root.LockInteraction();
}

void QZUITransition::LetInteractionThrough() const {
    if (auto* group = Object().Get<CanvasGroup>()) group->blocksTouches = false;
}

bool QZUITransition::MayBeGivenUp() const {
    bool may = false;
    locker_.ForEachLockToken([&](const QZUITransitionLock& lock) { may |= lock.mayBeGivenUp; });
    return may;
}

void QZUITransition::OnStruck(Key key) {
    if (key != Key::Escape) return;
    // Only marks the locks that allow it. The cover stays until the holders let go, and the other
    // locks keep it up regardless.
    locker_.ForEachLockToken(
        [](QZUITransitionLock& lock) { lock.isGivenUp_ |= lock.mayBeGivenUp; });
}

void QZUITransition::FadeIn(bool instantly) {
    // Set before the hook, so that a subclass may report the end from within it; the other way
    // round, the finished state would be overwritten.
    state_ = State::FadingIn;
    DoFadeIn(instantly);
}

void QZUITransition::FadeOut(bool instantly) {
    state_ = State::FadingOut;
    DoFadeOut(instantly);
}

void QZUITransition::OnLateUpdate() {
    // A new lock sets the count back, so handing over between two holders causes no flicker. With
    // a delay of 0.05 and frames of 0.02 seconds, the fourth unlocked update starts the fade, even
    // if the cover is still fading in.
    if (!locker_.Unlocked() || !Transitioning()) {
        delayed_ = 0;
    } else if (delayed_ >= DelayBeforeRelease) {
        FadeOut(false);
    } else {
        delayed_ += GetEngine().time.delta;
    }
}

void QZUITransition::OnFadedIn() {
    // A second report is ignored, so subclasses may repeat it.
    if (state_ == State::FadedIn) return;
    state_ = State::FadedIn;
    locker_.ForEachLockToken([](QZUITransitionLock& lock) {
        // Emptied before it is called, so it cannot run twice.
        if (const auto tell = std::exchange(lock.fadedIn, nullptr)) tell();
    });
}

void QZUITransition::OnFadedOut() {
    if (state_ == State::FadedOut) return;
    state_ = State::FadedOut;
    locker_.ForEachLockToken([](QZUITransitionLock& lock) {
        if (const auto tell = std::exchange(lock.fadedOut, nullptr)) tell();
    });
    interactionLock_ = nullptr;
    Object().Destroy();
}

void QZUITransition::SetText(std::string_view text, int) {
    if (TextLbl) TextLbl->SetText(text);
}

void QZUITransition::SetProgress(float progress) {
    progress_ = progress;
    if (!ProgressSlider) return;
    ProgressSlider->Object().SetActive(progress >= 0);
    ProgressSlider->SetValue(progress);
}

}  // namespace grindle
