#pragma once

#include <vector>

#include "engine/ui/ui_rect.h"

namespace grindle {

// What pointers at the edge of the screen and the panels of lessons must not lie on, buttons above
// all.
class TakenRoom {
  public:
    void Add(const UiRect& taken) { taken_.push_back(&taken); }
    void Remove(const UiRect& taken) { std::erase(taken_, &taken); }
    const std::vector<const UiRect*>& Elements() const { return taken_; }

    // The nearest free place for a pointer whose anchors are in the middle of its parent. The
    // limits are those of its anchored position.
    glm::vec2 KeepClear(const UiRect& pointer, glm::vec2 position, const Rect& limits) const;

  private:
    std::vector<const UiRect*> taken_;
};

// Keeps pointers off its element while that is seen.
class KeepsPointersOff : public Component {
  public:
    void Inject(Container& scope) override;
    void OnEnable() override;
    void OnDisable() override;

  private:
    TakenRoom* room_ = nullptr;  // none outside of a match
};

}  // namespace grindle
