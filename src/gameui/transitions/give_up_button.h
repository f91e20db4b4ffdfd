#pragma once

#include <optional>

#include "engine/ui/graphics/label.h"
#include "engine/ui/ui_rect.h"

namespace grindle {

class QZUITransition;

// The button on a cover with which the player gives up waiting, as he does by Escape: a phone need
// not have a key for that. It is there once a wait that can be given up takes a moment. The
// component stands beside the cover. The UI hears no clicks behind a cover, nor on it, so this
// looks for its own.
class GiveUpButton : public Component {
  public:
    UiRect* button = nullptr;
    Label* label = nullptr;

    void OnWake() override { button->Object().SetActive(false); }
    void OnUpdate() override;

    static constexpr auto Fields() {
        return FieldsOf<&GiveUpButton::button, &GiveUpButton::label>();
    }

  private:
    QZUITransition& OutermostCover() const;
    void Show(bool isSeen) const;
    bool Contains(glm::vec2 pixel) const;
    void GiveUp() const;

    double nothingToGiveUp_ = 0;  // when that was last so, or the cover still on its way in
    std::optional<int64_t> pressed_;
};

}  // namespace grindle
