#pragma once

namespace grindle {

class ArenaLook;
class SceneObject;
class WornPaths;
struct ArenaPlan;

// Flat things on the floor, so that it is not bare. They gather beside walls, where nobody walks
// and nothing happens: none may be taken for something to play with.
void PlaceLitter(const ArenaPlan& plan, const ArenaLook& look, const WornPaths& paths,
                 SceneObject& parent);

}  // namespace grindle
