#pragma once

#include <optional>

#include "engine/ui/controls/text_field.h"

namespace grindle {

class UserProfile;

// Where the player writes his name. What is left of it without symbols is his name at once; the
// field shows it when he has finished.
class PlayerNameField : public Component {
  public:
    TextField* input = nullptr;  // by default the one on its object

    void Inject(Container& scope) override;
    void OnStart() override;

    static constexpr auto Fields() { return FieldsOf<&PlayerNameField::input>(); }

  private:
    void NameInputChanged(const std::string& text);
    void OnEdited(const std::string&);

    UserProfile* user_ = nullptr;
    std::optional<std::string> nameBefore_;  // while it is edited
};

}  // namespace grindle
