#pragma once

#include "match/views/entity_view.h"

namespace grindle {

class Animator;
class Material;
class SkinnedMeshRenderer;
class SideMark;
class WorldScenoHooks;

// A hero: runs, aims, flashes when it is hit, and falls.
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
    void Flash();

    WorldScenoHooks* hooks_ = nullptr;
    Animator* animator_ = nullptr;
    SkinnedMeshRenderer* skin_ = nullptr;
    SideMark* mark_ = nullptr;
    FVector lastPosition_;
    float pace_ = 0;
    int team_ = -1;
    float lastHealth_ = 0;
    float flash_ = 0;  // left of it
    bool flashIsHeal_ = false;
};

}  // namespace grindle
