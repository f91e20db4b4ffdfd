#include "menus/main/main_menu.h"

#include "app/config/game_config_handle.h"
#include "app/settings/device_settings.h"
#include "config/root/settings.h"
#include "config/rules/ui_measures.h"
#include "config/ui/menu.h"
#include "engine/frame/engine.h"
#include "engine/tweens/properties.h"
#include "foundation/text/qz_lang.h"
#include "gameui/dialogs/basic_dialog.h"
#include "gameui/guidance/tutorial_lightbox.h"
#include "gameui/root/root_ui.h"
#include "gameui/screens/front_end_post_match_display.h"
#include "gameui/trophies/divisions_dialog.h"
#include "menus/social/screen_social.h"
#include "menus/social/side_bar_dragger.h"
#include "meta/arenas/player_arena_seasons.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/requirements.h"
#include "meta/economy/rewarding_group.h"
#include "meta/meta_ui.h"
#include "meta/news/news_feeds_manager.h"
#include "meta/profile/player_heroes.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {
namespace {

// Where a tab leads: a screen in the stack, or a dialog in front of it.
struct Place {
    const ScenoAsset* screen = nullptr;
    const ScenoAsset* dialog = nullptr;
    ButtonSymbol* tab = nullptr;
    MenuBackground background = MenuBackground::Alt;
};

Place FindPlace(const MainMenu& menu, const UIFrontEndTemplate& config, MenuTab tab) {
    const auto& screens = OrDefault(config.mainMenu);
    const auto& dialogs = OrDefault(config.dialogs);
    switch (tab) {
        case MenuTab::Shop:
            return {.screen = dialogs.shopDialog(), .tab = menu.shopButton};
        case MenuTab::Social:
            return {.screen = screens.screenSocial(), .tab = menu.socialButton};
        case MenuTab::Heroes:
            return {.screen = screens.screenHeroes(), .tab = menu.heroesButton};
        case MenuTab::Hero:
            return {.screen = dialogs.heroDialog(),
                    .tab = menu.heroesButton,
                    .background = MenuBackground::SpawnRoom};
        case MenuTab::Leaderboard:
            return {.screen = screens.screenLeaderboards()};
        case MenuTab::Arenas:
            return {.screen = screens.screenArenas(),
                    .tab = menu.arenasButton,
                    .background = MenuBackground::Main};
        case MenuTab::News:
            return {.screen = screens.screenNewsFeed(), .tab = menu.newsButton};
        case MenuTab::Profile:
            return {.dialog = dialogs.profileDialog()};
        case MenuTab::Divisions:
            return {.dialog = dialogs.divisionsDialog()};
        case MenuTab::None:
            break;
    }
    return {};
}

}  // namespace

void MainMenu::Inject(Container& scope) {
    scope.Get(gameConfig_, device_, assets_, ui_, user_, metaUi_, newsFeeds_, postMatchDisplay_,
              lightboxes_, gotoTab_, yard_);
}

void MainMenu::OnStart() {
    const auto wire = [this](ButtonSymbol* button, MenuTab tab, bool isOpen = true) {
        if (!button) return;
        button->UserData = tab;
        button->Clicked.Add(Bind<&MainMenu::OnTabClicked>(this));
        button->Object().SetActive(isOpen);
    };
    wire(shopButton, MenuTab::Shop, CanGoToShop());
    wire(heroesButton, MenuTab::Heroes);
    wire(arenasButton, MenuTab::Arenas);
    wire(profileButton, MenuTab::Profile);
    wire(newsButton, MenuTab::News);
    using enum SocialPage::Features;
    const bool hasGuilds = SocialPage::IsOn(user_->Profile, Guilds);
    wire(socialButton, MenuTab::Social,
         hasGuilds || SocialPage::IsOn(user_->Profile, Leaderboards));
    SetActiveIfExists(guildSideBar, hasGuilds);
    if (guildSideBar) HideBehind(*guildSideBar);
    if (quitButton) quitButton->Clicked.Add(Bind<&MainMenu::OnQuitClicked>(this));
    if (battleButton) {
        battleButton->Clicked.Add(Bind<&MainMenu::OnBattleClicked>(this));
        battleButton->Object().SetActive(device_->DebugMode.Get());
    }
    if (herosRooster) {
        herosRooster->SetQueryCallback(
            [user = user_] { return user->Profile.Heroes.GetRoosterCount(nullptr); });
    }
    if (newsRooster) {
        newsRooster->SetQueryCallback(
            [news = newsFeeds_] { return news->FindNumOfStoriesNotSeen(); });
    }
    wishes_ = Connection(*gotoTab_, Bind<&MainMenu::Goto>(this));
    StartRoutine(Open());
}

// The drawer then costs no more than the menu, also on a slow device.
void MainMenu::HideBehind(const SceneObject& sideBar) const {
    auto* drawer = sideBar.Get<SideBarDragger>();
    for (SceneObject* part : Object().Children()) {
        const bool stays = part == &sideBar || (dusk && part == &dusk->Object());
        if (drawer && !stays) drawer->Behind.push_back(&AddMissingComponent<CanvasGroup>(*part));
    }
}

// What a match settled meanwhile is told after the first screen has opened.
Routine MainMenu::Open() {
    co_await NextFrame{};
    OpenFirstTab();
    // The next screen then opens without waiting for the disk.
    for (const MenuTab tab : {MenuTab::Heroes, MenuTab::Shop, MenuTab::Profile, MenuTab::News}) {
        const Place place = FindPlace(*this, OrDefault(gameConfig_->Data().uiFrontEnd), tab);
        assets_->LoadAsyncWithCaching(place.screen ? place.screen : place.dialog,
                                      [](const LoadedAsset&) {});
    }
    co_await postMatchDisplay_->PopAllQueuesTask(this);
}

// News that nobody should miss come first, once.
void MainMenu::OpenFirstTab() {
    const auto& meta = OrDefault(gameConfig_->Data().metaConfig);
    const bool maySeeNews =
        Requirements::IsRequirementsMet(user_->Profile, meta.newsPopupRequirement.Get());
    const auto* story = maySeeNews ? newsFeeds_->FindStoryToPopupAtStart() : nullptr;
    if (story) return Goto(MenuTab::News, story);
    Goto(MenuTab::Arenas, {});
}

// A season that has ended pays as soon as nothing else is in front, or waits to be told: a match
// that was settled meanwhile still belongs to it.
void MainMenu::OnUpdate() {
    // The key that has just closed a dialog does no more than that.
    const bool hadDialog = std::exchange(hasDialog_, ui_->Dialogs().HasDialog());
    if (ui_->Transitions().Transitioning() || hadDialog || hasDialog_) return;
    const Input& input = GetEngine().input;
    const bool isBack = input.Pressed(Key::Escape) || input.Pressed(Key::Back);
    if (isBack && ui_->Dialogs().CloseFromBackgroundLock.Unlocked()) GoBack();
    if (!lightboxes_->IsFree()) return;
    const std::shared_ptr<RewardingGroup> rewards = user_->Profile.ArenaSeasons.UpdateSeason();
    if (!rewards || !rewards->HasRewards()) return;
    user_->Save();
    metaUi_->ShowReward(rewards);
}

void MainMenu::GoBack() {
    auto* drawer = guildSideBar ? guildSideBar->Get<SideBarDragger>() : nullptr;
    if (drawer && drawer->IsOpen()) return drawer->Close();
    if (Screens->GetScreenCount() > 1) {
        Screens->RemoveScreen(ScreenOutroDirection::Right);
    } else if (current_ != MenuTab::Arenas) {
        Goto(current_ == MenuTab::Hero ? MenuTab::Heroes : MenuTab::Arenas, {});
    }
}

bool MainMenu::CanGoToShop() const {
    const auto& meta = gameConfig_->Data().metaConfig;
    return !meta || Requirements::IsRequirementsMet(user_->Profile, meta->shopBtnRequirement.Get());
}

void MainMenu::Goto(MenuTab tab, const ScreenLaunchData& data) {
    if (tab == MenuTab::Shop && !CanGoToShop()) return;
    const Place place = FindPlace(*this, OrDefault(gameConfig_->Data().uiFrontEnd), tab);
    if (place.dialog) {
        SceneObject* dialog = ui_->AddDialogPrototypeFromAsset(place.dialog);
        auto* road = dialog ? dialog->Get<DivisionsDialog>() : nullptr;
        if (road) road->PopulateStatic(user_->Profile.Monies.Trophies());
        return;
    }
    // A screen without a tab leaves all of them to be pressed.
    if (tabs && place.tab) tabs->SetTab(*place.tab);
    if (tabs && place.screen && !place.tab) tabs->SetTab(TabbedUI::kNone);
    // Another hero needs another screen.
    const bool isOther = tab == MenuTab::Hero && data.index() != 0;
    ScreenBase* screen = place.screen ? Screens->SetScreen(place.screen, isOther) : nullptr;
    if (!screen) return;
    current_ = tab;
    SetBackground(place.background);
    if (data.index() != 0) screen->SetCustomScreenLaunchData(data);
}

void MainMenu::SetBackground(MenuBackground background) const {
    constexpr float kShade = 0.55f;
    yard_->SetBackground(background);
    if (!dusk) return;
    const float shade = background == MenuBackground::Main ? 0 : kShade;
    Tweens& tweens = GetEngine().tweens;
    tweens.Kill(dusk);
    tweens.Start(To(AlphaOf(static_cast<Graphic&>(*dusk)), shade, {.seconds = 0.6}));
}

void MainMenu::OnTabClicked(ButtonSymbol& button) {
    Goto(std::any_cast<MenuTab>(button.UserData), {});
}
// Below a screen its cross might as well mean that screen.
void MainMenu::OnQuitClicked(ButtonSymbol&) {
    Engine& engine = GetEngine();
    BasicDialog* dialog = ui_->ShowDialog(QZLang::Tran("hud-exit"), QZLang::Tran("menu-quit-sure"),
                                          QZLang::Tran("button-cancel"));
    if (!dialog) return engine.application.Quit();
    dialog->SetCloseOnBackgroundClick();
    dialog->AddButton(
        QZLang::Tran("hud-exit"), [&engine] { engine.application.Quit(); },
        BasicDialog::ButtonRole::Leaving);
}
void MainMenu::OnBattleClicked(ButtonSymbol& button) {
    const auto& screens = OrDefault(OrDefault(gameConfig_->Data().uiFrontEnd).mainMenu);
    if (!Screens->SetScreen(screens.screenBattleCustom())) return;
    current_ = MenuTab::None;
    if (tabs) tabs->SetTab(button);
    SetBackground(MenuBackground::Alt);
}

}  // namespace grindle
