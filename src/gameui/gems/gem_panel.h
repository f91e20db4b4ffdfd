#pragma once

#include "gameui/portraits/entity_portrait_panel.h"
#include "gameui/symbols/currency_symbol.h"
#include "protostore/records/box.h"
#include "uikit/controls/button_symbol.h"

namespace grindle {

struct GemTemplate;
struct ScenoAsset;

// What a rune or a perk is, and whether the player has it. Each part may be missing.
class GemPanel : public Component {
  public:
    Label* nameTxt = nullptr;
    Label* descTxt = nullptr;
    Label* rarityTxt = nullptr;
    Label* lockedTxt = nullptr;
    UiImage* iconImg = nullptr;
    EntityPortraitPanel* owner = nullptr;  // where perks of several heroes stand together
    SceneObject* lockedRoot = nullptr;
    SceneObject* unlockedRoot = nullptr;
    SceneObject* activeRoot = nullptr;
    SceneObject* notActiveRoot = nullptr;
    std::vector<CurrencySymbol*> buyCurrencies;
    std::vector<ButtonSymbol*> buyButtons;
    SceneObject* buyableHolder = nullptr;

    Signal<GemPanel*, int> BuyButtonClicked;  // tells for which of its prices

    const GemTemplate* Gem = nullptr;
    // Shows a rune or a perk; none leaves the panel empty.
    void Populate(const GemTemplate* gem);
    void PopulateImage(const ScenoAsset* image) const;
    // Unlocked without a price is active. One that cannot be bought yet shows its price, too.
    void SetUnlocked(bool unlocked, const List<Box<Money>>& price, bool canBuy) const;
    void SetLockedText(std::string_view text) const;
    void SetOwner(const EntityTemplate& hero) const;

    void OnCreate() override;
    void Inject(Container& scope) override;

    static constexpr auto Fields() {
        using G = GemPanel;
        return FieldsOf<&G::nameTxt, &G::descTxt, &G::rarityTxt, &G::lockedTxt, &G::iconImg,
                        &G::owner, &G::lockedRoot, &G::unlockedRoot, &G::activeRoot,
                        &G::notActiveRoot, &G::buyCurrencies, &G::buyButtons, &G::buyableHolder>();
    }

  private:
    GameAssetLoader* assets_ = nullptr;
};

}  // namespace grindle
