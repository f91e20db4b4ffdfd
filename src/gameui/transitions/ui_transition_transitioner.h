#pragma once

#include "uikit/transitions/qz_ui_transition.h"

namespace grindle {

// A cover that sees to it by itself how it gives way to another one.
class CrossTransitionable {
  public:
    virtual void OnTransitioningFrom(QZUITransition* otherOldTransition) = 0;
    virtual void OnTransitioningTo(QZUITransition* otherNewTransition) = 0;

  protected:
    ~CrossTransitionable() = default;
};

// A cover that shows others, one after the other: each fades in over the one before, so that the
// screen is never bare between them.
class UITransitionTransitioner : public QZUITransition {
  public:
    // The id of the asset that is shown.
    const std::string& ActiveTransitionAsset() const { return activeAsset_; }
    // Changes to another cover; nothing happens when it is shown already.
    void TransitionTo(QZUITransition& transition, std::string_view asset);

    void OnLateUpdate() override;
    void SetText(std::string_view text, int index) override;
    void SetProgress(float progress) override;

  protected:
    void DoFadeIn(bool) override {}
    void DoFadeOut(bool) override;

  private:
    void FollowCurrent();
    void DestroyPrevious();

    std::string activeAsset_;
    Weak<QZUITransition> previous_;
    Weak<QZUITransition> current_;
    QZUITransitionLockPtr previousLock_;
    QZUITransitionLockPtr currentLock_;
};

}  // namespace grindle
