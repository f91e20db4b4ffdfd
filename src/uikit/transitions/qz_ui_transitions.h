#pragma once

#include <map>
#include <string>

#include "uikit/transitions/qz_ui_transition.h"

namespace grindle {

// Shows the transitions of the program by their names; the one without a name is the default.
class QZUITransitions : public Component {
  public:
    void RegisterTransitionType(const SceneObject* prototype, std::string_view name);

    // Shows a transition for as long as the lock is held. One that is shown already is kept,
    // whatever its name; beside one that fades out, or that is shown in passing, a new one begins.
    [[nodiscard]] QZUITransitionLockPtr Show(std::string_view name = {}) {
        return TryShow(name).Retain();
    }
    // In passing: the player goes on with what he does, unless another one is shown already.
    [[nodiscard]] QZUITransitionLockPtr ShowInPassing(std::string_view name = {}) {
        return TryShow(name, true).Retain();
    }
    QZUITransition& TryShow(std::string_view name, bool inPassing = false);

    // The state of the one shown last. Without one it has faded out, and the rest does nothing.
    QZUITranstionState State() const {
        return current_ ? current_->State() : QZUITranstionState::FadedOut;
    }
    bool Transitioning() const { return current_ && current_->Transitioning(); }
    void ReleaseAllLocks();
    void SetText(std::string_view text, int layer = 0);
    float Progress() const { return current_ ? current_->Progress() : 0; }
    void SetProgress(float progress);
    // The bar creeps on: to be called in each frame of a wait of unknown length.
    void AddFakeProgress();
    void FastForward();

  private:
    void Begin(QZRootUI& root, std::string_view name);

    std::map<std::string, const SceneObject*, std::less<>> prototypes_;
    Weak<QZUITransition> current_;
};

}  // namespace grindle
