#pragma once

#include <vector>

#include "engine/render/stage/mesh_drawable.h"

namespace grindle {

class Entity;
class GameAssetLoader;
struct ScenoAsset;

// What effects make of the looks of a hero. An invisible one is a hologram for his friends and
// nothing at all for others, also when he is in disguise; one in disguise looks like somebody else.
class SkinLook {
  public:
    void Show(SceneObject& model, const Entity& hero, const GameAssetLoader& assets);
    // Makes everything as it was, so that the model can be used again.
    void Restore(SceneObject& model);

    // Who the hero is disguised as, or null.
    SceneObject* CustomSkin() const { return customSkin_.Get(); }

  private:
    struct MaterialSwap {
        Weak<SkinnedMeshRenderer> renderer;
        bool rendererWasEnabled;
        Shader shader;
    };
    enum class Look { Normal, Hologram, Disguised, Unseen };

    void SetCustomSkin(const ScenoAsset* skin, SceneObject& model, const GameAssetLoader& assets);
    void SetSkinShader(const SceneObject& model, Look look);
    void RestoreSkinShader();

    Look look_ = Look::Normal;
    std::vector<MaterialSwap> swaps_;
    const ScenoAsset* customSkinAsset_ = nullptr;
    Weak<SceneObject> customSkin_;
};

}  // namespace grindle
