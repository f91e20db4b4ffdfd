#pragma once

#include "engine/objects/fields.h"
#include "foundation/signals/signal.h"

namespace grindle {

// What a dialog does to those that are open when it comes.
enum class QueueBehaviours {
    QueueHideCurrent,   // they wait, out of sight
    QueueShowCurrent,   // they wait, and are still seen behind it
    ForceCloseCurrent,  // they end
};

// What every dialog carries. It closes once, and ends then.
class QZBaseDialog : public Component {
  public:
    QueueBehaviours QueueBehaviour = QueueBehaviours::QueueHideCurrent;
    Signal<QZBaseDialog&> Closed;

    bool IsClosed() const { return closed_; }
    void Close();
    virtual void CloseFromBackground() { Close(); }  // a click beside it
    virtual void CloseFromEscKey() { CloseFromBackground(); }

    // The queue tells it what becomes of it.
    virtual void DialogShown() { TransitionDialogIn(); }
    virtual void MovedToDialogQueue(bool hide);
    virtual void MovedDialogToTop(bool wasHidden);
    virtual bool IsTransitionActive() const { return false; }
    // Before that, a click beside it is the second one on what has opened it.
    virtual bool HasComeIn() const { return true; }

    void OnUpdate() override;

    static constexpr auto Fields() { return FieldsOf<&QZBaseDialog::QueueBehaviour>(); }

  protected:
    virtual void OnCloseStart() {}  // once
    virtual void TransitionDialogIn();
    virtual void TransitionDialogOut();

  private:
    bool closed_ = false;
    bool wasShown_ = false;
};

}  // namespace grindle
