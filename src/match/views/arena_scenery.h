#pragma once

namespace grindle {

class SceneObject;
class ViewContent;
struct WorldLayoutTemplate;

// Trees, rocks and whatever people leave behind, around the arena and the same every time. Nobody
// can get there, so the match knows nothing of it.
void PlaceScenery(const WorldLayoutTemplate& layout, ViewContent& content, SceneObject& parent);

}  // namespace grindle
