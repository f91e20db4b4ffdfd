#pragma once

#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"
#include "engine/ui/layout/layout_item.h"

namespace grindle {

class GameAssetLoader;
struct EmoteTemplate;
struct ScenoAsset;

// How an emote looks, on a button as well as in a bubble.
class EmoteItem : public Component {
  public:
    Label* txtLbl = nullptr;
    UiImage* image = nullptr;
    LayoutItem* imageLayoutAdjustment = nullptr;  // as wide as the picture is for its height

    void Populate(const EmoteTemplate& emote);
    void Populate(std::string_view text, const ScenoAsset* icon);
    const EmoteTemplate* Emote() const { return emote_; }

    void Inject(Container& scope) override;

    static constexpr auto Fields() {
        return FieldsOf<&EmoteItem::txtLbl, &EmoteItem::image, &EmoteItem::imageLayoutAdjustment>();
    }

  private:
    const GameAssetLoader* assets_ = nullptr;
    const EmoteTemplate* emote_ = nullptr;
};

}  // namespace grindle
