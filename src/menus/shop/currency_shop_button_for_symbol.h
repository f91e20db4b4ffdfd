#pragma once

#include "gameui/symbols/currency_symbol.h"
#include "uikit/controls/button_symbol.h"

namespace grindle {

class GotoTabSignal;
class UserProfile;
class VideoAdsHelper;

// Leads from a balance to where the shop brings more of it, while it does.
class CurrencyShopButtonForSymbol : public Component {
  public:
    CurrencySymbol* linkedCurrency = nullptr;  // both: those on the same object, if not set
    ButtonSymbol* btn = nullptr;
    SceneObject* plus = nullptr;  // says that there is more

    void Inject(Container& scope) override;
    void OnStart() override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using C = CurrencyShopButtonForSymbol;
        return FieldsOf<&C::linkedCurrency, &C::btn, &C::plus>();
    }

  private:
    void OnClicked(ButtonSymbol&);

    GotoTabSignal* gotoTab_ = nullptr;  // all: none where nobody is signed in
    UserProfile* user_ = nullptr;
    VideoAdsHelper* videos_ = nullptr;
};

}  // namespace grindle
