#pragma once

#include <optional>

#include "engine/ui/ui_rect.h"

namespace grindle {

// The button on a cover with which the player gives up waiting, as he does by Escape: a phone need
// not have a key for that. The component stands beside the cover. The UI hears no clicks behind a
// cover, nor on it, so this looks for its own.
class GiveUpButton : public Component {
  public:
    UiRect* button = nullptr;

    void OnUpdate() override;

    static constexpr auto Fields() { return FieldsOf<&GiveUpButton::button>(); }

  private:
    bool Contains(glm::vec2 pixel) const;
    void GiveUp() const;

    double coming_ = 0;  // when the cover was last seen on its way in
    std::optional<int64_t> pressed_;
};

}  // namespace grindle
