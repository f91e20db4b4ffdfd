#pragma once

#include "engine/tweens/ease.h"
#include "foundation/signals/signal.h"
#include "scenekit/pools/poolable.h"
#include "uikit/sequences/ui_anim_sequence.h"

namespace grindle {

class Entity;
class FlagPointScoredSignal;
class GameWorld;

// A point on its way from who carries the flag to the score of his team. The HUD says where that
// is.
class FlagPointScoredOverlay : public Component, public IPoolableScenoObject {
  public:
    UIAnimSequence* startSequence = nullptr;
    Ease easeType = Ease::InOutQuint;
    Signal<> Complete;  // the point has landed, or the match is over

    void Init(Entity& carryingEntity);
    void MoveTo(glm::vec3 position);
    void Remove();

    void Inject(Container& scope) override;
    void OnUpdate() override;
    void OnPoolAwake() override { Stop(); }
    void OnPoolSleep() override;

    static constexpr auto Fields() {
        return FieldsOf<&FlagPointScoredOverlay::startSequence,
                        &FlagPointScoredOverlay::easeType>();
    }

  private:
    void Stop();
    void Land();

    FlagPointScoredSignal* created_ = nullptr;
    GameWorld* world_ = nullptr;
    TweenPtr flight_;
};

}  // namespace grindle
