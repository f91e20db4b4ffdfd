#include "app/signals/scene_signals.h"
#include "menus/menu_loader.h"
#include "tour/tour.h"

namespace grindle {
namespace {

void OpenMenu(TourStage& stage, TourData data) {
    stage.SignIn(data);
    stage.program.scopes.App()->Get<MenuLoader>().Load();
}

const TourArea kArea("menu", {{"arenas", OpenMenu, 2}});

}  // namespace
}  // namespace grindle
