/*
 * Lets rows fade and grow in by tweens, hands the start of sequencers over to code, and tells
 * whether something is pressed. A reveal sets the row to its small, transparent start at once, and
 * the engine's tweens do the rest after the delay.
 */
#include "gameui/utils/reveal.h"

#include "engine/frame/engine.h"
#include "engine/tweens/properties.h"
#include "engine/ui/canvas/canvas_group.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "uikit/sequencer/ui_anim_sequencer.h"

namespace grindle {

void RevealTableItem(SceneObject& item, int index, float revealTimeSecs, float delaySecsPerItem,
                     float initialDelay) {
    constexpr float kSmall = 0.6f;
    item.SetActive(true);
    if (revealTimeSecs <= 0) return;
    Tweens& tweens = item.GetEngine()->tweens;
    auto& group = AddMissingComponent<CanvasGroup>(item);
    // A row that is just appearing comes to its end first, or it would stay small.
    tweens.Kill(&group, true);
    tweens.Kill(&item, true);
    const double delay = static_cast<float>(index) * delaySecsPerItem + initialDelay;
    // The full size, known only once the old tweens have ended and before the row is made small.
    const glm::vec3 size = item.transform.Local().scale;
    group.alpha = 0;
    group.interactable = false;  // a button that is pressed would keep the size of that moment
    item.transform.SetLocalScale(glm::vec3(kSmall));
    tweens.Start(
        To(AlphaOf(group), 1, {.seconds = revealTimeSecs, .delay = delay, .ease = Ease::InQuad}));
    const TweenPtr growing = tweens.Start(To(
        ScaleOf(item), size, {.seconds = revealTimeSecs, .delay = delay, .ease = Ease::OutBack}));
    // Buttons answer again only when growing has completed, not when the fade has.
    growing->onComplete.push_back([&group] { group.interactable = true; });
}

void DisableAutoActivation(UIAnimSequencer* sequencer) {
    // Null is accepted, so a screen may lack a sequencer.
    if (!sequencer) return;
    sequencer->Settings.Caching = CachingTriggers::WithActivation;
    sequencer->Settings.Activation = ActivationTriggers::Never;
}

bool IsPointerDown(const Input& input) {
    return input.ButtonHeld(0) || input.ButtonPressed(0) || !input.Touches().empty();
}

}  // namespace grindle
