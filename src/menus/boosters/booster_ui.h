#pragma once

#include "gameui/symbols/currency_symbol.h"
#include "uikit/controls/button_symbol.h"

namespace grindle {

struct BoosterTO;
struct BoosterTemplate;

// A place for a booster, with what is left of the one that runs there; or a booster on offer. Each
// part may be missing.
class BoosterUi : public Component {
  public:
    Label* nameTxt = nullptr;
    Label* descTxt = nullptr;
    Label* expireTxt = nullptr;
    Label* countTxt = nullptr;
    UiImage* iconImg = nullptr;
    SceneObject* empty = nullptr;
    SceneObject* invalidChoiceHolder = nullptr;
    Label* invalidChoiceTxt = nullptr;
    SceneObject* OwnedHolder = nullptr;
    SceneObject* NotOwnedHolder = nullptr;
    SceneObject* buyableHolder = nullptr;
    SceneObject* rooster = nullptr;
    std::vector<CurrencySymbol*> buyCurrencies;
    std::vector<ButtonSymbol*> buyButtons;
    ButtonSymbol* UseButton = nullptr;

    Signal<BoosterUi*, int> BuyButtonClicked;  // tells for which of its prices
    Signal<> RanOut;

    const BoosterTemplate* Booster = nullptr;
    // Follows a running booster until it is over; then the place is free.
    void Populate(const BoosterTO& running);
    // Offers a booster. Of one that the player does not have in store the price is shown.
    void Populate(const BoosterTemplate& booster, int ownedCount);
    // Shows a booster that would change nothing now, and why.
    void PopulateAsNotValid(const BoosterTemplate& booster, int ownedCount, std::string_view why);
    void PopulateEmpty();
    bool IsRunning() const { return running_; }
    void SetRooster(bool enable) const;

    void OnCreate() override;
    void Inject(Container& scope) override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using B = BoosterUi;
        return FieldsOf<&B::nameTxt, &B::descTxt, &B::expireTxt, &B::countTxt, &B::iconImg,
                        &B::empty, &B::invalidChoiceHolder, &B::invalidChoiceTxt, &B::OwnedHolder,
                        &B::NotOwnedHolder, &B::buyableHolder, &B::rooster, &B::buyCurrencies,
                        &B::buyButtons, &B::UseButton>();
    }

  private:
    void ShowContents(bool areShown) const;
    void PrintExpireText(int battlesLeft, int64_t msLeft) const;

    GameAssetLoader* assets_ = nullptr;
    UserProfile* user_ = nullptr;
    bool running_ = false;
    int32_t battlesBefore_ = 0;  // battles of the running booster so far
    int64_t startedMs_ = 0;
};

}  // namespace grindle
