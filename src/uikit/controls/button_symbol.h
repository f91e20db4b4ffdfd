#pragma once

#include <any>
#include <string_view>

#include "engine/objects/fields.h"
#include "engine/ui/events/pointer_event.h"
#include "uikit/sequences/authored_event.h"

namespace grindle {

class TextsSymbol;

enum class Interactivities {
    Enabled,
    Disabled,
    DisabledInteractable,  // looks disabled and clicks all the same, to tell the player why
};
enum class InteractionStates { Normal, Pressed };

// The game's button. It knows whether it works and whether it is held, and tells of clicks; how
// that looks and sounds is up to the decorators beside it and below it.
class ButtonSymbol : public Component, public PressHandler, public ClickHandler {
  public:
    AuthoredEvent onClick;  // for those who write prototypes; before Clicked
    std::any UserData;      // for whoever made the button

    Signal<ButtonSymbol&> Clicked;
    Signal<ButtonSymbol&> InteractivityChanged;
    Signal<ButtonSymbol&> InteractionStateChanged;

    Interactivities Interactivity() const { return interactivity_; }
    virtual void SetInteractivity(Interactivities interactivity);
    InteractionStates InteractionState() const { return interactionState_; }
    virtual void SetInteractionState(InteractionStates state);

    // The texts of the TextsSymbol on its object; null without one.
    TextsSymbol* GetTexts() const;
    virtual void SetText(std::string_view text, size_t index = 0);

    // Pressing and clicking do nothing in a group that takes no input.
    void OnPress(const PointerEvent& event) override;
    void OnClick(const PointerEvent& event) override;
    void OnRelease(const PointerEvent& event) override;
    void OnDisable() override;

    static constexpr auto Fields() {
        return FieldsOf<&ButtonSymbol::onClick, &ButtonSymbol::interactivity_>();
    }

  private:
    Interactivities interactivity_ = Interactivities::Enabled;
    InteractionStates interactionState_ = InteractionStates::Normal;
    bool pressIsOver_ = false;  // it was hidden meanwhile, so what follows is no click
};

}  // namespace grindle
