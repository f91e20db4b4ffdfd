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
    // Enter never takes back what was written, also while the name is too short.
    ButtonSymbol* ButtonForEnter() const override { return createBtn; }

    static constexpr auto Fields() {
        return FieldsOf<&CreateGuildDialog::input, &CreateGuildDialog::createBtn,
                        &CreateGuildDialog::problemTxt>(BaseDialog::Fields());
    }

  protected:
    void OnTransitionedIn() override;

  private:
    void OnNameChanged(const std::string& text);
    void OnSubmitted(const std::string&);
    void OnCancelled(const std::string& text);
    void OnEdited(const std::string&);
    void Write();
    void OnCreateClicked(ButtonSymbol&) { Create(); }
    void Create();
    void OnAnswered(const std::string& problem);

    UserProfile* user_ = nullptr;
    bool writesOn_ = false;
};

}  // namespace grindle
