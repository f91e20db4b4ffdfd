#pragma once

#include "gameui/arenas/arena_panel_ui.h"
#include "uikit/controls/button_symbol.h"

namespace grindle {

// One arena of the arenas screen, with what can be done there.
class MainArenaSelectButton : public Component {
  public:
    ButtonSymbol* Button = nullptr;  // plays
    ButtonSymbol* InfoChestButon = nullptr;
    ButtonSymbol* OpenChestButon = nullptr;
    ButtonSymbol* SkipChestButon = nullptr;
    ButtonSymbol* UnlockButon = nullptr;
    ArenaPanelUi* portrait = nullptr;
    SceneObject* currentArenaHolder = nullptr;

    void Populate(const ArenaTemplate& arena, bool isCurrent);

    static constexpr auto Fields() {
        using M = MainArenaSelectButton;
        return FieldsOf<&M::Button, &M::InfoChestButon, &M::OpenChestButon, &M::SkipChestButon,
                        &M::UnlockButon, &M::portrait, &M::currentArenaHolder>();
    }
};

}  // namespace grindle
