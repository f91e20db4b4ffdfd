#pragma once

#include "match/views/entity_view.h"

namespace grindle {

class AimLine;
class Animator;
class Material;
class SkinnedMeshRenderer;
class SideMark;
class SwingMark;
class WorldScenoHooks;
struct AbilityTemplate;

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
    void OnCast(const AbilityTemplate& ability) { cast_ = &ability; }
    void ShowCast();
    void ShowAim();

    WorldScenoHooks* hooks_ = nullptr;
    Animator* animator_ = nullptr;
    SkinnedMeshRenderer* skin_ = nullptr;
    SideMark* mark_ = nullptr;
    SwingMark* swing_ = nullptr;
    AimLine* aim_ = nullptr;                 // of the user's hero
    const AbilityTemplate* cast_ = nullptr;  // since the last picture
    FVector lastPosition_;
    float pace_ = 0;
    float lastHealth_ = 0;
    float flash_ = 0;  // left of it
    bool flashIsHeal_ = false;
};

}  // namespace grindle
