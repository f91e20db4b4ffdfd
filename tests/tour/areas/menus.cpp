#include "app/signals/scene_signals.h"
#include "config/root/game_config.h"
#include "gameui/guidance/tutorial_tryptic_dialog.h"
#include "menus/main/main_menu.h"
#include "menus/menu_loader.h"
#include "tour/tour.h"

namespace grindle {
namespace {

void OpenMenu(TourStage& stage, TourData data) {
    stage.SignIn(data);
    stage.program.scopes.App()->Get<MenuLoader>().Load();
}

// Where a tab leads, as its button does.
template <MenuTab tab>
void OpenTab(TourStage& stage, TourData data) {
    OpenMenu(stage, data);
    stage.Run(0.5);
    stage.Ui().GameUi().Object().FindFirst<MainMenu>()->Goto(tab, {});
}

// What a newcomer is shown first.
void OpenLightbox(TourStage& stage, TourData data) {
    OpenMenu(stage, data);
    PlayerProfile& profile = stage.Session().Get<UserProfile>().Profile;
    profile.Record().tutorial = {};
    stage.Run(1.5);
    FinishTutorial(profile);  // or the next step would follow this one
}
void OpenTryptic(TourStage& stage, TourData data) {
    const auto& all = stage.program.config.Game.Data().tutorialTryptics;
    const TutorialTryptic& tryptic = data == TourData::Most ? *all.back() : *all.front();
    stage.Ui()
        .AddDialogPrototypeFromAsset<TutorialTrypticDialog>(tryptic.prototype())
        ->Populate(tryptic);
}

const TourArea kArea("menu",
                     {{"arenas", OpenMenu, 2}, {"profile", OpenTab<MenuTab::Profile>, 1.5}, {"lightbox", OpenLightbox, 2.5, 2.5}, {"tryptic", OpenTryptic, 1.5, 1.5}});

}  // namespace
}  // namespace grindle
