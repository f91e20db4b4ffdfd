#pragma once

#include <string>

#include "engine/ui/controls/selectable.h"
#include "engine/ui/graphics/label.h"
#include "engine/ui/text/line_edit.h"
#include "engine/ui/ui_rect.h"
#include "foundation/signals/signal.h"

namespace grindle {

class Device;

// One line that the player types, for as long as it is selected.
class TextField : public Selectable, public DragHandler {
  public:
    Label* label = nullptr;
    Label* placeholder = nullptr;  // seen while there is no text
    // The caret lies on the label, and is seen while somebody writes.
    UiRect* caret = nullptr;
    UiRect* selection = nullptr;
    Signal<const std::string&> changed;
    Signal<const std::string&> edited;     // the editing has ended
    Signal<const std::string&> submitted;  // by Enter; comes before `edited`
    Signal<const std::string&> cancelled;  // by Escape; comes before `edited`

    const std::string& Text() const { return line_.Text(); }
    void SetText(std::string_view text);

    void Inject(Container& scope) override;
    void OnCreate() override;
    void OnLateUpdate() override;
    void OnSelect(bool selected) override;
    bool TakesKeys() const override { return selected_; }
    void OnKey(const WindowEvent& press) override;
    void OnText(std::string_view typed) override;
    void OnPress(const PointerEvent& event) override;
    void OnDragBegin(const PointerEvent&) override {}
    void OnDrag(const PointerEvent& event) override;
    void OnDragEnd(const PointerEvent&) override {}

    static constexpr auto Fields() {
        return FieldsOf<&TextField::label, &TextField::placeholder, &TextField::caret,
                        &TextField::selection, &TextField::longest_>(Selectable::Fields());
    }

  private:
    template <class Edit>
    void Change(Edit edit);
    void OnCommand(Key letter);
    void Show();
    void KeepCaretInSight();
    float PlaceOf(size_t character) const;  // from the left of the label
    size_t CharacterAt(glm::vec2 pixel) const;

    LineEdit line_;
    int longest_ = 0;  // characters; 0: no limit
    bool selected_ = false;
    float align_ = 0;   // where a text stands that fits
    float hidden_ = 0;  // what a longer text hides on the left
    Device* device_ = nullptr;
};

}  // namespace grindle
