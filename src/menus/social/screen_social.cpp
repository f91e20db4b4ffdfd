#include "menus/social/screen_social.h"

#include "app/assets/game_asset_loader.h"
#include "engine/container/container.h"
#include "foundation/text/qz_lang.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void ScreenSocial::OnWake() {
    ScreenBase::OnWake();
    HideIfParented(tabPrototype);
}

void ScreenSocial::Inject(Container& scope) {
    ScreenBase::Inject(scope);
    scope.Get(assets_);
}

void ScreenSocial::OnInjected() {
    shown_.resize(pages.size());
    for (const SocialPage* page : pages) {
        auto* tab = assets_->InstantiateInjected(tabPrototype, tabsArea);
        tab->Object().SetActive(true);
        tab->SetText(QZLang::Tran(page->tabTextId));
        tab->UserData = tabs_.size();
        tab->Clicked.Add(Bind<&ScreenSocial::OnTabClicked>(this));
        tabs_.push_back(tab);
    }
    if (!pages.empty()) ShowPage(0);
}

void ScreenSocial::OnTabClicked(ButtonSymbol& button) {
    ShowPage(std::any_cast<size_t>(button.UserData));
}

void ScreenSocial::ShowPage(size_t index) {
    if (!shown_[index]) {
        shown_[index] = assets_->InstantiateInjected(&pages[index]->Object(), pageArea);
    }
    for (size_t i = 0; i < pages.size(); ++i) {
        SetActiveIfExists(shown_[i], i == index);
        tabs_[i]->SetInteractivity(i == index ? Interactivities::Disabled
                                              : Interactivities::Enabled);
    }
}

}  // namespace grindle
