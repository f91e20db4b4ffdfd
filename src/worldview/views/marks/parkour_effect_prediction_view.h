#pragma once

#include <optional>

#include "worldview/views/ability_vfx.h"
#include "worldview/views/entity_view.h"

namespace grindle {

class ParkourMovementEffect;

// Shows a hero who can leap where he would, and where he would land; or that he would fall.
class ParkourEffectPredictionView : public Component, public IAbilityVfx {
  public:
    SceneObject* fromGo = nullptr;
    SceneObject* toGo = nullptr;
    SceneObject* failGo = nullptr;
    float predictionDistance = 5;

    void Init(EntityView& producerView) override;
    void Init(const CastData&, FVector, EntityView& producerView, EntityView*) override {
        Init(producerView);
    }
    void OnLateUpdate() override;

    static constexpr auto Fields() {
        using P = ParkourEffectPredictionView;
        return FieldsOf<&P::fromGo, &P::toGo, &P::failGo, &P::predictionDistance>();
    }

  private:
    std::optional<FVector> Direction(const Entity& hero);
    void ShowLeap(const ParkourMovementEffect& leap, FVector start, FVector direction) const;
    void Hide() const;

    Weak<EntityView> entityView_;
    FVector prevDirection_;  // a hero who stands still sees where he went last
};

}  // namespace grindle
