#include "worldview/overlays/flags/abstract_flag_overlay.h"

#include "config/gameplay/entities.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "simulation/core/world.h"
#include "simulation/io/world_io.h"
#include "simulation/level/nodes/flag_node.h"
#include "worldview/views/world_view.h"

namespace grindle {

void AbstractFlagOverlay::Inject(Container& scope) {
    scope.Get(world_, worldView_);
}

void AbstractFlagOverlay::Init() {
    Track(View()->Object(), ScreenOffset, GetWorldOffset());
    if (IsPlaying()) GetEngine().audio.Post("3v3-token-pickup");
}

glm::vec3 AbstractFlagOverlay::GetWorldOffset() const {
    return {0, ValueModifierUtils::GetInitialValue(GetEntity()->Template.height.Get()).FloatValue(),
            0};
}

bool AbstractFlagOverlay::IsPlaying() const {
    return world_->IO->CaughtUpToLive() && worldView_->Playing();
}

const EntityFlagsPickedUp* AbstractFlagOverlay::FlagsPickedUp() const {
    return GetEntity() ? GetEntity()->GetComponent<EntityFlagsPickedUp>() : nullptr;
}

void AbstractFlagOverlay::Drop() {
    if (IsPlaying()) GetEngine().audio.Post("3v3-token-drop");
    Remove();
}

}  // namespace grindle
