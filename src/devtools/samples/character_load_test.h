#pragma once

#include <vector>

#include "engine/animation/animator.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/graphics/label.h"

namespace grindle {

// Fills the floor with heroes, to see how many of them a device can move.
class CharacterLoadTest : public Component {
  public:
    float maxX = 100;  // a row ends there
    float spacing = 5;
    SceneObject* prototype1 = nullptr;
    SceneObject* prototype2 = nullptr;
    Label* displayText = nullptr;
    SceneObject* root = nullptr;  // holds all heroes
    Button* add = nullptr;
    Button* removeAll = nullptr;
    Button* toggleAnimation = nullptr;
    Button* switchCharacter = nullptr;

    void OnWake() override;
    void OnUpdate() override;

    void Add();
    void RemoveAll();
    // Changes between the usual animation of the heroes and a pose.
    void ToggleAnimation();
    // Puts as many heroes of the other kind in their place.
    void SwitchCharacter();

    static constexpr auto Fields() {
        using C = CharacterLoadTest;
        return FieldsOf<&C::maxX, &C::spacing, &C::prototype1, &C::prototype2, &C::displayText,
                        &C::root, &C::add, &C::removeAll, &C::toggleAnimation,
                        &C::switchCharacter>();
    }

  private:
    std::vector<Animator*> animators_;
    bool usingPrototype1_ = true;
    bool animationPosing_ = false;
    float currentX_ = 0;
    float currentY_ = 0;
    int fps_ = 0;
    int fpsCounting_ = 0;
    float fpsCounter_ = 0;
};

}  // namespace grindle
