#pragma once

#include <optional>

#include "app/signals/goto_tab_signal.h"
#include "app/signals/screen_changed_signal.h"
#include "uikit/sequences/ui_anim_sequence.h"

namespace grindle {

class ButtonSymbol;
class CanvasGroup;
class Container;
class GameConfigHandle;
class ScreenStack;
struct UIMainMenuConfig;

// The ways in which a screen leaves.
enum class ScreenOutroDirection { Instant, Down, Left, Right };

// A full screen of the main menu. The ScreenStack that it belongs to tells it when it is on top,
// below others, or not wanted any more.
class ScreenBase : public Component {
  public:
    UIAnimSequence* intro = nullptr;  // both are optional
    UIAnimSequence* outro = nullptr;
    bool TakeTopBar = false;  // the screen also covers the room of the menu's bars
    bool TakeBottomBar = false;

    // How the screen before leaves when this one takes its place.
    virtual ScreenOutroDirection PreviousScreenReplacementDirection() const {
        return ScreenOutroDirection::Down;
    }
    // Takes what whoever opens the screen wants to be shown; each screen knows its own kind.
    virtual void SetCustomScreenLaunchData(const ScreenLaunchData&) {}
    // The button that Enter presses; null where that would be a surprise.
    virtual ButtonSymbol* ButtonForEnter() const { return nullptr; }
    virtual void MovedToTop();
    virtual void MovedToQueue();
    // Removes the screen, which ends when it has left, and takes no input until then.
    virtual void Remove(ScreenOutroDirection direction);
    // The screen's name; none for one that is not to be told apart from the screen before.
    virtual std::optional<ScreenInfo> GetScreenInfo() const;

    ScreenStack* GetScreenStack() const { return screenStack_; }
    void SetScreenStack(ScreenStack* stack) { screenStack_ = stack; }

    void OnWake() override;
    void Inject(Container& scope) override;

    static constexpr auto Fields() {
        using S = ScreenBase;
        return FieldsOf<&S::intro, &S::outro, &S::TakeTopBar, &S::TakeBottomBar>();
    }

  protected:
    const UIMainMenuConfig& MenuConfig() const;

    GameConfigHandle* gameConfig_ = nullptr;
    CanvasGroup* canvasGroup_ = nullptr;

  private:
    ScreenStack* screenStack_ = nullptr;
    bool activatedBefore_ = false;
};

}  // namespace grindle
