#pragma once

#include "app/signals/goto_tab_signal.h"
#include "engine/ui/events/key_handler.h"
#include "engine/ui/graphics/ui_image.h"
#include "foundation/signals/connection.h"
#include "gameui/badges/rooster.h"
#include "gameui/screens/screen_stack.h"
#include "menus/main/menu_yard.h"
#include "uikit/layouts/tabbed_ui.h"

namespace grindle {

class AppPauseResumeRestartDetection;
class DeviceSettings;
class FrontEndPostMatchDisplay;
class GameAssetLoader;
class MetaUi;
class NewsFeedsManager;
class Notices;
class RootUI;
class TutorialLightbox;
class UserProfile;

// Where the player is at home between matches: the bars with who he is and what he has, the tabs,
// and the screens that they lead to.
class MainMenu : public Component, public KeyHandler {
  public:
    TabbedUI* tabs = nullptr;
    ScreenStack* Screens = nullptr;
    ButtonSymbol* shopButton = nullptr;  // all buttons are optional
    ButtonSymbol* heroesButton = nullptr;
    ButtonSymbol* arenasButton = nullptr;
    ButtonSymbol* profileButton = nullptr;
    ButtonSymbol* socialButton = nullptr;
    ButtonSymbol* newsButton = nullptr;
    ButtonSymbol* quitButton = nullptr;
    ButtonSymbol* battleButton = nullptr;  // for developers
    Rooster* herosRooster = nullptr;
    Rooster* newsRooster = nullptr;
    SceneObject* guildSideBar = nullptr;  // where there are guilds
    UiImage* dusk = nullptr;              // over the yard, behind most screens

    void Goto(MenuPlace place, const ScreenLaunchData& data);

    // The menu takes all keys: Enter is for the screen, Escape leads back home.
    bool Owns(Key) const override { return true; }
    void OnStruck(Key key) override;

    void Inject(Container& scope) override;
    void OnStart() override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using M = MainMenu;
        return FieldsOf<&M::tabs, &M::Screens, &M::shopButton, &M::heroesButton, &M::arenasButton,
                        &M::profileButton, &M::socialButton, &M::newsButton, &M::quitButton,
                        &M::battleButton, &M::herosRooster, &M::newsRooster, &M::guildSideBar,
                        &M::dusk>();
    }

  private:
    void OnTabClicked(ButtonSymbol& button);
    void OnQuitClicked(ButtonSymbol& button);
    void OnBattleClicked(ButtonSymbol& button);
    bool CanGoToShop() const;
    void HideBehind(const SceneObject& sideBar) const;
    void GoBack();
    void GuideAtHomeOnly() const;
    void SetBackground(MenuBackground background) const;
    Routine Open();
    void OpenFirstTab();

    GameConfigHandle* gameConfig_ = nullptr;
    const DeviceSettings* device_ = nullptr;
    GameAssetLoader* assets_ = nullptr;
    RootUI* ui_ = nullptr;
    UserProfile* user_ = nullptr;
    MetaUi* metaUi_ = nullptr;
    NewsFeedsManager* newsFeeds_ = nullptr;
    MenuYard* yard_ = nullptr;
    FrontEndPostMatchDisplay* postMatchDisplay_ = nullptr;
    Notices* notices_ = nullptr;
    AppPauseResumeRestartDetection* pauses_ = nullptr;
    TutorialLightbox* lightboxes_ = nullptr;
    GotoTabSignal* gotoTab_ = nullptr;
    Connection wishes_;
    MenuPlace current_ = MenuPlace::None;
};

}  // namespace grindle
