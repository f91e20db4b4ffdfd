#pragma once

#include "engine/ui/graphics/label.h"
#include "gameui/dialogs/base_dialog.h"

namespace grindle {

class GameWorld;

// Who has no team yet sees who is in each, and joins one of them; or he looks at the match first.
class ChooseTeamDialog : public BaseDialog {
  public:
    ButtonSymbol* spectateBtn = nullptr;
    ButtonSymbol* joinBtn = nullptr;
    SceneObject* joiningView = nullptr;
    SceneObject* spectatingView = nullptr;
    Label* team1Txt = nullptr;
    Label* team2Txt = nullptr;
    ButtonSymbol* joinTeam1Btn = nullptr;
    ButtonSymbol* joinTeam2Btn = nullptr;

    Signal<int> TeamSelected;

    void ShowJoinView() const;
    void Spectate() const;

    void Inject(Container& scope) override;
    void OnWake() override;
    void OnUpdate() override;
    void CloseFromBackground() override {}  // only a choice closes the dialog
    // Who has no team, or watches, can still leave the match.
    bool Owns(Key key) const override { return key != Key::Escape && BaseDialog::Owns(key); }

    static constexpr auto Fields() {
        using C = ChooseTeamDialog;
        return FieldsOf<&C::spectateBtn, &C::joinBtn, &C::joiningView, &C::spectatingView,
                        &C::team1Txt, &C::team2Txt, &C::joinTeam1Btn, &C::joinTeam2Btn>(
            BaseDialog::Fields());
    }

  private:
    void OnSpectateClicked(ButtonSymbol&) { Spectate(); }
    void OnJoinClicked(ButtonSymbol&) { ShowJoinView(); }
    void OnTeam1Clicked(ButtonSymbol&) { Join(1); }
    void OnTeam2Clicked(ButtonSymbol&) { Join(2); }
    void Join(int team);
    void ShowTeam(int team, Label* list, ButtonSymbol* join) const;

    GameWorld* world_ = nullptr;
};

}  // namespace grindle
