#pragma once

#include "engine/ui/graphics/label.h"

namespace grindle {

class UserProfile;

// How long the season of the player goes on.
class SeasonTimeRemainingUi : public Component {
  public:
    Label* text = nullptr;
    SceneObject* seasonExistsDisplay = nullptr;
    SceneObject* seasonDoesNotExistsDisplay = nullptr;

    void Inject(Container& scope) override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using S = SeasonTimeRemainingUi;
        return FieldsOf<&S::text, &S::seasonExistsDisplay, &S::seasonDoesNotExistsDisplay>();
    }

  private:
    UserProfile* user_ = nullptr;
};

}  // namespace grindle
