#pragma once

#include "engine/objects/fields.h"
#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"
#include "gameui/symbols/currency_symbol.h"
#include "uikit/controls/button_symbol.h"
#include "uikit/sequences/ui_anim_sequence.h"
#include "uikit/symbols/texts_symbol.h"

namespace grindle {

struct GachaBoxTemplate;
struct RewardTemplate;

// What a box is, what it costs, and what it holds: its money, the number of its cards, and of the
// rare ones among them. Each part may be missing.
class GachaBoxUi : public Component {
  public:
    Label* nameTxt = nullptr;
    Label* descTxt = nullptr;
    UiImage* iconImg = nullptr;
    std::vector<CurrencySymbol*> buyCurrencies;
    std::vector<ButtonSymbol*> buyButtons;
    SceneObject* buyableHolder = nullptr;
    Label* countTxt = nullptr;
    SceneObject* owned = nullptr;
    SceneObject* notOwned = nullptr;
    ButtonSymbol* OpenButton = nullptr;
    UIAnimSequence* justBoughtAni = nullptr;
    std::vector<CurrencySymbol*> currencyRewards;
    TextsSymbol* numCardRewards = nullptr;
    SceneObject* rarityHolder = nullptr;
    Label* rarityRow = nullptr;  // a template

    Signal<GachaBoxUi*, int> BuyButtonClicked;  // tells for which of its prices

    const GachaBoxTemplate* BoxTemplate = nullptr;
    // Shows a box, with the number of those that the player could open at once.
    void Populate(const GachaBoxTemplate& box, int ownedCount = 0);
    // Shows the first box of a reward; false when there is none in it.
    bool Populate(const RewardTemplate& reward);
    void AnimateJustBought();

    void OnCreate() override;
    void OnWake() override;
    void Inject(Container& scope) override;

    static constexpr auto Fields() {
        using G = GachaBoxUi;
        return FieldsOf<&G::nameTxt, &G::descTxt, &G::iconImg, &G::buyCurrencies, &G::buyButtons,
                        &G::buyableHolder, &G::countTxt, &G::owned, &G::notOwned, &G::OpenButton,
                        &G::justBoughtAni, &G::currencyRewards, &G::numCardRewards,
                        &G::rarityHolder, &G::rarityRow>();
    }

  private:
    void PopulateRewards(const GachaBoxTemplate& box);

    GameAssetLoader* assets_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    UserProfile* user_ = nullptr;
};

}  // namespace grindle
