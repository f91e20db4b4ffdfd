#include "gameui/arenas/trophy_division_ui.h"

#include "app/assets/game_asset_loader.h"
#include "app/config/game_config_handle.h"
#include "config/meta/arenas.h"
#include "config/root/settings.h"
#include "config/rules/ui_measures.h"
#include "config/ui/menu.h"
#include "gameui/root/root_ui.h"
#include "gameui/trophies/divisions_dialog.h"
#include "meta/arenas/player_arenas.h"
#include "meta/economy/player_monies.h"
#include "meta/profile/user_profile.h"

namespace grindle {

void TrophyDivisionUi::Inject(Container& scope) {
    scope.Find(assets_, gameConfig_, user_, ui_);
}

void TrophyDivisionUi::OnStart() {
    if (!autoFromUser || !user_) return;
    SetAsAutoProfile(&user_->Profile);
    if (!clickToOpenTrophyProgress) return;
    clickToOpenTrophyProgress->Clicked.Add(Bind<&TrophyDivisionUi::OnClicked>(this));
}

void TrophyDivisionUi::Populate(const TrophyDivision* division) {
    if (!division) {
        const auto& all = gameConfig_->Cache().SortedTrophyDivisions;
        if (all.empty()) return;
        division = all.front();
    }
    if (divisionNameTxt) divisionNameTxt->SetText(division->name);
    if (divisionNameAndTierTxt) {
        divisionNameAndTierTxt->SetText(division->name + " " + division->tierNumber);
    }
    if (divisionTierNumTxt) divisionTierNumTxt->SetText(division->tierNumber);
    const ScenoAsset* large = division->uiIconLarge();
    ShowIcon(divisionIconImg, division->uiIcon());
    ShowIcon(divisionIconLargeImg, large ? large : division->uiIcon());
    const auto& meta = gameConfig_->Data().metaConfig;
    if (minTrophies && meta) minTrophies->Set(meta->trophiesCurrency(), division->minTrophies);
}

void TrophyDivisionUi::ShowIcon(UiImage* image, const ScenoAsset* icon) const {
    if (image && icon) image->SetSprite(assets_->Load<Sprite>(icon));
}

void TrophyDivisionUi::SetAsAutoProfile(PlayerProfile* profile) {
    PlayerArenas* arenas = profile ? &profile->Arenas : nullptr;
    if (arenas == followed_.Get()) return;
    changes_ = {};
    followed_ = arenas;
    if (!arenas) return;
    changes_ =
        Connection(arenas->DivisionChanged, Bind<&TrophyDivisionUi::OnDivisionChanged>(this));
    OnDivisionChanged();
}

void TrophyDivisionUi::OnDivisionChanged() {
    if (followed_) Populate(followed_->TrophiesDivision());
}

void TrophyDivisionUi::OnClicked(ButtonSymbol&) {
    const auto& dialogs = MenuDialogsOf(gameConfig_->Data());
    auto* road = ui_->AddDialogPrototypeFromAsset<DivisionsDialog>(dialogs.divisionsDialog());
    if (road) road->PopulateStatic(user_->Profile.Monies.Trophies());
}

}  // namespace grindle
