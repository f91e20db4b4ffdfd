#pragma once

#include "engine/objects/fields.h"
#include "foundation/signals/connection.h"

namespace grindle {

class GameAssetLoader;
class GameConfigHandle;
class RewardScreenBackgroundScaleSignal;
class RewardingGroup;
class RewardingStep;
struct ScenoAsset;

// Tells rewards with a full screen for each, one after another. What has no screen is passed over.
class RewardsScreenSequence : public Component {
  public:
    float NextRewardDelay = 0;
    SceneObject* bgScaleTarget = nullptr;  // behind the screens, which may let it grow

    TaskletPtr StartSequence(std::shared_ptr<RewardingGroup> rewards);

    float GetBackgroundScale() const;
    void SetBackgroundScale(float amount);

    void Inject(Container& scope) override;

    static constexpr auto Fields() {
        return FieldsOf<&RewardsScreenSequence::NextRewardDelay,
                        &RewardsScreenSequence::bgScaleTarget>();
    }

  private:
    Routine ShowSteps(std::shared_ptr<RewardingGroup> rewards);
    Routine ShowScreen(std::shared_ptr<const RewardingStep> step, const ScenoAsset* asset);

    GameAssetLoader* assets_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    RewardScreenBackgroundScaleSignal* scaleSignal_ = nullptr;
    Connection scale_;
};

}  // namespace grindle
