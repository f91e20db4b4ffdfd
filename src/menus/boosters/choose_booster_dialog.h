#pragma once

#include "gameui/dialogs/base_dialog.h"
#include "menus/boosters/booster_ui.h"

namespace grindle {

class BuyingHelper;

// The boosters that the player may buy, or has in store. He starts one, and the dialog is over.
class ChooseBoosterDialog : public BaseDialog {
  public:
    BoosterUi* offerPrototype = nullptr;
    SceneObject* offersHolder = nullptr;

    void OnCreate() override;
    void Inject(Container& scope) override;
    void OnStart() override;

    static constexpr auto Fields() {
        using C = ChooseBoosterDialog;
        return FieldsOf<&C::offerPrototype, &C::offersHolder>(BaseDialog::Fields());
    }

  private:
    void AddOffer(const BoosterTemplate& booster);
    void OnBuyClicked(BoosterUi* offer, int priceIndex);
    void OnUseClicked(ButtonSymbol& button);
    void Use(const BoosterTemplate& booster);

    UserProfile* user_ = nullptr;
    BuyingHelper* buying_ = nullptr;
};

}  // namespace grindle
