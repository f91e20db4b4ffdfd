#pragma once

#include "engine/container/container.h"
#include "engine/ui/graphics/label.h"
#include "foundation/signals/connection.h"
#include "gameui/heroes/hero_detail_signals.h"
#include "menus/main/main_menu_panel_component.h"
#include "uikit/controls/button_symbol.h"

namespace grindle {

// Names the piece of gear that a screen shows.
class HeroGearDetail : public MainMenuPanelComponent {
  public:
    Label* Name = nullptr;

    void Inject(Container& scope) override { scope.Get(populate_); }

    static constexpr auto Fields() { return FieldsOf<&HeroGearDetail::Name>(); }

  protected:
    void AddEvents() override {
        populates_ = Connection(*populate_, Bind<&HeroGearDetail::GearPopulate>(this));
    }
    void RemoveEvents() override { populates_ = {}; }

  private:
    void GearPopulate(const EntityTemplate&, const GearTemplate& gear, const PlayerGearTO*) {
        if (Name) Name->SetText(gear.name);
    }

    ScreenHeroGearDetailPopulateSignal* populate_ = nullptr;
    Connection populates_;
};

// The buttons for what can be done with it. The screen that they stand on says what happens.
class HeroGearSelectionButtons : public MainMenuPanelComponent {
  public:
    ButtonSymbol* BuyButton = nullptr;
    ButtonSymbol* ModifyButton = nullptr;
    ButtonSymbol* SelectButton = nullptr;

    static constexpr auto Fields() {
        using H = HeroGearSelectionButtons;
        return FieldsOf<&H::BuyButton, &H::ModifyButton, &H::SelectButton>();
    }
};

}  // namespace grindle
