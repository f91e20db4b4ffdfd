#pragma once

#include "engine/ui/graphics/label.h"
#include "gameui/portraits/entity_portrait_panel.h"

namespace grindle {

class UserProfile;

// Names what the trophies bring next that the player does not have, and how far it is.
class NextWinUi : public Component {
  public:
    SceneObject* body = nullptr;  // gone at the end of the road
    Label* text = nullptr;
    EntityPortraitPanel* hero = nullptr;  // gone where the next one is no hero

    // Shows another moment than now. Without this it follows the player.
    void Show(int trophies);

    void Inject(Container& scope) override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        return FieldsOf<&NextWinUi::body, &NextWinUi::text, &NextWinUi::hero>();
    }

  private:
    void Draw(int trophies);

    UserProfile* user_ = nullptr;  // none where nobody is signed in
    const EntityTemplate* drawnHero_ = nullptr;
    bool isTold_ = false;
};

}  // namespace grindle
