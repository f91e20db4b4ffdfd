/*
 * Shows a guild's name and size, with a join button, a note that it is full or a note that the
 * player has asked, and skips widgets that are not set.
 */
#include "menus/social/guild_ui_item.h"

#include "config/rules/text_limits.h"
#include "foundation/text/character_classes.h"
#include "foundation/text/number_text.h"
#include "foundation/text/qz_lang.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void GuildUiItem::OnStart() {
    if (joinButton) joinButton->Clicked.Add(Bind<&GuildUiItem::OnJoinClicked>(this));
}

void GuildUiItem::Populate(GuildPtr guild, bool hasAsked) {
    guild_ = std::move(guild);
    // The three conditions exclude each other, and having asked wins: a guild that fills up
    // meanwhile still shows askedHolder.
    SetActiveIfExists(joinButton, !hasAsked && !guild_->IsFull());
    SetActiveIfExists(fullHolder, !hasAsked && guild_->IsFull());
    SetActiveIfExists(askedHolder, hasAsked);
    if (nameTxt) nameTxt->SetText(OneLine(guild_->Data().name, TextLimits::GuildName));
    if (!countTxt) return;
    const int count = guild_->MemberCount();
    // Just a count of 1 takes the singular key, so 0 takes the plural.
    countTxt->SetText(QZLang::Tran(count == 1 ? "guild-member" : "guild-members",
                                   {{"count", AddCommasToInt(count)}}, "[count] members"));
}

}  // namespace grindle
