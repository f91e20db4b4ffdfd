#pragma once

#include "engine/ui/graphics/label.h"
#include "gameui/dialogs/base_dialog.h"

namespace grindle {

class GameWorld;

// Who has won, with the score, why where that does not say it, and the announcer's word; a match
// that is only watched tells the score alone. A click beside it does not close it.
class RoundEndedDialog : public BaseDialog {
  public:
    SceneObject* YouWon = nullptr;
    SceneObject* YouLost = nullptr;
    SceneObject* YouDraw = nullptr;
    Label* ScoreText = nullptr;
    Label* ReasonText = nullptr;

    void Inject(Container& scope) override;
    void OnInjected() override;
    void CloseFromBackground() override {}

    static constexpr auto Fields() {
        using R = RoundEndedDialog;
        return FieldsOf<&R::YouWon, &R::YouLost, &R::YouDraw, &R::ScoreText, &R::ReasonText>(
            BaseDialog::Fields());
    }

  private:
    std::string Score() const;
    std::string Reason() const;

    GameWorld* world_ = nullptr;
};

}  // namespace grindle
