#include "menus/social/guild_ui_item.h"

#include "config/rules/text_limits.h"
#include "foundation/text/character_classes.h"
#include "foundation/text/number_text.h"
#include "foundation/text/qz_lang.h"

namespace grindle {

void GuildUiItem::OnStart() {
    if (joinButton) joinButton->Clicked.Add(Bind<&GuildUiItem::OnJoinClicked>(this));
}

void GuildUiItem::Populate(GuildPtr guild) {
    guild_ = std::move(guild);
    if (joinButton) joinButton->Object().SetActive(!guild_->IsFull());
    if (nameTxt) nameTxt->SetText(OneLine(guild_->Data().name, TextLimits::GuildName));
    if (!countTxt) return;
    const int count = guild_->MemberCount();
    countTxt->SetText(QZLang::Tran(count == 1 ? "guild-member" : "guild-members",
                                   {{"count", AddCommasToInt(count)}}, "[count] members"));
}

}  // namespace grindle
