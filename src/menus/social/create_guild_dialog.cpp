#include "menus/social/create_guild_dialog.h"

#include "engine/container/container.h"
#include "foundation/text/character_classes.h"
#include "foundation/text/unicode.h"
#include "meta/guild/player_guild.h"
#include "meta/profile/user_profile.h"

namespace grindle {
namespace {

constexpr size_t kShortestName = 4;

std::string NameIn(const std::string& text) {
    return std::string(Trim(text));
}
bool IsLongEnough(const std::string& name) {
    return ToUtf16(name).size() >= kShortestName;
}

}  // namespace

void CreateGuildDialog::Inject(Container& scope) {
    BaseDialog::Inject(scope);
    scope.Get(user_);
}

void CreateGuildDialog::OnStart() {
    BaseDialog::OnStart();
    input->changed.Add(Bind<&CreateGuildDialog::OnNameChanged>(this));
    createBtn->Clicked.Add(Bind<&CreateGuildDialog::OnCreateClicked>(this));
    OnNameChanged(input->Text());
}

void CreateGuildDialog::OnNameChanged(const std::string& text) {
    const std::string name = RemoveSymbols(text);
    if (name != text) return input->SetText(name);  // setting the text leads here again
    problemTxt->SetText("");
    createBtn->SetInteractivity(IsLongEnough(NameIn(name)) ? Interactivities::Enabled
                                                           : Interactivities::Disabled);
}

void CreateGuildDialog::OnCreateClicked(ButtonSymbol&) {
    PlayerGuild& guild = user_->Profile.Guild;
    if (guild.Alliance()) return Close();
    const std::string name = NameIn(input->Text());
    if (!IsLongEnough(name)) return;
    problemTxt->SetText("");
    guild.CreateGuild(name, [self = Weak<CreateGuildDialog>(this)](const std::string& problem) {
        if (self) self->OnAnswered(problem);
    });
}

void CreateGuildDialog::OnAnswered(const std::string& problem) {
    user_->MarkDirty();
    if (user_->Profile.Guild.Alliance()) return Close();
    problemTxt->SetText(problem);
}

}  // namespace grindle
