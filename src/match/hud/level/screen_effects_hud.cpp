#include "match/hud/level/screen_effects_hud.h"

#include "engine/container/container.h"
#include "simulation/core/world.h"
#include "worldview/views/entity_view.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {

void ScreenEffectsHud::Inject(Container& scope) {
    scope.Get(world_, hooks_);
}

void ScreenEffectsHud::OnInjected() {
    view_ = hooks_->UserEntityView();
    Object().SetSiblingIndex(0);  // the controls stay readable
}

// The screen effects end with the view of the hero: each view brings new ones.
void ScreenEffectsHud::OnUpdate() {
    const EntityView* shown = hooks_->UserEntityView();
    if (!shown || shown != view_.Get() || world_->HasEnded()) Object().Destroy();
}

}  // namespace grindle
