/*
 * Makes the components of heroes and their like known to the prototypes by type, so this must have
 * run before a prototype that names one of them is built.
 */
#include "worldview/views/skin/skin_components.h"

#include "engine/prototypes/prototypes.h"
#include "worldview/views/entity_damage_indicator.h"
#include "worldview/views/skin/basic_entity_view_animator.h"
#include "worldview/views/skin/entity_skin_view.h"
#include "worldview/views/skin/hero_emotes.h"
#include "worldview/views/skin/hero_marks.h"

namespace grindle {

void RegisterSkinComponents(Prototypes& prototypes) {
    prototypes.Register<BasicEntityViewAnimator, EntitySkinView, HeroEmotes, EntityDamageIndicator,
                        HeroMarks>();
}

}  // namespace grindle
