#pragma once

#include <string_view>

#include "engine/objects/fields.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/events/key_handler.h"
#include "engine/ui/graphics/label.h"
#include "foundation/locks/qz_locker.h"
#include "uikit/root/markers.h"

namespace grindle {

class QZRootUI;
class QZUITransition;

enum class QZUITranstionState { FadingIn, FadedIn, FadingOut, FadedOut };

// Keeps a transition shown. One that is gone counts as faded, in and out.
class QZUITransitionLock : public QZLockToken {
  public:
    // Called once, when the cover has faded in while the lock is still held.
    std::function<void()> fadedIn;
    std::function<void()> fadedOut;

    bool FadedIn() const;
    bool FadedOut() const;
    // Whether the player can end the wait: whoever says so looks at IsGivenUp.
    bool mayBeGivenUp = false;

    // Whether he has done so, by Escape or a button of the cover.
    bool IsGivenUp() const { return isGivenUp_; }
    void FastForward() const;
    // Lets routines wait until it has faded in.
    Routine WaitForFadeIn() const;

  private:
    friend class QZUITransition;
    Weak<QZUITransition> parent_;
    bool isGivenUp_ = false;
};
using QZUITransitionLockPtr = std::shared_ptr<QZUITransitionLock>;

// In developer runs the log says who holds a cover: one that never goes is hard to find otherwise.
class TransitionLocker : public QZLocker<QZUITransitionLock> {
  public:
    static constexpr const char* CH = "UI";

    [[nodiscard]] QZUITransitionLockPtr Retain() override;
    void Release(QZUITransitionLock& token) override;
};

// A cover over the whole screen that hides a change of the scene, or a long wait. It fades in,
// stays while anybody holds a lock on it, fades out a moment after the last one is gone, and ends.
// Input does not get through it, keys included.
//
// How it fades is up to the classes below this one: they call OnFadedIn and OnFadedOut when it is
// done.
class QZUITransition : public QZUISceneLoadPersisted, public KeyHandler {
  public:
    float DelayBeforeRelease = 0.05f;  // seconds of the game
    Label* TextLbl = nullptr;          // optional
    Slider* ProgressSlider = nullptr;  // optional

    QZUITranstionState State() const { return state_; }
    bool Transitioning() const {
        return state_ == QZUITranstionState::FadingIn || state_ == QZUITranstionState::FadedIn;
    }

    [[nodiscard]] QZUITransitionLockPtr Retain();
    void ReleaseAll() { locker_.ReleaseAll(); }
    bool MayBeGivenUp() const;
    // When it begins it is settled whether the player waits or goes on with what he does.
    void LockInteraction(QZRootUI& root);
    void LetInteractionThrough() const;
    bool LocksInteraction() const { return interactionLock_ != nullptr; }

    void FadeIn(bool instantly);
    void FadeOut(bool instantly);
    // Goes to the end of the fade in, which may not have begun: that happens a frame after it was
    // asked for.
    virtual void FastForward() { startsFadedIn_ = true; }

    virtual void SetText(std::string_view text, int index);
    float Progress() const { return progress_; }
    // Progress shows on the bar, from 0 to 1; below 0 that is hidden.
    virtual void SetProgress(float progress);

    // All keys are the cover's own, unless another one shows it: then they are left to that.
    bool Owns(Key) const override { return LocksInteraction(); }
    void OnStruck(Key key) override;

    void OnStart() override { FadeIn(startsFadedIn_); }
    void OnLateUpdate() override;

    static constexpr auto Fields() {
        using Q = QZUITransition;
        return FieldsOf<&Q::DelayBeforeRelease, &Q::TextLbl, &Q::ProgressSlider>();
    }

  protected:
    virtual void DoFadeIn(bool instantly) = 0;
    virtual void DoFadeOut(bool instantly) = 0;
    // Sets the state of a transition that follows another one.
    void SetState(QZUITranstionState state) { state_ = state; }
    virtual void OnFadedIn();
    virtual void OnFadedOut();

  private:
    QZUITranstionState state_ = QZUITranstionState::FadingIn;
    bool startsFadedIn_ = false;
    std::shared_ptr<QZLockToken> interactionLock_;
    TransitionLocker locker_;
    float delayed_ = 0;  // since the last lock went
    float progress_ = 0;
};

}  // namespace grindle
