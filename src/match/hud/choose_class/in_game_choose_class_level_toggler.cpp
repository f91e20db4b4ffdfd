/*
 * Switches two lists of scene objects against each other as the screen signal tells that the
 * choice of a hero begins or is over. Other screen names leave both lists as they are.
 */
#include "match/hud/choose_class/in_game_choose_class_level_toggler.h"

#include "app/signals/screen_changed_signal.h"
#include "engine/container/container.h"
#include "match/hud/choose_class/in_game_choose_class_menu.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void InGameChooseClassLevelToggler::Inject(Container& scope) {
    screens_ = Connection(scope.Get<ScreenChangedSignal>(),
                          Bind<&InGameChooseClassLevelToggler::OnScreenChanged>(this));
    // Until the first signal comes, the arena stands as it does outside the choice.
    Toggle(false);
}

void InGameChooseClassLevelToggler::OnScreenChanged(const ScreenInfo& screen) {
    if (screen.ScreenName == InGameChooseClassMenu::kChoosing) Toggle(true);
    if (screen.ScreenName == InGameChooseClassMenu::kChosen) Toggle(false);
}

void InGameChooseClassLevelToggler::Toggle(bool isChoosing) const {
    SetAllActive(isChoosing, ToEnableInChooseClass);
    SetAllActive(!isChoosing, ToDisableInChooseClass);
}

}  // namespace grindle
