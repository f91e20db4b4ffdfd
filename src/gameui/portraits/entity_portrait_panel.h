#pragma once

#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"
#include "gameui/bars/level_bars.h"
#include "gameui/heroes/class_info_ability_list_element.h"

namespace grindle {

class GameAssetLoader;
struct EntityTemplate;

// Shows who a hero is, and how far the player has got with him. Each part may be missing.
class EntityPortraitPanel : public Component {
  public:
    Label* nameTF = nullptr;
    Label* descTF = nullptr;
    Label* bioTF = nullptr;
    ClassInfoAbilityListElement* classInfo = nullptr;
    UiImage* portraitImg = nullptr;
    UiImage* iconImg = nullptr;
    HeroLevelBar* lvlBar = nullptr;

    // Heroes without a large picture are shown by their usual one.
    void Populate(const EntityTemplate& hero, bool useLargeImage);
    // Shows the player's hero with his level, once there is more than one that he may reach.
    void Populate(const PlayerHeroTO& playerHero, bool useLargeImage);
    void SetPortraitGrayscale(bool isGrey) const;

    void Inject(Container& scope) override;

    static constexpr auto Fields() {
        using E = EntityPortraitPanel;
        return FieldsOf<&E::nameTF, &E::descTF, &E::bioTF, &E::classInfo, &E::portraitImg,
                        &E::iconImg, &E::lvlBar>();
    }

  private:
    GameAssetLoader* assets_ = nullptr;
};

}  // namespace grindle
