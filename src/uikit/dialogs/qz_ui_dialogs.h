#pragma once

#include <functional>

#include "engine/objects/fields.h"
#include "uikit/controls/button_symbol.h"
#include "uikit/dialogs/qz_base_dialog.h"

namespace grindle {

class Container;

// The open dialogs of the program: the current one, and those that wait below it. Behind their
// layer lies a background that takes all other touches; one on it closes the current dialog.
class QZUIDialogs : public Component {
  public:
    ButtonSymbol* backgroundBtn = nullptr;
    SceneObject* background = nullptr;

    Signal<> FirstDialogOpened;
    Signal<QZBaseDialog&> DialogOpened;
    Signal<> DialogClosed;
    Signal<> LastDialogClosed;

    // A copy of the prototype becomes the current dialog. Null without a prototype.
    SceneObject* AddDialogPrototype(const SceneObject* prototype, Container* scope = nullptr);
    void AddDialog(SceneObject& object);
    void CloseAllDialogs();

    // Whether there is one: from the first until the end of the frame in which the last closed.
    bool HasDialog() const { return hasDialog_; }
    QZBaseDialog* CurrentDialog() const { return current_.Get(); }
    bool ContainsDialog(const std::function<bool(const QZBaseDialog&)>& predicate) const;

    void OnWake() override;
    void OnLateUpdate() override;

    static constexpr auto Fields() {
        return FieldsOf<&QZUIDialogs::backgroundBtn, &QZUIDialogs::background>();
    }

  protected:
    virtual void ShowBackground();
    virtual void HideBackground();

  private:
    static bool IsOpen(const Weak<QZBaseDialog>& dialog) { return dialog && !dialog->IsClosed(); }
    void Queue(QueueBehaviours behaviour);
    void PromoteQueuedDialog();
    void BackgroundClicked(ButtonSymbol&);

    std::vector<Weak<QZBaseDialog>> queued_;  // the last is the next
    Weak<QZBaseDialog> current_;
    bool hasDialog_ = false;
};

}  // namespace grindle
