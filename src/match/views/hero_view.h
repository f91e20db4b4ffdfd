#pragma once

#include "match/views/entity_view.h"

namespace grindle {

class Animator;
class FloorShadow;
class SkinnedMeshRenderer;
class SideMark;
class SwingMark;
class ViewContent;
class WorldScenoHooks;
struct AbilityTemplate;
struct ScenoAsset;

// A hero: runs, aims, and falls. Its friends see an invisible one as a hologram and others not at
// all, and one in disguise looks like somebody else.
class HeroView : public EntityView {
  public:
    void Inject(Container& scope) override;
    void OnUpdate() override;

  private:
    void OnShown() override;
    void OnEnded() override;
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
    ViewContent* content_ = nullptr;
    Animator* animator_ = nullptr;
    SkinnedMeshRenderer* skin_ = nullptr;
    FloorShadow* shadow_ = nullptr;
    SideMark* mark_ = nullptr;
    SwingMark* swing_ = nullptr;
    const AbilityTemplate* cast_ = nullptr;  // since the last picture
    FVector lastPosition_;
    float pace_ = 0;
    const ScenoAsset* disguise_ = nullptr;
    SkinnedMeshRenderer* disguiseSkin_ = nullptr;
};

}  // namespace grindle
