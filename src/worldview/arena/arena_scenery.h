#pragma once

namespace grindle {

class ArenaLook;
class SceneObject;
struct ArenaPlan;

// Trees, rocks and the like around an arena, outside its walls: always the same ones. They keep
// off the landmarks that stand there.
void PlaceScenery(const ArenaPlan& plan, const ArenaLook& look, SceneObject& parent);

// Roofs, cogs and cushions on the blocks inside the walls, wherever those stand.
void PlaceOnBlocks(const ArenaPlan& plan, const ArenaLook& look, SceneObject& parent);

}  // namespace grindle
