#pragma once

#include "engine/ui/graphics/ui_image.h"

namespace grindle {

class WorldSpaceUI;

// Fills an image when it first appears.
class UIImageFillAnimation : public Component {
  public:
    UiImage* image = nullptr;  // by default the one on its object
    float duration = 1;
    float fromValue = -1;  // below 0, both are how it is filled already
    float toValue = 1;

    void OnStart() override;

    static constexpr auto Fields() {
        using A = UIImageFillAnimation;
        return FieldsOf<&A::image, &A::duration, &A::fromValue, &A::toValue>();
    }
};

// Shows objects one after the other.
class ScreenSequencer : public Component {
  public:
    std::vector<SceneObject*> sequencedObjects;
    std::vector<int> lifeTimes;  // seconds for each

    void OnWake() override;
    void OnStart() override { StartRoutine(Show()); }

    static constexpr auto Fields() {
        return FieldsOf<&ScreenSequencer::sequencedObjects, &ScreenSequencer::lifeTimes>();
    }

  private:
    Routine Show();
};

// Moves its object to the UI that stands among the things of the match.
class WorldSpaceUIView : public Component {
  public:
    void Inject(Container& scope) override;
    void OnStart() override;

  private:
    WorldSpaceUI* worldUi_ = nullptr;
};

}  // namespace grindle
