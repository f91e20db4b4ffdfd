#pragma once

#include "engine/objects/fields.h"
#include "engine/ui/events/key_handler.h"
#include "foundation/signals/signal.h"

namespace grindle {

class ButtonSymbol;

// What a dialog does to those that are open when it comes.
enum class QueueBehaviours {
    QueueHideCurrent,   // they wait, out of sight
    QueueShowCurrent,   // they wait, and are still seen behind it
    ForceCloseCurrent,  // they end
};

// What every dialog carries. It closes once, and ends then. As long as it is open nobody behind it
// hears a key: Escape is a click beside it, and Enter presses its only button.
class QZBaseDialog : public Component, public KeyHandler {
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
    // Whether it has come in. A click or a key before that is meant for what was there before.
    virtual bool HasComeIn() const { return true; }

    // The button that Enter presses; null when the player has to choose.
    virtual ButtonSymbol* ButtonForEnter() const;

    bool Owns(Key) const override { return !closed_; }
    void OnStruck(Key key) override;

    static constexpr auto Fields() { return FieldsOf<&QZBaseDialog::QueueBehaviour>(); }

  protected:
    virtual void OnCloseStart() {}  // called once
    virtual void TransitionDialogIn();
    virtual void TransitionDialogOut();

  private:
    bool closed_ = false;
};

}  // namespace grindle
