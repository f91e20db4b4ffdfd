#pragma once

#include "gameui/badges/rooster.h"
#include "gameui/portraits/entity_portrait_panel.h"
#include "uikit/controls/button_symbol.h"

namespace grindle {

class UserProfile;
struct ArenaTemplate;

// A hero among those of an arena. Whoever lists them hears which one was pressed.
class ScreenArenasCharacterButton : public Component {
  public:
    EntityPortraitPanel* entityPortrait = nullptr;
    std::vector<SceneObject*> ownedGOs;
    std::vector<SceneObject*> notOwnedGOs;
    Rooster* rooster = nullptr;
    ButtonSymbol* button = nullptr;

    Signal<ScreenArenasCharacterButton&> ButtonClicked;
    const ArenaTemplate* Arena = nullptr;
    const EntityTemplate* Entity = nullptr;

    void Populate(const ArenaTemplate* arena, const EntityTemplate& entity, bool owned);
    void SetSelected(bool selected) const;

    void Inject(Container& scope) override;
    void OnStart() override;

    static constexpr auto Fields() {
        using S = ScreenArenasCharacterButton;
        return FieldsOf<&S::entityPortrait, &S::ownedGOs, &S::notOwnedGOs, &S::rooster,
                        &S::button>();
    }

  private:
    void OnClicked(ButtonSymbol&) { ButtonClicked.Dispatch(*this); }

    UserProfile* user_ = nullptr;
};

}  // namespace grindle
