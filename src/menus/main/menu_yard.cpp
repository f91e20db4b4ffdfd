#include "menus/main/menu_yard.h"

#include "engine/frame/engine.h"
#include "engine/tweens/properties.h"

namespace grindle {

const SceneObject* MenuYard::PlaceFor(MenuBackground background) const {
    switch (background) {
        case MenuBackground::Main:
            return main;
        case MenuBackground::Alt:
            return alt;
        case MenuBackground::SpawnRoom:
            return spawnRoom;
        case MenuBackground::None:
            break;
    }
    return nullptr;
}

void MenuYard::SetBackground(MenuBackground background) {
    const SceneObject* place = PlaceFor(background);
    if (background == current_ || !place || !cam) return;
    const double seconds = current_ == MenuBackground::None ? 0 : 0.9;
    current_ = background;
    SceneObject& camera = cam->Object();
    Tweens& tweens = GetEngine().tweens;
    tweens.Kill(&camera);
    const TweenSettings settings{.seconds = seconds, .ease = Ease::InOutSine};
    tweens.Start(To(PlaceOf(camera), place->transform.Local().position, settings));
    tweens.Start(To(TurnOf(camera), Turn{ToEuler(place->transform.Local().rotation)}, settings));
}

}  // namespace grindle
