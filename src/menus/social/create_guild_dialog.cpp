#include "menus/social/create_guild_dialog.h"

#include <utility>

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/ui/events/event_system.h"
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
    input->submitted.Add(Bind<&CreateGuildDialog::OnSubmitted>(this));
    input->cancelled.Add(Bind<&CreateGuildDialog::OnCancelled>(this));
    input->edited.Add(Bind<&CreateGuildDialog::OnEdited>(this));
    createBtn->Clicked.Add(Bind<&CreateGuildDialog::OnCreateClicked>(this));
    OnNameChanged(input->Text());
}

// There is nothing to do here but to write, so a player with a keyboard may begin at once. On a
// phone its keyboard would cover half of the screen before he has read what is asked.
void CreateGuildDialog::OnTransitionedIn() {
    if (!GetEngine().input.usesFingers) Write();
}

void CreateGuildDialog::Write() {
    auto* events = GetEngine().scenes.FindFirst<EventSystem>();
    if (events) events->Select(&input->Object());
}

void CreateGuildDialog::OnSubmitted(const std::string&) {
    writesOn_ = true;
    Create();
}

// Escape only ends the writing. A player who has written nothing wants to leave, and need not press
// it twice, as the writing has begun by itself.
void CreateGuildDialog::OnCancelled(const std::string& text) {
    if (text.empty()) CloseFromEscKey();
}

// Enter ends the writing, but a name that is too short or taken needs more of it.
void CreateGuildDialog::OnEdited(const std::string&) {
    if (std::exchange(writesOn_, false) && !IsClosed()) Write();
}

void CreateGuildDialog::OnNameChanged(const std::string& text) {
    const std::string name = RemoveSymbols(text);
    if (name != text) return input->SetText(name);  // setting the text leads here again
    problemTxt->SetText("");
    createBtn->SetInteractivity(IsLongEnough(NameIn(name)) ? Interactivities::Enabled
                                                           : Interactivities::Disabled);
}

void CreateGuildDialog::Create() {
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
