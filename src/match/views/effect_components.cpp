/*
 * Makes the component types used by effects known to the given Prototypes, in groups and by a
 * single call to RegisterEffectComponents.
 */
#include "match/views/effect_components.h"

#include "engine/prototypes/prototypes.h"
#include "match/views/ability_vfx.h"
#include "match/views/colour/auto_team_tint_assigner.h"
#include "match/views/colour/entity_view_team_color.h"
#include "match/views/colour/manual_team_color.h"
#include "match/views/effect_parts.h"
#include "match/views/parts/effect_delays.h"
#include "match/views/parts/pooled_parts.h"
#include "match/views/parts/render_parts.h"
#include "match/views/parts/rotators.h"
#include "match/views/parts/ui_parts.h"

namespace grindle {

void RegisterEffectComponents(Prototypes& prototypes) {
    // The types are template arguments, so each must be declared by a header included above. A
    // component added to one of those headers is not registered by that alone; it has to be named
    // in one of these lists.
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
