#pragma once

#include <functional>

#include "gameui/dialogs/base_dialog.h"
#include "gameui/gems/gem_ui.h"

namespace grindle {

class BuyingHelper;
class MetaUi;

// What fits into a socket: the player takes a rune, changes it, buys or sells one, or leaves the
// socket empty. Whoever opens it puts the rune there.
class ChooseGemDialog : public BaseDialog {
  public:
    Label* titleTxt = nullptr;
    GemUi* gemUiPrototype = nullptr;
    SceneObject* gemsHolder = nullptr;

    // Callbacks of whoever opens the dialog; he is hidden meanwhile.
    std::function<void(const GemTemplate*)> Clicked;        // chosen; none: nothing
    std::function<void(const GemTemplate&)> RemoveFromUse;  // the rune is being sold

    // Shows what fits, with the rune that is in the socket now.
    void Show(const GemSocketTemplate& socket, const GemTemplate* used);

    void OnCreate() override;
    void Inject(Container& scope) override;
    void OnEnable() override;

    static constexpr auto Fields() {
        using C = ChooseGemDialog;
        return FieldsOf<&C::titleTxt, &C::gemUiPrototype, &C::gemsHolder>(BaseDialog::Fields());
    }

  private:
    void Populate();
    int CountOf(const GemTemplate& gem) const;
    void AddGemUi(const GemTemplate* gem);
    void OnGemClicked(ButtonSymbol& button);
    void OnBuyGemClicked(GemUi* ui, int priceIndex);
    void OnSellGemClicked(ButtonSymbol& button);
    bool IsLastInUse(const GemTemplate& gem) const;
    void Sell(const GemTemplate& gem);

    UserProfile* user_ = nullptr;
    BuyingHelper* buying_ = nullptr;
    MetaUi* metaUi_ = nullptr;
    const GemSocketTemplate* socket_ = nullptr;
    const GemTemplate* usedGem_ = nullptr;
    bool isOutdated_ = false;
};

}  // namespace grindle
