#include "gameui/portraits/entity_portrait_panel.h"

#include "app/assets/game_asset_loader.h"
#include "config/gameplay/entities.h"
#include "config/transfer/profile_inventory.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void EntityPortraitPanel::Inject(Container& scope) {
    scope.Get(assets_);
}

void EntityPortraitPanel::Populate(const EntityTemplate& hero, bool useLargeImage) {
    const auto* character = dynamic_cast<const CharacterEntityTemplate*>(&hero);
    const ScenoAsset* large = useLargeImage && character ? character->largePortrait() : nullptr;
    if (portraitImg) portraitImg->SetSprite(assets_->Load<Sprite>(large ? large : hero.portrait()));
    if (iconImg) iconImg->SetSprite(assets_->Load<Sprite>(hero.icon()));
    if (nameTF) nameTF->SetText(hero.name);
    if (descTF) descTF->SetText(hero.desc);
    if (bioTF) bioTF->SetText(hero.bio);
    if (classInfo) classInfo->Populate(&hero);
    if (lvlBar) lvlBar->Hero = character;
    SetActiveIfExists(lvlBar, false);
}

void EntityPortraitPanel::Populate(const PlayerHeroTO& playerHero, bool useLargeImage) {
    if (!playerHero.template_()) return;
    Populate(*playerHero.template_(), useLargeImage);
    if (!lvlBar || !lvlBar->Hero) return;
    SetActiveIfExists(lvlBar, playerHero.heroXPCap > 0 || playerHero.heroLevelCap > 1);
    lvlBar->Set(playerHero);
}

void EntityPortraitPanel::SetPortraitGrayscale(bool isGrey) const {
    if (portraitImg) portraitImg->SetGreyness(isGrey ? 1 : 0);
}

}  // namespace grindle
