#include "match/hud/level/screen_effects_hud.h"

#include "engine/container/container.h"
#include "match/runtime/world_sceno_hooks.h"
#include "simulation/core/world.h"

namespace grindle {

void ScreenEffectsHud::Inject(Container& scope) {
    scope.Get(world_, hooks_);
}

void ScreenEffectsHud::OnInjected() {
    trackingEntity_ = hooks_->UserEntity();
    Object().SetSiblingIndex(0);  // the controls stay readable
}

void ScreenEffectsHud::OnUpdate() {
    const Entity* hero = hooks_->UserEntity();
    if (hero && hero == trackingEntity_ && hooks_->UserEntityView() && !world_->HasEnded()) return;
    Object().Destroy();
}

}  // namespace grindle
