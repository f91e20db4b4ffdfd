#pragma once

#include <string>

#include "engine/ui/controls/selectable.h"
#include "engine/ui/graphics/label.h"
#include "foundation/signals/signal.h"

namespace grindle {

// One line that the player types, for as long as it is selected.
class TextField : public Selectable {
  public:
    Label* label = nullptr;
    Label* placeholder = nullptr;  // seen while there is no text
    Signal<const std::string&> changed;
    Signal<const std::string&> edited;     // the editing has ended
    Signal<const std::string&> submitted;  // by Enter; before that

    const std::string& Text() const { return text_; }
    void SetText(std::string_view text);

    void OnCreate() override;
    void OnSelect(bool selected) override;
    bool TakesKeys() const override { return selected_; }
    void OnKey(Key key) override;
    void OnText(std::string_view typed) override;

    static constexpr auto Fields() {
        return FieldsOf<&TextField::label, &TextField::placeholder, &TextField::text_,
                        &TextField::longest_>(Selectable::Fields());
    }

  private:
    void Show();
    void KeepEndInSight();

    std::string text_;
    int longest_ = 0;  // characters; 0: no limit
    bool selected_ = false;
    float align_ = 0;  // of a text that fits
};

}  // namespace grindle
