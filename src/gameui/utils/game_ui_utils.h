#pragma once

#include <string>
#include <vector>

#include "config/meta/rewards.h"
#include "engine/ui/graphics/ui_image.h"
#include "uikit/controls/button_symbol.h"

namespace grindle {

class CurrencySymbol;
class GameAssetLoader;
class Input;
class UIAnimSequencer;
struct ScenoAsset;

// Small things that many screens do.
struct GameUiUtils {
    // A click on the button of a price tells the signal what is bought, and for which of its
    // prices.
    template <class T>
    static void SetupBuyButtonCallbacks(const std::vector<ButtonSymbol*>& buttons, T obj,
                                        Signal<T, int>& callback);

    // A finger or the mouse, wherever it points.
    static bool IsPointerDown(const Input& input);

    // Leaves it to code to play it.
    static void DisableAutoActivation(UIAnimSequencer* sequencer);

    // Shows each price in its symbol, with what belongs to it, and hides those that are left.
    // Returns whether there was any. Shorter lists just end earlier.
    static bool PopulatePrices(const List<Box<Money>>& prices,
                               const std::vector<CurrencySymbol*>& currencySymbols,
                               const std::vector<SceneObject*>& components = {},
                               const std::vector<SceneObject*>& containers = {});

    // Rows that appear one after the other: each fades and grows in when it is its turn.
    static void RevealTableItem(SceneObject& item, int index, float revealTimeSecs,
                                float delaySecsPerItem, float initialDelay = 0);

    // As soon as it is read, which may take some frames; the image is not seen without a picture.
    static void ShowPicture(const GameAssetLoader& assets, UiImage* image,
                            const ScenoAsset* picture);

    // Bars and cooldowns ease over small changes, and jump over large ones.
    static void SetSmoothFillAmount(UiImage& fillImage, float newProgress, float smallBelow = 0.1f);

    enum class SetSiblingType { NONE, FIRST, LAST };
    enum class SetScaleType { ONE, STRETCH_TO_PARENT };
    static void MoveIntoContainer(SceneObject& newObject, SceneObject& parent,
                                  SetSiblingType siblingType = SetSiblingType::NONE,
                                  SetScaleType scaleType = SetScaleType::STRETCH_TO_PARENT);

    // "2m 5s" until a moment of the engine's wall clock, in whole seconds; empty when it has
    // passed.
    static std::string GetNextRoundInTimeString(double nextRoundStartTime, double now);

  private:
    template <class T>
    struct BuyButton;
};

// Stands beside a button for as long as that exists.
template <class T>
struct GameUiUtils::BuyButton : Component {
    T obj{};
    int index = 0;
    Signal<T, int>* callback = nullptr;

    // Before that nobody can press it.
    void OnWake() override {
        Object().template Get<ButtonSymbol>()->Clicked.Add(Bind<&BuyButton::OnClicked>(this));
    }
    void OnClicked(ButtonSymbol&) { callback->Dispatch(obj, index); }
};

template <class T>
void GameUiUtils::SetupBuyButtonCallbacks(const std::vector<ButtonSymbol*>& buttons, T obj,
                                          Signal<T, int>& callback) {
    for (size_t i = 0; i < buttons.size(); ++i) {
        auto& buy = buttons[i]->Object().template Add<BuyButton<T>>();
        buy.obj = obj;
        buy.index = static_cast<int>(i);
        buy.callback = &callback;
    }
}

}  // namespace grindle
