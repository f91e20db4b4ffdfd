/*
 * Declares the covers that lie over the user's screen. The flash and the vignette supply only the
 * choice of effects and the looks, while ScreenEffectViewBase keeps the list of running effects
 * and decides when they are called. The death cover is a plain component that polls its hero in
 * OnUpdate and acts once.
 */
#pragma once

#include "engine/tweens/tween.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/graphics/graphic.h"
#include "match/hud/screen/screen_effect_view_base.h"
#include "simulation/effects/simple_effects.h"
#include "uikit/sequences/ui_anim_sequence.h"

namespace grindle {

class GameWorld;

// Floods the screen with a colour, and lets it fade slowly.
class ScreenFlashEffectView : public ScreenEffectViewBase {
  public:
    Graphic* toChange = nullptr;
    // Fade drives the alpha of this group and does nothing without it.
    CanvasGroup* toChangeCanvas = nullptr;

    void Inject(Container& scope) override;

    static constexpr auto Fields() {
        return FieldsOf<&ScreenFlashEffectView::toChange, &ScreenFlashEffectView::toChangeCanvas>();
    }

  private:
    const std::string* ColourOf(const EffectGroup& group) const override;
    void SetColour(const Colour& colour) override;
    void Show() override;
    void Hide() override;
    void Fade(float to, float seconds);

    GameWorld* world_ = nullptr;
    // The latest fade, kept so that the next one can kill it before it starts.
    TweenPtr fade_;
};

// Colours the edges of the screen, each kind of effect in its own way.
class ScreenVignetteEffectView : public ScreenEffectViewBase {
  public:
    // Only effects of this vignette type colour the graphics below.
    ScreenEffectVignetteType matchType{};
    std::vector<Graphic*> graphics;
    UIAnimSequence* startedAnim = nullptr;
    // May be null; otherwise the graphics stay on until it has played.
    UIAnimSequence* endAnim = nullptr;

    void Inject(Container& scope) override;

    static constexpr auto Fields() {
        using S = ScreenVignetteEffectView;
        return FieldsOf<&S::matchType, &S::graphics, &S::startedAnim, &S::endAnim>();
    }

  private:
    const std::string* ColourOf(const EffectGroup& group) const override;
    void SetColour(const Colour& colour) override;
    void Show() override;
    void Hide() override;
    // Takes the pointer by value, so the routine itself keeps what it waits for alive.
    Routine HideAfter(std::shared_ptr<const Waitable> end);
};

// Covers the screen once, when the user's hero dies.
class ScreenDeathEffectView : public Component {
  public:
    SceneObject* root = nullptr;
    UIAnimSequence* introAnimation = nullptr;

    void Inject(Container& scope) override;
    void OnUpdate() override;
    void OnDestroy() override { hero_ = nullptr; }

    static constexpr auto Fields() {
        return FieldsOf<&ScreenDeathEffectView::root, &ScreenDeathEffectView::introAnimation>();
    }

  private:
    Ref<Entity> hero_;  // as long as he lives
    // Read once in Inject, so a setting changed later does not reach this view.
    bool isFelt_ = false;
};

}  // namespace grindle
