/*
 * Shows one sum of money with a sound, for a time that has a lower bound.
 */
#include "gameui/money/currency_reward_dialog.h"

#include <algorithm>

#include "app/config/game_config_handle.h"
#include "config/rules/ui_measures.h"
#include "config/ui/menu.h"
#include "engine/frame/engine.h"

namespace grindle {

TaskletPtr CurrencyRewardDialog::Populate(const Money& money) {
    // Stored before the animation starts, since AnimationStart reads it.
    currency_ = money;
    return StartAnimation();
}

void CurrencyRewardDialog::AnimationStart() {
    GetEngine().audio.Post("ui-card-currency-up");
    if (!symbol) return;
    symbol->UseLargeImage = true;
    symbol->Set(currency_);
}

float CurrencyRewardDialog::GetDurationSecs() const {
    const auto& dialogs = MenuDialogsOf(gameConfig_->Data());
    // The longer one wins: with ShortestSecs 2, a delay of 0.5 gives 2 and a delay of 3 gives 3.
    return std::max(ShortestSecs, dialogs.currencyRewardDelaySecs);
}

}  // namespace grindle
