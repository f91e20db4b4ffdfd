#include "menus/main/main_menu.h"

#include "app/config/game_config_handle.h"
#include "app/settings/device_settings.h"
#include "app/watchers/app_pause_resume_restart_detection.h"
#include "config/root/settings.h"
#include "config/rules/ui_measures.h"
#include "config/ui/menu.h"
#include "engine/frame/engine.h"
#include "engine/tweens/properties.h"
#include "foundation/text/qz_lang.h"
#include "gameui/dialogs/basic_dialog.h"
#include "gameui/dialogs/notices.h"
#include "gameui/guidance/lightbox_tutorial.h"
#include "gameui/guidance/tutorial_lightbox.h"
#include "gameui/root/root_ui.h"
#include "gameui/screens/front_end_post_match_display.h"
#include "gameui/trophies/divisions_dialog.h"
#include "menus/main/menu_places.h"
#include "menus/social/screen_social.h"
#include "menus/social/side_bar_dragger.h"
#include "meta/arenas/player_arena_seasons.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/requirements.h"
#include "meta/economy/rewarding_group.h"
#include "meta/match/player_open_matches.h"
#include "meta/meta_ui.h"
#include "meta/news/news_feeds_manager.h"
#include "meta/profile/player_heroes.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "uikit/controls/struck_button.h"

namespace grindle {

void MainMenu::Inject(Container& scope) {
    scope.Get(gameConfig_, device_, assets_, ui_, user_, metaUi_, newsFeeds_, postMatchDisplay_,
              notices_, pauses_, lightboxes_, gotoTab_, yard_);
}

void MainMenu::OnStart() {
    for (const MenuPlaceRow& row : AllMenuPlaces()) {
        ButtonSymbol* button = row.button ? this->*row.button : nullptr;
        if (!button || button->UserData.has_value()) continue;
        button->UserData = row.place;
        button->Clicked.Add(Bind<&MainMenu::OnTabClicked>(this));
    }
    SetActiveIfExists(shopButton, CanGoToShop());
    using enum SocialPage::Features;
    const bool hasGuilds = SocialPage::IsOn(user_->Profile, Guilds);
    SetActiveIfExists(socialButton, hasGuilds || SocialPage::IsOn(user_->Profile, Leaderboards));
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

// The menu hides behind an open drawer, which then costs no more than it, also on a slow device.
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
    // Screens are loaded ahead, and then open without waiting for the disk.
    for (const MenuPlace place :
         {MenuPlace::Heroes, MenuPlace::Shop, MenuPlace::Profile, MenuPlace::News}) {
        assets_->LoadAsyncWithCaching(FindMenuPlace(place).shown(gameConfig_->Data()),
                                      [](const LoadedAsset&) {});
    }
    co_await postMatchDisplay_->PopAllQueuesTask(this);
    co_await user_->Profile.OpenMatches.Settle();
}

// News that nobody should miss come first, once.
void MainMenu::OpenFirstTab() {
    const auto& meta = OrDefault(gameConfig_->Data().metaConfig);
    const bool maySeeNews =
        Requirements::IsRequirementsMet(user_->Profile, meta.newsPopupRequirement.Get());
    const auto* story = maySeeNews ? newsFeeds_->FindStoryToPopupAtStart() : nullptr;
    if (story) return Goto(MenuPlace::News, story);
    Goto(MenuPlace::Arenas, {});
}

// News and rewards that come by themselves wait until nothing else is in front, or still to be
// told, and until the player has joined those of the last match or let them go. A match that was
// settled meanwhile still belongs to the season that has ended.
void MainMenu::OnUpdate() {
    GuideAtHomeOnly();
    user_->Profile.ArenaSeasons.BeginFirstSeason();
    if (!lightboxes_->IsFree() || notices_->ShowNext(*ui_) || pauses_->BeginAnewIfOld()) return;
    const std::shared_ptr<RewardingGroup> rewards = user_->Profile.ArenaSeasons.UpdateSeason();
    if (!rewards || !rewards->HasRewards()) return;
    user_->Save();
    metaUi_->ShowReward(rewards);
}

// The tutorial rests while the player is busy on another screen.
void MainMenu::GuideAtHomeOnly() const {
    auto* guide = heroesButton ? heroesButton->Object().Get<LightboxTutorial>() : nullptr;
    if (guide) guide->SetEnabled(current_ == MenuPlace::Arenas && Screens->GetScreenCount() == 1);
}

// Keys wait for what is about to come in front: it has a right to be seen first. One may be the
// first sign of a player who was away.
void MainMenu::OnStruck(Key key) {
    if (!lightboxes_->IsScreenFree() || pauses_->BeginAnewIfOld()) return;
    if (key == Key::Escape) return GoBack();
    const ScreenBase* screen = key == Key::Enter ? Screens->Top() : nullptr;
    ButtonSymbol* button = screen ? screen->ButtonForEnter() : nullptr;
    if (button) Strike(*button);
}

void MainMenu::GoBack() {
    if (Screens->GetScreenCount() > 1) {
        Screens->RemoveScreen(ScreenOutroDirection::Right);
    } else if (current_ != MenuPlace::Arenas) {
        Goto(current_ == MenuPlace::Hero ? MenuPlace::Heroes : MenuPlace::Arenas, {});
    }
}

bool MainMenu::CanGoToShop() const {
    const auto& meta = gameConfig_->Data().metaConfig;
    return !meta || Requirements::IsRequirementsMet(user_->Profile, meta->shopBtnRequirement.Get());
}

void MainMenu::Goto(MenuPlace place, const ScreenLaunchData& data) {
    if (place == MenuPlace::Shop && !CanGoToShop()) return;
    const MenuPlaceRow& row = FindMenuPlace(place);
    const ScenoAsset* shown = row.shown(gameConfig_->Data());
    if (!shown) return;
    if (row.kind == MenuPlaceRow::Kind::Dialog) {
        SceneObject* dialog = ui_->AddDialogPrototypeFromAsset(shown);
        auto* road = dialog ? dialog->Get<DivisionsDialog>() : nullptr;
        if (road) road->PopulateStatic(user_->Profile.Monies.Trophies());
        return;
    }
    // A screen without a tab leaves all of them to be pressed.
    ButtonSymbol* tab = row.button ? this->*row.button : nullptr;
    if (tabs && tab) tabs->SetTab(*tab);
    if (tabs && !tab) tabs->SetTab(TabbedUI::kNone);
    // The screen of a hero is made anew for another one.
    const bool isOther = place == MenuPlace::Hero && data.index() != 0;
    ScreenBase* screen = Screens->SetScreen(shown, isOther);
    if (!screen) return;
    current_ = place;
    SetBackground(row.background);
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
    Goto(std::any_cast<MenuPlace>(button.UserData), {});
}
// The button to quit asks first: below a screen its cross might as well mean that screen.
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
    const auto& screens = MainMenuOf(gameConfig_->Data());
    if (!Screens->SetScreen(screens.screenBattleCustom())) return;
    current_ = MenuPlace::None;
    if (tabs) tabs->SetTab(button);
    SetBackground(MenuBackground::Alt);
}

}  // namespace grindle
