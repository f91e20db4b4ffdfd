#pragma once

#include "gameui/bars/level_bars.h"
#include "gameui/rewards/abstract_reward_card.h"
#include "gameui/symbols/currency_symbol.h"

namespace grindle {

// The money that came, and the balance that it makes.
class CurrencyRewardCard : public AbstractRewardCard {
  public:
    CurrencySymbol* symbol = nullptr;
    CurrencySymbol* newTotalCurrency = nullptr;
    std::string countSound = "ui-card-currency-up";

    Routine PopulateAnimated(std::shared_ptr<const RewardingStep> step) override;

    static constexpr auto Fields() {
        using C = CurrencyRewardCard;
        return FieldsOf<&C::symbol, &C::newTotalCurrency, &C::countSound>(
            AbstractRewardCard::Fields());
    }

  protected:
    // How much the player has, before and after.
    virtual void ShowBefore(int /*balance*/) {}
    virtual void ShowAfter(int /*balance*/) {}
};

// Trophies also move the player through the divisions.
class TrophyRewardCard : public CurrencyRewardCard {
  public:
    DivisionLevelBar* divisionLevelBar = nullptr;

    static constexpr auto Fields() {
        return FieldsOf<&TrophyRewardCard::divisionLevelBar>(CurrencyRewardCard::Fields());
    }

  protected:
    void ShowBefore(int balance) override;
    void ShowAfter(int balance) override;
};

}  // namespace grindle
