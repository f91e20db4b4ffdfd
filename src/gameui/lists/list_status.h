#pragma once

#include "engine/ui/graphics/label.h"
#include "foundation/signals/signal.h"
#include "uikit/controls/button_symbol.h"

namespace grindle {

// Stands in the place of a list that has nothing to show yet, and says why: it is being loaded, it
// is empty, or it could not be had. Then the player may try again. Loading that takes long is told.
class ListStatus : public Component {
  public:
    SceneObject* busy = nullptr;
    Label* message = nullptr;
    ButtonSymbol* retryBtn = nullptr;

    Signal<> Retried;

    void ShowBusy() { Show(true, {}, false); }
    void ShowEmpty(std::string_view why) { Show(false, why, false); }
    void ShowProblem(std::string_view what) { Show(false, what, true); }
    void Hide() { Object().SetActive(false); }

    void OnStart() override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        return FieldsOf<&ListStatus::busy, &ListStatus::message, &ListStatus::retryBtn>();
    }

  private:
    void OnRetryClicked(ButtonSymbol&) { Retried.Dispatch(); }
    void Show(bool isBusy, std::string_view text, bool canRetry);

    double secondsBusy_ = 0;
};

}  // namespace grindle
