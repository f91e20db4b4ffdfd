#pragma once

#include "engine/tweens/tween.h"
#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"

namespace grindle {

class Container;
class GameAssetLoader;
struct CurrencyTemplate;
struct Money;

// An amount of something that players own, with its picture and its name.
class CurrencySymbol : public Component {
  public:
    UiImage* Icon = nullptr;  // all parts are optional
    Label* AmountTxt = nullptr;
    Label* TypeTxt = nullptr;
    bool UseLargeImage = false;

    const CurrencyTemplate* Currency() const { return currency_; }
    void SetCurrency(const CurrencyTemplate* currency);
    int Amount() const { return amount_; }
    void SetAmount(int amount);
    // At once, also while it counts.
    void Set(const CurrencyTemplate* currency, int amount);
    void Set(const Money& money);
    // Counts there in whole numbers.
    void AnimatedTo(int amount, float seconds);
    void StopTween();

    void Inject(Container& scope) override;

    static constexpr auto Fields() {
        using C = CurrencySymbol;
        return FieldsOf<&C::Icon, &C::AmountTxt, &C::TypeTxt, &C::UseLargeImage>();
    }

  private:
    GameAssetLoader* assets_ = nullptr;
    const CurrencyTemplate* currency_ = nullptr;
    int amount_ = -1;
    TweenPtr tween_;
};

}  // namespace grindle
