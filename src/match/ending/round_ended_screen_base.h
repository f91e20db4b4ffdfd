#pragma once

#include "engine/ui/graphics/label.h"

namespace grindle {

class ISetTimeScale {
  public:
    virtual ~ISetTimeScale() = default;
    virtual void SetTimeScale(float timeScale) = 0;
};

// A screen after a match that tells things one after another. Its pace can be changed while it
// does.
class RoundEndedScreenBase : public Component, public ISetTimeScale {
  public:
    Label* nextRoundTxt = nullptr;
    double NextRoundStartTime = 0;  // by the engine's wall clock

    void SetTimeScale(float timeScale) override { animationTimeScale_ = 1 / timeScale; }
    void OnUpdate() override;

    static constexpr auto Fields() { return FieldsOf<&RoundEndedScreenBase::nextRoundTxt>(); }

  protected:
    // How routines of the screen wait: co_await Wait(2).
    Seconds Wait(float seconds) const { return {animationTimeScale_ * seconds}; }

  private:
    float animationTimeScale_ = 1;
};

// Lets a screen go faster while the player holds a finger or a button down.
class RoundEndedFastForward : public Component {
  public:
    SceneObject* setTimeScaleGO = nullptr;
    float fastForwardSpeed = 5;

    void OnStart() override { target_ = setTimeScaleGO; }
    void OnUpdate() override;
    void OnDestroy() override { SetTimeScale(1); }

    static constexpr auto Fields() {
        using R = RoundEndedFastForward;
        return FieldsOf<&R::setTimeScaleGO, &R::fastForwardSpeed>();
    }

  private:
    void SetTimeScale(float timeScale) const;

    Weak<SceneObject> target_;
};

}  // namespace grindle
