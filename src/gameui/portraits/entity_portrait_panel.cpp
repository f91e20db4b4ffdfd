#include "gameui/portraits/entity_portrait_panel.h"

#include "app/assets/game_asset_loader.h"
#include "config/gameplay/entities.h"

namespace grindle {

void EntityPortraitPanel::Inject(Container& scope) {
    scope.Get(assets_);
}

void EntityPortraitPanel::Populate(const EntityTemplate& hero, bool useLargeImage) {
    if (!portraitImg) return;
    const auto* character = dynamic_cast<const CharacterEntityTemplate*>(&hero);
    const ScenoAsset* large = useLargeImage && character ? character->largePortrait() : nullptr;
    portraitImg->SetSprite(assets_->Load<Sprite>(large ? large : hero.portrait()));
}

}  // namespace grindle
