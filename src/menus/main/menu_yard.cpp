/*
 * Moves the camera of the yard to the object that stands for the current background. SetBackground
 * glides there, while OnUpdate jumps when the window changes between tall and wide, as the tilt
 * depends on it. Both go through MoveCamera, which reads current_ and isTall_, so these have to be
 * set before the call.
 */
#include "menus/main/menu_yard.h"

#include "engine/frame/engine.h"
#include "engine/tweens/properties.h"
#include "uikit/root/screen_config.h"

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
    // A background without a place leaves the camera and current_ as they are, so MoveCamera can
    // count on a place.
    if (background == current_ || !PlaceFor(background) || !cam) return;
    const bool isFirst = current_ == MenuBackground::None;
    current_ = background;
    // Noted here as well, or the next OnUpdate could take an old value for a turned window and cut
    // the glide short.
    isTall_ = OrientationOf(GetEngine().stage.screen.size) == ScreenOrientation::Portrait;
    MoveCamera(isFirst ? 0 : 0.9);
}

void MenuYard::OnUpdate() {
    const bool isTall = OrientationOf(GetEngine().stage.screen.size) == ScreenOrientation::Portrait;
    if (current_ == MenuBackground::None || isTall == std::exchange(isTall_, isTall)) return;
    MoveCamera(0);
}

void MenuYard::MoveCamera(double seconds) const {
    const Pose& place = PlaceFor(current_)->transform.Local();
    SceneObject& camera = cam->Object();
    Tweens& tweens = GetEngine().tweens;
    // Tweens from an earlier move would otherwise go on writing to the same camera.
    tweens.Kill(&camera);
    const TweenSettings settings{.seconds = seconds, .ease = Ease::InOutSine};
    tweens.Start(To(PlaceOf(camera), place.position, settings));
    const glm::vec3 tilt(isTall_ ? tallTilt : 0, 0, 0);
    tweens.Start(To(TurnOf(camera), Turn{ToEuler(place.rotation) + tilt}, settings));
}

}  // namespace grindle
