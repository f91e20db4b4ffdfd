#pragma once

#include <optional>

#include "engine/objects/fields.h"
#include "engine/ui/ui_rect.h"

namespace grindle {

class GameRootUI;

// Moves buttons into the corner, small, for who plays with keys and mouse and does not press them:
// the picture stays free. Thumbs find them where they were authored.
class KeysPlace : public Component {
  public:
    glm::vec2 place{0};  // the place from the lower right corner, in units of the canvas
    float scale = 0.56f;

    void Inject(Container& scope) override;
    void OnLateUpdate() override;

    static constexpr auto Fields() { return FieldsOf<&KeysPlace::place, &KeysPlace::scale>(); }

  private:
    const GameRootUI* ui_ = nullptr;
    std::optional<Placement> authored_;  // while it lies in the corner
};

}  // namespace grindle
