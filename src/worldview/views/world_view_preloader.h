#pragma once

#include <unordered_set>
#include <vector>

#include "engine/render/stage/mesh_drawable.h"
#include "foundation/routines/tasklets.h"

namespace grindle {

class GameAssetLoader;
class GameWorld;
class ProtoItem;
class ScenoObjectPooling;
struct ScenoAsset;

// Loads what heroes, gear, effects and the script of a level can show, makes some of it ahead, and
// draws all of it once: a few things in each picture, behind the cover of the match. Later nothing
// holds up a fight.
class WorldViewPreloader : public Component {
  public:
    TaskletPtr StartPreload() { return StartRoutine(PreloadTask()); }

    void Inject(Container& scope) override;

  private:
    Routine PreloadTask();
    std::vector<const ProtoItem*> Roots() const;
    void Collect(const ProtoItem& record);
    void Draw(const SceneObject& prototype);

    // Draws things once, too small to be seen: shaders and copies of meshes are made then.
    class FirstPicture;

    GameWorld* world_ = nullptr;
    GameAssetLoader* assets_ = nullptr;
    ScenoObjectPooling* pool_ = nullptr;
    FirstPicture* picture_ = nullptr;
    std::vector<const ScenoAsset*> toPool_;
    std::vector<const ScenoAsset*> toLoad_;
    std::unordered_set<const Mesh*> drawn_;
};

}  // namespace grindle
