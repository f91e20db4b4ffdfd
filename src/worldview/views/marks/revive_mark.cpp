/*
 * Fills the progress picture from the entity's EntityRevivable on each update, and empties it
 * while there is no reviver.
 */
#include "worldview/views/marks/revive_mark.h"

#include "simulation/entities/entity.h"
#include "simulation/entities/entity_revivable.h"

namespace grindle {

void ReviveMark::OnUpdate() {
    const auto* fallen = GetEntity() ? GetEntity()->GetComponent<EntityRevivable>() : nullptr;
    if (!fallen || !progress) return;
    progress->SetFillAmount(fallen->Reviver() ? fallen->Progress().FloatValue() : 0);
}

}  // namespace grindle
