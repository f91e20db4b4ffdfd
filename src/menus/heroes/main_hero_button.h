#pragma once

#include "gameui/arenas/trophy_division_ui.h"
#include "gameui/badges/rooster.h"
#include "gameui/portraits/entity_portrait_panel.h"
#include "uikit/controls/button_symbol.h"

namespace grindle {

// A hero in a list: his level if the player has him, else what brings him.
class MainHeroButton : public ButtonSymbol {
  public:
    EntityPortraitPanel* portrait = nullptr;  // all parts are optional
    Rooster* rooster = nullptr;
    TrophyDivisionUi* unlocksAtDivision = nullptr;
    SceneObject* OwnsGO = nullptr;
    SceneObject* NotOwnedGO = nullptr;

    bool Owned = false;
    void Populate(const EntityTemplate& hero);

    void Inject(Container& scope) override;

    static constexpr auto Fields() {
        using M = MainHeroButton;
        return FieldsOf<&M::portrait, &M::rooster, &M::unlocksAtDivision, &M::OwnsGO,
                        &M::NotOwnedGO>(ButtonSymbol::Fields());
    }

  private:
    GameConfigHandle* gameConfig_ = nullptr;
    UserProfile* user_ = nullptr;
};

}  // namespace grindle
