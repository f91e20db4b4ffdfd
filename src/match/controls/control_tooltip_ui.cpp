/*
 * Fills a tooltip's labels and icon from an ability's template; injection has to come first,
 * because the icon is loaded through the injected assets.
 */
#include "match/controls/control_tooltip_ui.h"

#include "app/assets/game_asset_loader.h"
#include "config/gameplay/entities.h"

namespace grindle {

void ControlTooltipUi::Inject(Container& scope) {
    scope.Get(assets_);
}

void ControlTooltipUi::Populate(const EntityAbilityInfoTemplate& info) const {
    if (nameLbl) nameLbl->SetText(info.name);
    if (typeLbl) typeLbl->SetText(info.typeDesc);
    if (icon) icon->SetSprite(assets_->Load<Sprite>(info.icon()));
}

}  // namespace grindle
