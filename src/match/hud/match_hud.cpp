#include "match/hud/match_hud.h"

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/render/stage/camera.h"
#include "match/controls/touch_controls.h"
#include "match/runtime/world_sceno_hooks.h"
#include "match/runtime/world_sceno_runner.h"
#include "simulation/core/world.h"

namespace grindle {

void MatchHud::Inject(Container& scope) {
    scope.Get(world_, hooks_, player_, controls_);
}

void MatchHud::OnInjected() {
    texts_ = std::make_unique<CombatTexts>(*world_, *hooks_, GetEngine());
    kills_ = std::make_unique<KillStream>(*world_, *hooks_);
    notices_ = std::make_unique<Notices>(*world_);
    GetEngine().stage.overlay.Add(Bind<&MatchHud::Draw>(this));
}

void MatchHud::OnUpdate() {
    texts_->Update();
    notices_->PlaySounds(GetEngine().audio);
}

void MatchHud::OnDestroy() {
    GetEngine().stage.overlay.Remove(Bind<&MatchHud::Draw>(this));
    texts_ = nullptr;
    kills_ = nullptr;
    notices_ = nullptr;
}

void MatchHud::Draw(SpriteBatch& batch) {
    const Camera* camera = GetEngine().stage.MainCamera();
    if (!camera) return;
    const View view = camera->GetView();
    const HudPage page(batch, view);
    const double now = GetEngine().time.game;
    DrawNamePlates(page, *world_, *hooks_);
    if (!world_->HasEnded()) DrawEdgeBubbles(page, *world_, *hooks_);
    texts_->Draw(page);
    DrawScores(page, *world_, *hooks_);
    DrawControls(page, *controls_);
    DrawHeroes(page, *world_, *player_);
    kills_->Draw(page, now);
    notices_->Draw(page, now);
}

}  // namespace grindle
