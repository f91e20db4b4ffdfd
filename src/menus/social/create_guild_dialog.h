#pragma once

#include "engine/ui/controls/text_field.h"
#include "engine/ui/graphics/label.h"
#include "gameui/dialogs/base_dialog.h"

namespace grindle {

class UserProfile;

// Asks for the name of a new guild, and founds it.
class CreateGuildDialog : public BaseDialog {
  public:
    TextField* input = nullptr;
    ButtonSymbol* createBtn = nullptr;
    Label* problemTxt = nullptr;  // why the last name did not work, until he writes another one

    void Inject(Container& scope) override;
    void OnStart() override;

    static constexpr auto Fields() {
        return FieldsOf<&CreateGuildDialog::input, &CreateGuildDialog::createBtn,
                        &CreateGuildDialog::problemTxt>(BaseDialog::Fields());
    }

  private:
    void OnNameChanged(const std::string& text);
    void OnCreateClicked(ButtonSymbol&);
    void OnAnswered(const std::string& problem);

    UserProfile* user_ = nullptr;
};

}  // namespace grindle
