#pragma once

#include "match/views/entity_view_component.h"

namespace grindle {

class Animator;
class AnimatorControllers;
class FloorShadow;
class GameAssetLoader;
class SkinnedMeshRenderer;
class SideMark;
class SwingMark;
class WorldScenoHooks;
struct AbilityTemplate;
struct ScenoAsset;

// A hero: runs, aims, and falls. Its friends see an invisible one as a hologram and others not at
// all, and one in disguise looks like somebody else.
class HeroView : public AbstactEntityViewComponent {
  public:
    void Inject(Container& scope) override;
    void OnUpdate() override;

  private:
    void Init(Entity& entity) override;
    void CleanUp() override;
    void OnEnded();
    void Turn();
    void Animate();
    void Colour();
    void ShowLook();
    void PutOn(const ScenoAsset* disguise);
    void FallIntoPit();
    void KnockBack();
    void OnCast(const AbilityTemplate& ability) { cast_ = &ability; }
    void ShowCast();

    WorldScenoHooks* hooks_ = nullptr;
    GameAssetLoader* assets_ = nullptr;
    AnimatorControllers* animations_ = nullptr;
    Animator* animator_ = nullptr;
    SkinnedMeshRenderer* skin_ = nullptr;
    FloorShadow* shadow_ = nullptr;
    SideMark* mark_ = nullptr;
    SwingMark* swing_ = nullptr;
    bool ended_ = false;
    const AbilityTemplate* cast_ = nullptr;  // since the last picture
    FVector lastPosition_;
    float pace_ = 0;
    const ScenoAsset* disguise_ = nullptr;
    SkinnedMeshRenderer* disguiseSkin_ = nullptr;
};

}  // namespace grindle
