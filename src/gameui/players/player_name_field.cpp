#include "gameui/players/player_name_field.h"

#include "engine/container/container.h"
#include "foundation/text/character_classes.h"
#include "meta/profile/user_profile.h"

namespace grindle {

void PlayerNameField::Inject(Container& scope) {
    scope.Get(user_);
}

void PlayerNameField::OnStart() {
    if (!input) input = Object().Get<TextField>();
    if (!input) return;
    input->SetText(user_->Profile.Name());
    input->changed.Add(Bind<&PlayerNameField::NameInputChanged>(this));
    input->edited.Add(Bind<&PlayerNameField::OnEdited>(this));
}

// The field is left alone meanwhile, or nobody could type the blank between two words.
void PlayerNameField::NameInputChanged(const std::string& text) {
    const std::string name(Trim(RemoveSymbols(text)));
    if (!name.empty()) user_->Profile.SetName(name);
}

void PlayerNameField::OnEdited(const std::string&) {
    input->SetText(user_->Profile.Name());
}

}  // namespace grindle
