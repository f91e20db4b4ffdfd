#include "menus/arenas/main_arena_select_button.h"

#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void MainArenaSelectButton::Populate(const ArenaTemplate& arena, bool isCurrent) {
    if (portrait) portrait->Populate(arena);
    SetActiveIfExists(currentArenaHolder, isCurrent);
}

}  // namespace grindle
