#pragma once

namespace grindle {

class ArenaLook;
class MeshBuilder;
struct ArenaPlan;

// The walls, obstacles and pits of an arena, just where heroes run into them.
void BuildBlocks(const ArenaPlan& plan, const ArenaLook& look, MeshBuilder& mesh);

}  // namespace grindle
