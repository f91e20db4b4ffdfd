#pragma once

namespace grindle {

class Prototypes;
class SceneObject;
struct WorldLayoutTemplate;

// Trees, rocks and whatever people leave behind, around the arena and the same every time. Nobody
// can get there, so the match knows nothing of it.
void PlaceScenery(const WorldLayoutTemplate& layout, Prototypes& prototypes, SceneObject& parent);

}  // namespace grindle
