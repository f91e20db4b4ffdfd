#pragma once

#include <functional>
#include <memory>

#include "foundation/core/live.h"
#include "meta/economy/purchase.h"

namespace grindle {

class Container;
class MetaUi;
class UserProfile;

enum class PurchaseResult { Success, Cancelled };

// Buys for the buttons of the game, with a word for whatever stands in the way.
class BuyingHelper : public Live {
  public:
    void Inject(Container& scope);

    // Lets the player buy what he lacks, then buys the thing, and saves before it answers. The
    // rewards are null when nothing was bought.
    using Bought = std::function<void(std::shared_ptr<RewardingGroup> rewards)>;
    void Buy(Purchase purchase, Bought answer);

    // Whether the player can pay, if need be after he has bought the missing amount. It takes
    // nothing else. Nothing is bought for what he cannot have any more, if that can be asked.
    using Answer = std::function<void(PurchaseResult)>;
    using IsOffered = std::function<bool()>;
    void CanAffordOrShowDialog(const Money& price, Answer answer, IsOffered isOffered = {});

  private:
    void OfferConversion(const CurrencyTemplate& currency, int missing, Answer answer,
                         IsOffered isOffered);
    void TellNotEnoughPremium(int amount);
    void TellGone();
    void TellCapReached(const CurrencyTemplate& currency);

    UserProfile* user_ = nullptr;
    MetaUi* ui_ = nullptr;
};

}  // namespace grindle
