#pragma once

#include <vector>

#include "uikit/controls/button_symbol.h"
#include "uikit/sequences/shared_ui_anim_sequence.h"

namespace grindle {

// Makes the clicks of a button heard.
class ButtonSound : public Component {
  public:
    ButtonSymbol* button = nullptr;  // by default the nearest on its object and above

    void OnStart() override;

    static constexpr auto Fields() { return FieldsOf<&ButtonSound::button>(); }

  private:
    void OnClicked(ButtonSymbol&);
};

// Animates the nearest button when it is pressed and when it is clicked: by sequences of its own,
// or by shared ones, of which it makes copies when they are first needed.
class ButtonAnimSequence : public Component {
  public:
    UIAnimSequence* pressed = nullptr;  // for as long as it is held
    SharedUIAnimSequenceSource* sharedPressed = nullptr;
    UIAnimSequence* released = nullptr;  // after a click
    SharedUIAnimSequenceSource* sharedReleased = nullptr;

    void OnWake() override;
    void OnStart() override;

    static constexpr auto Fields() {
        using B = ButtonAnimSequence;
        return FieldsOf<&B::pressed, &B::sharedPressed, &B::released, &B::sharedReleased>();
    }

  private:
    void OnStateChanged(ButtonSymbol& button);
    void OnClicked(ButtonSymbol&);
    void Play(UIAnimSequence*& own, const SharedUIAnimSequenceSource* shared);

    UIAnimSequence::SequencePtr sequence_;  // that was started last
};

// Puts buttons out of order until somebody enables them.
class SetButtonDisabled : public Component {
  public:
    std::vector<ButtonSymbol*> buttons;

    void OnWake() override;

    static constexpr auto Fields() { return FieldsOf<&SetButtonDisabled::buttons>(); }
};

}  // namespace grindle
