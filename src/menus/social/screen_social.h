#pragma once

#include "gameui/screens/screen_base.h"
#include "uikit/controls/button_symbol.h"

namespace grindle {

class GameAssetLoader;
class PlayerProfile;
class UserProfile;

// What is shown below one tab of the social screen. The component says how the tab is called.
class SocialPage : public Component {
  public:
    enum class Features { Guilds, Leaderboards };

    std::string tabTextId;
    Features feature = Features::Guilds;  // what the page belongs to

    // Whether a page is there: each feature can be turned off for everybody by itself.
    static bool IsOn(const PlayerProfile& profile, Features feature);

    static constexpr auto Fields() {
        return FieldsOf<&SocialPage::tabTextId, &SocialPage::feature>();
    }
};

// All that the player has to do with others, a page for each matter. Each is made when it is first
// looked at.
class ScreenSocial : public ScreenBase {
  public:
    std::vector<SocialPage*> pages;  // prototypes
    ButtonSymbol* tabPrototype = nullptr;
    SceneObject* tabsArea = nullptr;
    SceneObject* pageArea = nullptr;

    void ShowPage(size_t index);

    ScreenOutroDirection PreviousScreenReplacementDirection() const override {
        return ScreenOutroDirection::Right;
    }
    void OnWake() override;
    void Inject(Container& scope) override;
    void OnInjected() override;

    static constexpr auto Fields() {
        using S = ScreenSocial;
        return FieldsOf<&S::pages, &S::tabPrototype, &S::tabsArea, &S::pageArea>(
            ScreenBase::Fields());
    }

  private:
    void OnTabClicked(ButtonSymbol& button);

    GameAssetLoader* assets_ = nullptr;
    UserProfile* user_ = nullptr;
    std::vector<SocialPage*> open_;
    std::vector<ButtonSymbol*> tabs_;  // of the open pages
    std::vector<SceneObject*> shown_;  // null until it is looked at
};

}  // namespace grindle
