#pragma once

#include "gameui/badges/rooster.h"

namespace grindle {

class ChatChannels;
class PlayerProfile;
class UserProfile;

// Whether the guild's chat has news. Who has never looked does not know that there are any.
bool HasUnreadChat(const PlayerProfile& profile, ChatChannels& channels);

// Counts the stages of the guild's season that wait to be claimed.
class GuildSeasonRooster : public Component {
  public:
    Rooster* rooster = nullptr;

    void Inject(Container& scope) override;
    void OnStart() override;

    static constexpr auto Fields() { return FieldsOf<&GuildSeasonRooster::rooster>(); }

  private:
    UserProfile* user_ = nullptr;
};

// Counts these, and one more as long as the guild's chat has something new for the player.
class GuildActivityRooster : public Component {
  public:
    Rooster* rooster = nullptr;

    void Inject(Container& scope) override;
    void OnStart() override;

    static constexpr auto Fields() { return FieldsOf<&GuildActivityRooster::rooster>(); }

  private:
    UserProfile* user_ = nullptr;
    ChatChannels* chatChannels_ = nullptr;
};

}  // namespace grindle
