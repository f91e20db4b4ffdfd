/*
 * Fills a label and a picture from an emote or from loose text and an icon, and hides whichever
 * has nothing to show.
 */
#include "worldview/overlays/emote_item.h"

#include "app/assets/game_asset_loader.h"
#include "config/gameplay/emotes.h"

namespace grindle {

void EmoteItem::Inject(Container& scope) {
    scope.Get(assets_);
}

void EmoteItem::Populate(const EmoteTemplate& emote) {
    // Only the address is kept, so the template must outlive any use of Emote().
    emote_ = &emote;
    Populate(emote.text, emote.icon());
}

void EmoteItem::Populate(std::string_view text, const ScenoAsset* icon) {
    if (txtLbl) {
        txtLbl->SetText(text);
        txtLbl->Object().SetActive(!text.empty());
    }
    if (!image) return;
    const auto sprite = assets_->Load<Sprite>(icon);
    image->SetSprite(sprite);
    image->Object().SetActive(sprite != nullptr);
    if (!sprite || !imageLayoutAdjustment) return;
    LayoutHint hint = imageLayoutAdjustment->Hint();
    if (hint.preferred.y <= 0) return;
    // The width follows from the fixed height: a height of 40 and a sprite of 200 by 100 give 80.
    // Without a preferred height there is nothing to derive it from.
    hint.preferred.x = hint.preferred.y * sprite->Size().x / sprite->Size().y;
    imageLayoutAdjustment->SetHint(hint);
}

}  // namespace grindle
