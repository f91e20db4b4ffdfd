/*
 * Small steps that screens share: reading a press, filling price tags, letting rows appear,
 * loading pictures, easing bars, placing objects and writing the time that is left. The functions
 * keep no state of their own between calls; what lasts lies in the objects they are given, in the
 * engine's tweens and in the callback of a picture being loaded. Revealing a row and loading a
 * picture only begin here and end in later frames, while the others are done when they return.
 */
#include "gameui/utils/game_ui_utils.h"

#include <algorithm>
#include <cmath>

#include "app/assets/game_asset_loader.h"
#include "config/rules/money.h"
#include "engine/frame/engine.h"
#include "engine/tweens/properties.h"
#include "engine/ui/canvas/canvas_group.h"
#include "foundation/text/time_text.h"
#include "gameui/symbols/currency_symbol.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "uikit/root/stretch.h"
#include "uikit/sequencer/ui_anim_sequencer.h"

namespace grindle {

bool GameUiUtils::IsPointerDown(const Input& input) {
    // Only button 0 of the mouse counts, while a touch counts whichever finger it is.
    return input.ButtonHeld(0) || input.ButtonPressed(0) || !input.Touches().empty();
}

void GameUiUtils::DisableAutoActivation(UIAnimSequencer* sequencer) {
    if (!sequencer) return;
    sequencer->Settings.Caching = CachingTriggers::WithActivation;
    sequencer->Settings.Activation = ActivationTriggers::Never;
}

bool GameUiUtils::PopulatePrices(const List<Box<Money>>& prices,
                                 const std::vector<CurrencySymbol*>& currencySymbols,
                                 const std::vector<SceneObject*>& components,
                                 const std::vector<SceneObject*>& containers) {
    // The longest widget list sets the number of rounds, so prices beyond it are neither shown nor
    // counted in the result. With one price, three symbols and two containers, index 0 is shown,
    // and 1 and 2 are hidden where a list reaches that far. The symbols must not be null, as they
    // are used without a check.
    bool any = false;
    const size_t count = std::max({currencySymbols.size(), components.size(), containers.size()});
    for (size_t i = 0; i < count; ++i) {
        const bool exists = Exists(prices, i);
        any |= exists;
        if (i < currencySymbols.size()) {
            if (exists) currencySymbols[i]->Set(*prices[i]);
            currencySymbols[i]->Object().SetActive(exists);
        }
        if (i < components.size()) SetActiveIfExists(components[i], exists);
        if (i < containers.size()) SetActiveIfExists(containers[i], exists);
    }
    return any;
}

void GameUiUtils::RevealTableItem(SceneObject& item, int index, float revealTimeSecs,
                                  float delaySecsPerItem, float initialDelay) {
    constexpr float kSmall = 0.6f;
    item.SetActive(true);
    if (revealTimeSecs <= 0) return;
    Tweens& tweens = item.GetEngine()->tweens;
    auto& group = AddMissingComponent<CanvasGroup>(item);
    // One that is just appearing would stay small.
    tweens.Kill(&group, true);
    tweens.Kill(&item, true);
    // With index 3, 0.05 seconds for each item and 0.2 at first, the row waits 0.35 seconds.
    const double delay = static_cast<float>(index) * delaySecsPerItem + initialDelay;
    // Must be read after the kills above and before the scale is set to kSmall, as it is the size
    // to which the row grows back.
    const glm::vec3 size = item.transform.Local().scale;
    group.alpha = 0;
    group.interactable = false;  // a button that is pressed would keep the size of that moment
    item.transform.SetLocalScale(glm::vec3(kSmall));
    tweens.Start(
        To(AlphaOf(group), 1, {.seconds = revealTimeSecs, .delay = delay, .ease = Ease::InQuad}));
    const TweenPtr growing = tweens.Start(To(
        ScaleOf(item), size, {.seconds = revealTimeSecs, .delay = delay, .ease = Ease::OutBack}));
    growing->onComplete.push_back([&group] { group.interactable = true; });
}

// Pictures come in the order in which they were wanted, so the last one stays.
void GameUiUtils::ShowPicture(const GameAssetLoader& assets, UiImage* image,
                              const ScenoAsset* picture) {
    if (!image) return;
    // The image may be gone before the picture is read, so the callback holds it weakly and then
    // does nothing.
    assets.LoadAsync(picture, [image = Weak(image)](const LoadedAsset& loaded) {
        if (!image) return;
        image->SetSprite(loaded.sprite);
        image->Object().SetActive(loaded.sprite != nullptr);
    });
}

void GameUiUtils::SetSmoothFillAmount(UiImage& fillImage, float newProgress, float smallBelow) {
    constexpr float kSpeed = 10;
    const float change = newProgress - fillImage.FillAmount();
    // At 0.02 seconds a frame a fifth of the gap is closed: from 0.50 towards 0.55 the bar goes to
    // 0.51. The limit of 1 keeps frames longer than 0.1 seconds from overshooting.
    const float part = std::min(1.0f, fillImage.GetEngine().time.delta * kSpeed);
    fillImage.SetFillAmount(std::abs(change) < smallBelow ? fillImage.FillAmount() + change * part
                                                          : newProgress);
}

void GameUiUtils::MoveIntoContainer(SceneObject& newObject, SceneObject& parent,
                                    SetSiblingType siblingType, SetScaleType scaleType) {
    newObject.SetParent(&parent, false);
    newObject.transform.SetLocalScale(glm::vec3(1));
    if (auto* rect = newObject.Get<UiRect>()) {
        if (scaleType == SetScaleType::STRETCH_TO_PARENT) {
            StretchToParent(*rect);
        } else {
            rect->SetSizeDelta({1, 1});
        }
    }
    if (siblingType == SetSiblingType::FIRST) newObject.SetSiblingIndex(0);
    if (siblingType == SetSiblingType::LAST) {
        // The object is among the children already, so the last index is their number less one.
        newObject.SetSiblingIndex(parent.Children().size() - 1);
    }
}

std::string GameUiUtils::GetNextRoundInTimeString(double nextRoundStartTime, double now) {
    // Rounded up, so 0.3 seconds still count as 1, and the text turns empty only when the moment
    // is reached.
    const auto left = static_cast<int64_t>(std::ceil(nextRoundStartTime - now));
    return left > 0 ? CreateFriendlyTimeSpanString(std::chrono::seconds(left)) : std::string();
}

}  // namespace grindle
