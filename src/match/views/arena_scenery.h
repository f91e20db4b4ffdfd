#pragma once

namespace grindle {

class ArenaLook;
class SceneObject;
struct WorldLayoutTemplate;

// Trees, rocks and whatever people leave behind, around the arena and the same every time. Nobody
// can get there, so the match knows nothing of it.
void PlaceScenery(const WorldLayoutTemplate& layout, const ArenaLook& look, SceneObject& parent);

// Roofs, cogs and cushions on the blocks inside the walls, wherever those stand.
void PlaceOnBlocks(const WorldLayoutTemplate& layout, const ArenaLook& look, SceneObject& parent);

}  // namespace grindle
