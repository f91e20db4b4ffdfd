#pragma once

#include "gameui/gems/gem_panel.h"
#include "protostore/records/box.h"

namespace grindle {

struct GemSocketTemplate;

// A place for a rune, or a rune on offer. Each part may be missing.
class GemUi : public Component {
  public:
    UiImage* socketImg = nullptr;
    SceneObject* gemExistsGO = nullptr;
    SceneObject* gemEmptyGO = nullptr;
    SceneObject* lockedGO = nullptr;
    Label* lockedTxt = nullptr;
    Label* countTxt = nullptr;
    GemPanel* gemPanel = nullptr;
    CurrencySymbol* sellCurrency = nullptr;
    std::vector<CurrencySymbol*> buyCurrencies;
    std::vector<ButtonSymbol*> buyButtons;
    SceneObject* buyableHolder = nullptr;
    SceneObject* OwnedHolder = nullptr;
    SceneObject* NotOwnedHolder = nullptr;
    ButtonSymbol* UseButton = nullptr;
    ButtonSymbol* SellBtn = nullptr;
    SceneObject* SelectedGO = nullptr;

    Signal<GemUi*, int> BuyButtonClicked;  // tells for which of its prices

    const GemTemplate* Gem = nullptr;
    int Count = 0;  // that the player has
    void SetSocket(const GemSocketTemplate* socket);
    // Shows a rune, or an empty place for none. What the player does not have shows its price.
    void Populate(const GemTemplate* gem, int count);
    void PopulateAsLocked(int level);

    void OnCreate() override;
    void Inject(Container& scope) override;

    static constexpr auto Fields() {
        using G = GemUi;
        return FieldsOf<&G::socketImg, &G::gemExistsGO, &G::gemEmptyGO, &G::lockedGO, &G::lockedTxt,
                        &G::countTxt, &G::gemPanel, &G::sellCurrency, &G::buyCurrencies,
                        &G::buyButtons, &G::buyableHolder, &G::OwnedHolder, &G::NotOwnedHolder,
                        &G::UseButton, &G::SellBtn, &G::SelectedGO>();
    }

  private:
    void ShowPrices(const List<Box<Money>>& prices) const;
    void ShowSellPrice() const;

    GameAssetLoader* assets_ = nullptr;
    const GemSocketTemplate* socket_ = nullptr;
};

}  // namespace grindle
