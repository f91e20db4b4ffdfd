/*
 * Prepares a match with health bars and edge bubbles for the overlay tests. The constructor fills
 * in the records and assets, a test may alter them, and Start then builds the match, the camera
 * and the overlays from them. Later on, tests aim the camera with LookAt and collect overlays from
 * the bottom layer of the screen.
 */
#pragma once

#include "config/gameplay/entities.h"
#include "config/ui/match.h"
#include "engine/math/rotation.h"
#include "engine/render/stage/camera.h"
#include "simulation/entities/entity.h"
#include "worldview/overlays/health_bar_overlay_factory.h"
#include "worldview/overlays/overlays_installer.h"
#include "worldview/support/screen_fixture.h"

namespace grindle {

// The overlays of a match between two heroes, whom a camera sees from right above.
class OverlayTest : public ScreenTest {
  protected:
    OverlayTest() {
        content.config.entityClasses[0]->healthBar.Make();
        Look().healthBarOverlay_id = "hud/health_bar";
        Look().healthBarOverlayForUser_id = "hud/health_bar_user";
        Look().teamMemberScreenBubble_id = "hud/bubble_mate";
        Look().objectiveOffScreenBubble_id = "hud/bubble_objective";
        // Relies on the calls of Look() above, the first of which makes uiInGame if it is missing.
        content.config.uiInGame->worldspace.Make().levelCharacterEntity_id =
            "match/level_character";
        assets = {"match/level_character", "hud/health_bar", "hud/health_bar_user",
                  "hud/bubble_mate", "hud/bubble_objective"};
    }
    UIOverlayConfig& Look() {
        auto& screens = content.config.uiInGame;
        if (!screens) screens.Make().overlay.Make();
        return *screens->overlay;
    }

    void Start(int players = 2) {
        ScreenTest::Start(players);
        SceneObject& eye = engine.Create("camera", root);
        // A quarter turn about x makes the camera look straight down.
        eye.transform.SetRotation(FromEuler({90, 0, 0}));
        camera = &eye.Add<Camera>();
        LookAt({0, 0}, 30);
        scope->Install([&] {
            scope->BindInstance(root->Add<WorldSpaceUI>());
            scope->BindSingle<HealthBarOverlayFactory>().Eager();
            InstallOverlays(*scope);
        });
        // The base Start has already made views before the overlays were bound, so they are made
        // again for the overlays to take part.
        RemakeViews();
    }
    // Makes all views anew, as after any pause.
    void RemakeViews() {
        // The pause ends as soon as it has begun; three frames follow for the new views to settle.
        scope->Get<WorldView>().Pause().reset();
        Run(0.15);
    }
    // The second ground coordinate is z in the scene, as y is the height.
    void LookAt(glm::vec2 ground, float height) {
        camera->Object().transform.SetPosition({ground.x, height, ground.y});
    }

    EntityView& ViewOf(const Entity& entity) { return *scope->Get<WorldView>().Get(&entity); }
    // The overlays that are in use.
    template <class T>
    std::vector<T*> Overlays() {
        std::vector<T*> found;
        scope->Get<GameRootUI>().BottomLayer().FindAll(found);
        return found;
    }

    Camera* camera = nullptr;
};

}  // namespace grindle
