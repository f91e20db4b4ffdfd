#pragma once

#include "gameui/dialogs/basic_dialog.h"

namespace grindle {

// Shows something for a time, and goes. A click beside it ends that earlier.
class AnimatedClosableDialog : public BasicDialog {
  public:
    TaskletPtr StartAnimation();

    void OnWake() override;
    // A dialog that was hidden meanwhile begins anew.
    void MovedDialogToTop(bool wasHidden) override;

  protected:
    virtual Routine Animate();
    virtual void AnimationStart() {}
    virtual void AnimationUpdate() {}    // in each frame
    virtual void AnimationComplete() {}  // unless it was ended earlier
    virtual float GetDurationSecs() const { return 1; }

  private:
    bool begun_ = false;
};

}  // namespace grindle
