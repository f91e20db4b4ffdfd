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

// The field is left alone while the player writes, or he could not type the blank between two
// words. While it is empty the old name counts.
void PlayerNameField::NameInputChanged(const std::string& text) {
    if (!nameBefore_) nameBefore_ = user_->Profile.Name();
    const std::string name(Trim(RemoveSymbols(text)));
    user_->Profile.SetName(name.empty() ? *nameBefore_ : name);
}

void PlayerNameField::OnEdited(const std::string&) {
    nameBefore_ = std::nullopt;
    input->SetText(user_->Profile.Name());
}

}  // namespace grindle
