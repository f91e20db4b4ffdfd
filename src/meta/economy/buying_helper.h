#pragma once

#include <functional>
#include <memory>
#include <string>

#include "config/meta/rewards.h"

namespace grindle {

class Container;
class MetaUi;
class PlayerProfile;
class RewardingGroup;
class UserProfile;
struct GachaBoxTemplate;

enum class PurchaseResult { Success, Cancelled };

// Something that the player can buy, wherever its button is.
struct Purchase {
    Money Price;            // as it was shown; an amount of 0 is free
    std::string Item;       // what reports call it
    std::string ItemGroup;  // "chest", "perk", "booster"...
    int Count = 1;
    // Whether it is still there at that price. Asked again after a dialog; none means always.
    std::function<bool()> IsOffered;
    // What giving it would add to balances with a ceiling; a full one refuses the purchase.
    const RewardTemplate* Gives = nullptr;
    std::function<void(RewardingGroup& rewards)> Give;
};

// The one way to buy. Checks that it is offered, that no ceiling would cut it and that the balance
// suffices; takes the money, gives the thing, marks the profile for saving and reports it. Null
// when it is refused, and then nothing has changed.
std::shared_ptr<RewardingGroup> TryPurchase(PlayerProfile& profile, const Purchase& purchase);

// Buying with dialogs for whatever stands in the way.
class BuyingHelper {
  public:
    void Inject(Container& scope);

    // Asks the player about what he lacks, buys, and saves before it answers. The rewards are null
    // when nothing was bought.
    using Bought = std::function<void(std::shared_ptr<RewardingGroup> rewards)>;
    void Buy(Purchase purchase, Bought answer);

    // Whether the player can pay, if need be after he has bought the missing amount. It takes
    // nothing.
    using Answer = std::function<void(PurchaseResult)>;
    void CanAffordOrShowDialog(const Money& price, Answer answer);
    // False, and told, when what the box holds would go over a ceiling.
    bool CanBuyChestOrShowError(const GachaBoxTemplate* box);

  private:
    UserProfile* user_ = nullptr;
    MetaUi* ui_ = nullptr;
};

}  // namespace grindle
