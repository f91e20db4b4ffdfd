#pragma once

#include "app/signals/goto_tab_signal.h"
#include "foundation/signals/connection.h"
#include "gameui/screens/screen_stack.h"
#include "uikit/layouts/tabbed_ui.h"

namespace grindle {

class FrontEndPostMatchDisplay;
class MetaUi;
class RootUI;
class UserProfile;

// Where the player is at home between matches: the bars with who he is and what he has, the tabs,
// and the screens that they lead to.
class MainMenu : public Component {
  public:
    TabbedUI* tabs = nullptr;
    ScreenStack* Screens = nullptr;
    ButtonSymbol* shopButton = nullptr;  // all buttons are optional
    ButtonSymbol* heroesButton = nullptr;
    ButtonSymbol* arenasButton = nullptr;
    ButtonSymbol* profileButton = nullptr;
    ButtonSymbol* quitButton = nullptr;

    void Goto(MenuTab tab, const ScreenLaunchData& data);

    void Inject(Container& scope) override;
    void OnStart() override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using M = MainMenu;
        return FieldsOf<&M::tabs, &M::Screens, &M::shopButton, &M::heroesButton, &M::arenasButton,
                        &M::profileButton, &M::quitButton>();
    }

  private:
    void OnTabClicked(ButtonSymbol& button);
    void OnQuitClicked(ButtonSymbol& button);
    bool CanGoToShop() const;
    Routine Open();

    GameConfigHandle* gameConfig_ = nullptr;
    RootUI* ui_ = nullptr;
    UserProfile* user_ = nullptr;
    MetaUi* metaUi_ = nullptr;
    FrontEndPostMatchDisplay* postMatchDisplay_ = nullptr;
    GotoTabSignal* gotoTab_ = nullptr;
    Connection wishes_;
};

}  // namespace grindle
