/*
 * Makes the component types of views and effects known to the given Prototypes, one call for each
 * group of related types. The types are passed as template arguments alone, so a new component
 * joins by its name in one of these lists and a header that declares it.
 */
#include "worldview/views/effect_components.h"

#include "engine/prototypes/prototypes.h"
#include "worldview/views/ability_vfx.h"
#include "worldview/views/colour/auto_team_tint_assigner.h"
#include "worldview/views/colour/entity_view_team_color.h"
#include "worldview/views/colour/manual_team_color.h"
#include "worldview/views/effect_parts.h"
#include "worldview/views/parts/effect_delays.h"
#include "worldview/views/parts/pooled_parts.h"
#include "worldview/views/parts/render_parts.h"
#include "worldview/views/parts/rotators.h"
#include "worldview/views/parts/ui_parts.h"

namespace grindle {

void RegisterEffectComponents(Prototypes& prototypes) {
    // ManualTeamColor is listed besides its base AutoTeamColor: it takes over the fields of the
    // base, but is registered as a type of its own.
    prototypes.Register<AutoTeamColor, EntityViewTeamColor, ManualTeamColor, TintParticle,
                        AutoTeamTintAssigner, AutoTeamTintAssignee>();
    prototypes.Register<AbilityVfx, FlatRing, LineRendererHelper>();
    prototypes.Register<ConstantRotate, SinRotate, FreezeRotation, MatchTransfrom>();
    prototypes.Register<RandomEmitDelay, DeadTime>();
    prototypes.Register<CustomPooledParticle, IgnoreTimescaleParticle, SoundForPooledGO>();
    prototypes.Register<UIImageFillAnimation, ScreenSequencer, WorldSpaceUIView>();
    prototypes.Register<ReplacementShader, ShaderGrader>();
}

}  // namespace grindle
