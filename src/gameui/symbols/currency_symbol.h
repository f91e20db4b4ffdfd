#pragma once

#include "engine/tweens/tween.h"
#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"
#include "foundation/core/live.h"
#include "foundation/signals/connection.h"

namespace grindle {

class Container;
class GameAssetLoader;
class GameConfigHandle;
class PlayerMonies;
class PlayerProfile;
class UserProfile;
struct CurrencyTemplate;
struct Money;

// An amount of something that players own, with its picture and its name. It may follow what the
// player has of it.
class CurrencySymbol : public Component {
  public:
    UiImage* Icon = nullptr;  // all parts are optional
    Label* AmountTxt = nullptr;
    Label* TypeTxt = nullptr;
    uint32_t AutoProfile = 0;  // the id of a currency: shows how much the player has from the start
    bool UseLargeImage = false;

    const CurrencyTemplate* Currency() const { return currency_; }
    void SetCurrency(const CurrencyTemplate* currency);
    int Amount() const { return amount_; }
    void SetAmount(int amount);
    // Shows an amount at once, also while it counts.
    void Set(const CurrencyTemplate* currency, int amount);
    void Set(const Money& money);
    // Counts to the amount in whole numbers.
    void AnimatedTo(int amount, float seconds);
    void StopTween();
    // Follows the balance of a profile; asked for the same profile again, or for none, it stops.
    void SetAsAutoProfile(PlayerProfile* profile, const CurrencyTemplate* currency);

    void Inject(Container& scope) override;
    void OnStart() override;

    static constexpr auto Fields() {
        using C = CurrencySymbol;
        return FieldsOf<&C::Icon, &C::AmountTxt, &C::TypeTxt, &C::AutoProfile, &C::UseLargeImage>();
    }

  private:
    void AutoMoniesChanged(const CurrencyTemplate& currency, int newAmount, int oldAmount);

    GameAssetLoader* assets_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    UserProfile* user_ = nullptr;
    Weak<PlayerMonies> followed_;
    Connection changes_;
    const CurrencyTemplate* currency_ = nullptr;
    int amount_ = -1;
    TweenPtr tween_;
};

}  // namespace grindle
