/*
 * Draws the touch controls in the overlay of the stage from OnInjected until OnDestroy, as long as
 * there is a main camera.
 */
#include "match/hud/match_hud.h"

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/render/stage/camera.h"
#include "match/controls/touch_controls.h"

namespace grindle {

void MatchHud::Inject(Container& scope) {
    scope.Get(controls_);
}

void MatchHud::OnInjected() {
    GetEngine().stage.overlay.Add(Bind<&MatchHud::Draw>(this));
}

void MatchHud::OnDestroy() {
    // Otherwise the overlay would go on calling Draw on a component that is gone.
    GetEngine().stage.overlay.Remove(Bind<&MatchHud::Draw>(this));
}

void MatchHud::Draw(SpriteBatch& batch) {
    const Camera* camera = GetEngine().stage.MainCamera();
    if (!camera) return;
    const View view = camera->GetView();
    DrawControls(HudPage(batch, view), *controls_);
}

}  // namespace grindle
