#pragma once

#include <optional>

#include "engine/objects/fields.h"
#include "engine/ui/ui_rect.h"

namespace grindle {

class GameRootUI;

// Who plays with keys and mouse presses no buttons: theirs lie small in the corner, and leave the
// picture free. Thumbs find them where they were authored.
class KeysPlace : public Component {
  public:
    glm::vec2 place{0};  // from the lower right corner, in units of the canvas
    float scale = 0.56f;

    void Inject(Container& scope) override;
    void OnLateUpdate() override;

    static constexpr auto Fields() { return FieldsOf<&KeysPlace::place, &KeysPlace::scale>(); }

  private:
    const GameRootUI* ui_ = nullptr;
    std::optional<Placement> authored_;  // while it lies in the corner
};

}  // namespace grindle
