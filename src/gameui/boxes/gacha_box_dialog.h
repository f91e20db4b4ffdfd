#pragma once

#include <functional>

#include "gameui/boxes/gacha_box_ui.h"
#include "gameui/dialogs/base_dialog.h"
#include "meta/economy/purchase.h"

namespace grindle {

class BuyingHelper;
class ServerTime;

// Tells what a box holds. It may also sell it, or the rest of the wait for it, whose price falls
// while the player looks.
class GachaBoxDialog : public BaseDialog {
  public:
    Label* messageTxt = nullptr;
    Label* timeLeftTxt = nullptr;
    GachaBoxUi* boxUi = nullptr;
    CurrencySymbol* costSymbol = nullptr;
    ButtonSymbol* buyBtn = nullptr;

    // Told what was bought; the dialog is gone then.
    using Bought = std::function<void(std::shared_ptr<RewardingGroup>)>;

    void Show(const GachaBoxTemplate& box, std::string_view message);
    // The purchase is made anew for each price, and what is shown is what is paid.
    using Offer = std::function<Purchase()>;
    void ShowBuyable(const GachaBoxTemplate& box, Offer offer, Bought bought);
    void ShowSkippable(const GachaBoxTemplate& box, DateTime endTime, Offer offer, Bought bought);

    void Inject(Container& scope) override;
    void OnStart() override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using G = GachaBoxDialog;
        return FieldsOf<&G::messageTxt, &G::timeLeftTxt, &G::boxUi, &G::costSymbol, &G::buyBtn>(
            BaseDialog::Fields());
    }

  private:
    void Sell(Offer offer, Bought bought);
    void ShowOffer();
    void OnBuyClicked(ButtonSymbol& button);

    BuyingHelper* buying_ = nullptr;
    ServerTime* time_ = nullptr;
    std::optional<DateTime> endTime_;  // the end of a wait that can be skipped
    Offer offer_;
    Bought bought_;
    Purchase shown_;
};

}  // namespace grindle
