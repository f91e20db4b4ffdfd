/*
 * Makes the skin view, its basic animator, emotes, marks and the damage indicator known to a
 * Prototypes registry, as one step of RegisterWorldViewComponents.
 */
#include "match/views/skin/skin_components.h"

#include "engine/prototypes/prototypes.h"
#include "match/views/entity_damage_indicator.h"
#include "match/views/skin/basic_entity_view_animator.h"
#include "match/views/skin/entity_skin_view.h"
#include "match/views/skin/hero_emotes.h"
#include "match/views/skin/hero_marks.h"

namespace grindle {

void RegisterSkinComponents(Prototypes& prototypes) {
    prototypes.Register<BasicEntityViewAnimator, EntitySkinView, HeroEmotes, EntityDamageIndicator,
                        HeroMarks>();
}

}  // namespace grindle
