#include "match/hud/match_hud.h"

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/render/stage/camera.h"
#include "match/controls/touch_controls.h"
#include "match/runtime/world_sceno_hooks.h"
#include "simulation/core/world.h"

namespace grindle {

void MatchHud::Inject(Container& scope) {
    scope.Get(world_, hooks_, controls_);
}

void MatchHud::OnInjected() {
    texts_ = std::make_unique<CombatTexts>(*world_, *hooks_, GetEngine());
    GetEngine().stage.overlay.Add(Bind<&MatchHud::Draw>(this));
}

void MatchHud::OnUpdate() {
    texts_->Update();
}

void MatchHud::OnDestroy() {
    GetEngine().stage.overlay.Remove(Bind<&MatchHud::Draw>(this));
    texts_ = nullptr;
}

void MatchHud::Draw(SpriteBatch& batch) {
    const Camera* camera = GetEngine().stage.MainCamera();
    if (!camera) return;
    const View view = camera->GetView();
    const HudPage page(batch, view);
    DrawNamePlates(page, *world_, *hooks_);
    if (!world_->HasEnded()) DrawEdgeBubbles(page, *world_, *hooks_);
    texts_->Draw(page);
    DrawControls(page, *controls_);
}

}  // namespace grindle
