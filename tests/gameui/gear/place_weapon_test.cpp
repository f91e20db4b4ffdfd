/*
 * Checks that PlaceWeapon gives a weapon the same local position whatever width and height the
 * screen around it has, by placing one crossbow at full size and again at 0.4 and comparing the
 * two.
 */
#include "gameui/gear/place_weapon.h"

#include "engine/render/stage/stage_components.h"
#include "gameui/support/game_ui_test.h"

namespace grindle {
namespace {

class PlaceWeaponTest : public GameUiTest {
  protected:
    PlaceWeaponTest() { RegisterStageComponents(prototypes); }
};

// Reward screens load their model while they grow.
TEST_F(PlaceWeaponTest, StandsWhereItBelongsOnceTheScreenAroundItHasGrown) {
    SceneObject& screen = engine.Create("screen", &top);
    auto& camera = engine.Create("camera", &screen).Add<Camera>();
    camera.Object().transform.SetLocalPosition({0, 1, 7});
    SceneObject& weapon = engine.Instantiate(*prototypes.Find("gear/crossbow"), &screen);
    const CharacterCardTemplate& card = *scope->Get<GameConfigHandle>().Data().characterCards[0];
    const auto place = [&](glm::vec3 scale) {
        screen.transform.SetLocalScale(scale);
        // Clears what the last call left, so that the second result cannot be carried over from
        // the first.
        weapon.transform.SetLocal({});
        PlaceWeapon(weapon, card, &camera);
        return weapon.transform.Local().position;
    };
    const glm::vec3 grown = place({1, 1, 1});
    EXPECT_GT(grown.z, 7) << "before the camera";
    EXPECT_LT(glm::distance(place({0.4f, 0.4f, 1}), grown), 0.001f);
}

}  // namespace
}  // namespace grindle
