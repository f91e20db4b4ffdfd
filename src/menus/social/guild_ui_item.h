#pragma once

#include "engine/ui/graphics/label.h"
#include "social/guilds/guild.h"
#include "uikit/controls/button_symbol.h"

namespace grindle {

// A guild by its name and size, with a way in.
class GuildUiItem : public Component {
  public:
    Label* nameTxt = nullptr;
    Label* countTxt = nullptr;
    ButtonSymbol* joinButton = nullptr;
    SceneObject* askedHolder = nullptr;  // while the guild has not answered yet
    SceneObject* fullHolder = nullptr;   // says why nobody can join

    Signal<GuildUiItem&> JoinClicked;

    // The guild; none for an item that only shows one.
    const GuildPtr& Guild() const { return guild_; }
    void Populate(GuildPtr guild, bool hasAsked = false);

    void OnStart() override;

    static constexpr auto Fields() {
        return FieldsOf<&GuildUiItem::nameTxt, &GuildUiItem::countTxt, &GuildUiItem::joinButton,
                        &GuildUiItem::askedHolder, &GuildUiItem::fullHolder>();
    }

  private:
    void OnJoinClicked(ButtonSymbol&) { JoinClicked.Dispatch(*this); }

    GuildPtr guild_;
};

}  // namespace grindle
