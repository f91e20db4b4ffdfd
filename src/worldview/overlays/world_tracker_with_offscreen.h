#pragma once

#include <glm/vec4.hpp>

#include "uikit/tracking/qz_ui_world_tracker.h"

namespace grindle {

class TakenRoom;

// Follows a thing of the world, but never leaves the screen: it waits at the edge beside the
// buttons, with an arrow towards what it belongs to.
class WorldTrackerWithOffscreen : public QZUIWorldTracker {
  public:
    glm::vec4 bounds{0};              // what stays free at the edges: left, bottom, right, top
    UiRect* arrow = nullptr;          // an arrow on the edge of the element
    UiRect* rotatingPivot = nullptr;  // its top is turned away from the middle of the screen
    SceneObject* offScreenHolder = nullptr;      // seen only while the thing is not
    bool DestroyOnTrackingTransformLost = true;  // or the element stays where it is

    bool IsOnScreen() const { return isOnScreen_; }

    void Inject(Container& scope) override;
    void UpdateTracking() override;

    static constexpr auto Fields() {
        using W = WorldTrackerWithOffscreen;
        return FieldsOf<&W::bounds, &W::arrow, &W::rotatingPivot, &W::offScreenHolder,
                        &W::DestroyOnTrackingTransformLost>(QZUIWorldTracker::Fields());
    }

  protected:
    void OnTrackingTransformLost() override;

  private:
    const TakenRoom* taken_ = nullptr;  // none outside of a match
    bool isOnScreen_ = true;
};

}  // namespace grindle
