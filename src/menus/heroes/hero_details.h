#pragma once

#include "foundation/signals/connection.h"
#include "gameui/badges/rooster.h"
#include "gameui/gems/gem_list.h"
#include "gameui/heroes/hero_detail_signals.h"
#include "gameui/portraits/entity_portrait_panel.h"
#include "gameui/portraits/portrait_3d_panel.h"
#include "menus/main/main_menu_panel_component.h"

namespace grindle {

class UserProfile;

// The hero of a screen, as soon as the screen tells who it is: his picture, what he can do, his
// perks, what is new among his weapons, and himself in what he usually wears. Each part may be
// missing.
class HeroDetails : public MainMenuPanelComponent {
  public:
    EntityPortraitPanel* portrait = nullptr;
    Portrait3DPanel* portraitView = nullptr;
    ClassInfoAbilityListElement* abilityList = nullptr;
    GemList* perkList = nullptr;
    Rooster* WeaponsRooster = nullptr;
    Rooster* PerksRooster = nullptr;
    bool returnToPoolEachTime = true;  // his model is given back while nobody sees it

    void Populate(const HeroDetailPopulationInfo& info);

    void Inject(Container& scope) override;

    static constexpr auto Fields() {
        using H = HeroDetails;
        return FieldsOf<&H::portrait, &H::portraitView, &H::abilityList, &H::perkList,
                        &H::WeaponsRooster, &H::PerksRooster, &H::returnToPoolEachTime>();
    }

  protected:
    void AddEvents() override;
    void RemoveEvents() override;

  private:
    void PopulatePortrait(const CharacterEntityTemplate& hero) const;
    void DrawPortrait();

    UserProfile* user_ = nullptr;
    ScreenHeroesDetailPopulateSignal* populate_ = nullptr;
    GearSkinChangedSignal* gearSkinChanged_ = nullptr;
    Connection populates_;
    Connection skinChanges_;
    HeroDetailPopulationInfo shown_;
};

}  // namespace grindle
