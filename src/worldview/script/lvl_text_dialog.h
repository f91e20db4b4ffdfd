#pragma once

#include <string>

#include "engine/ui/graphics/label.h"
#include "foundation/signals/connection.h"
#include "uikit/sequences/ui_anim_sequence.h"

namespace grindle {

class LvlActTextDialogNode;

// A text that the level's script shows until it takes it away, typed in when asked for.
class LvlTextDialog : public Component {
  public:
    Label* text = nullptr;
    UIAnimSequence* fadeOut = nullptr;
    bool animateTextIn = false;

    void Populate(LvlActTextDialogNode& node);
    void Close();

    void OnWake() override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using L = LvlTextDialog;
        return FieldsOf<&L::text, &L::fadeOut, &L::animateTextIn>();
    }

  private:
    // Called in the middle of a frame of the match: only takes a note.
    void OnRemoveTriggered(LvlActTextDialogNode&) { removed_ = true; }
    void FadedOut() { Object().Destroy(); }
    Routine TypeIn(std::string whole);

    Connection removal_;
    TaskletPtr typing_;
    bool removed_ = false;
};

}  // namespace grindle
