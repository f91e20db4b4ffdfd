#pragma once

namespace grindle {

class ArenaLook;
class SceneObject;
class WornPaths;
struct ArenaPlan;

// Trees, rocks and the like around an arena, outside its walls: always the same ones. They keep
// off the landmarks that stand there.
void PlaceScenery(const ArenaPlan& plan, const ArenaLook& look, SceneObject& parent);

// Roofs, cogs and cushions on the blocks inside the walls, wherever those stand.
void PlaceOnBlocks(const ArenaPlan& plan, const ArenaLook& look, SceneObject& parent);

// Flat things on the floor, so that it is not bare. They gather beside walls, where nobody walks
// and nothing happens: none may be taken for something to play with.
void PlaceLitter(const ArenaPlan& plan, const ArenaLook& look, const WornPaths& paths,
                 SceneObject& parent);

}  // namespace grindle
