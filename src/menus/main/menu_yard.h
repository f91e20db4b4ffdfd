#pragma once

#include "engine/objects/fields.h"
#include "engine/render/stage/camera.h"

namespace grindle {

// What each screen of the menu has behind it.
enum class MenuBackground { None, Main, Alt, SpawnRoom };

// The scene behind the menus. Its camera goes from one place to the other as the screens change.
class MenuYard : public Component {
  public:
    Camera* cam = nullptr;
    SceneObject* main = nullptr;  // the places, one for each background
    SceneObject* alt = nullptr;
    SceneObject* spawnRoom = nullptr;
    float tallTilt = 0;  // how much lower it looks in tall windows, where heroes stand higher

    // Moves the camera to a background; at once the first time.
    void SetBackground(MenuBackground background);

    void OnUpdate() override;

    static constexpr auto Fields() {
        using M = MenuYard;
        return FieldsOf<&M::cam, &M::main, &M::alt, &M::spawnRoom, &M::tallTilt>();
    }

  private:
    const SceneObject* PlaceFor(MenuBackground background) const;
    void MoveCamera(double seconds) const;

    MenuBackground current_ = MenuBackground::None;
    bool isTall_ = false;
};

}  // namespace grindle
