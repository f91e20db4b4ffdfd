/*
 * Builds a tab for each page whose feature is on, and makes the page itself when it is first
 * shown. The vectors open_, tabs_ and shown_ share one index, which leads from a clicked tab to
 * its prototype and its instance. Pages are kept once made, so switching merely changes which one
 * is active.
 */
#include "menus/social/screen_social.h"

#include "app/assets/game_asset_loader.h"
#include "config/root/game_config.h"
#include "config/root/settings.h"
#include "engine/container/container.h"
#include "foundation/text/qz_lang.h"
#include "meta/guild/player_guild.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

bool SocialPage::IsOn(const PlayerProfile& profile, Features feature) {
    if (feature == Features::Guilds) return profile.Guild.FeatureEnabled();
    // Without a features config the leaderboards count as off.
    const auto& features = profile.Config().featuresConfig;
    return features && features->leaderboards;
}

void ScreenSocial::OnWake() {
    ScreenBase::OnWake();
    HideIfParented(tabPrototype);
}

void ScreenSocial::Inject(Container& scope) {
    ScreenBase::Inject(scope);
    scope.Get(assets_, user_);
}

void ScreenSocial::OnInjected() {
    for (SocialPage* page : pages) {
        if (!SocialPage::IsOn(user_->Profile, page->feature)) continue;
        open_.push_back(page);
        auto* tab = assets_->InstantiateInjected(tabPrototype, tabsArea);
        tab->Object().SetActive(true);
        tab->SetText(QZLang::Tran(page->tabTextId));
        // Taken before the push below, this is the tab's own index. It must stay a size_t, or the
        // any_cast in OnTabClicked throws.
        tab->UserData = tabs_.size();
        tab->Clicked.Add(Bind<&ScreenSocial::OnTabClicked>(this));
        tabs_.push_back(tab);
    }
    // ShowPage reads shown_ at its index, so the null slots have to exist before the first call.
    shown_.resize(open_.size());
    if (!open_.empty()) ShowPage(0);
}

void ScreenSocial::OnTabClicked(ButtonSymbol& button) {
    ShowPage(std::any_cast<size_t>(button.UserData));
}

void ScreenSocial::ShowPage(size_t index) {
    if (!shown_[index]) {
        shown_[index] = assets_->InstantiateInjected(&open_[index]->Object(), pageArea);
    }
    for (size_t i = 0; i < open_.size(); ++i) {
        SetActiveIfExists(shown_[i], i == index);
        tabs_[i]->SetInteractivity(i == index ? Interactivities::Disabled
                                              : Interactivities::Enabled);
    }
}

}  // namespace grindle
