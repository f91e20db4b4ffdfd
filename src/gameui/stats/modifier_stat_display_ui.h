#pragma once

#include <vector>

#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"
#include "uikit/sequencer/ui_anim_sequencer.h"

namespace grindle {

class Container;
class GameAssetLoader;
class ValueModifiers;
struct ModifierStatDisplay;

// A value of a card or a weapon: its name, how much it is, and what the next level adds.
class ModifierStatDisplayUi : public Component {
  public:
    UiImage* iconImg = nullptr;  // all parts are optional
    Label* nameTxt = nullptr;
    Label* currentStatTxt = nullptr;
    Label* deltaStatTxt = nullptr;
    std::vector<SceneObject*> hasUpgradeGOs;  // for a value that the next level changes
    std::vector<SceneObject*> hasNoUpgradeGOs;
    UIAnimSequencer* upgradeAni = nullptr;  // when the gain goes over into the value

    // Shows a value, and what the next level would add to it, if there is one.
    void Populate(const ModifierStatDisplay& statDisplay, const ValueModifiers& currentMod,
                  const ValueModifiers* nextMod);
    float CurrentValue() const { return currentValue_; }
    void SetCurrentValue(float value);
    float DeltaValue() const { return deltaValue_; }
    void SetDeltaValue(float value);
    void HideDeltaText() const;
    // The gain goes over into the value, unless there is none worth it.
    void ShowDeltaTextAndAnimateToCurrentText(float seconds);

    void Inject(Container& scope) override;

    static constexpr auto Fields() {
        using M = ModifierStatDisplayUi;
        return FieldsOf<&M::iconImg, &M::nameTxt, &M::currentStatTxt, &M::deltaStatTxt,
                        &M::hasUpgradeGOs, &M::hasNoUpgradeGOs, &M::upgradeAni>();
    }

  private:
    GameAssetLoader* assets_ = nullptr;
    float currentValue_ = 0;
    float deltaValue_ = 0;
};

}  // namespace grindle
