#pragma once

#include "gameui/badges/rooster.h"

namespace grindle {

class ChatChannels;
class PlayerProfile;
class UserProfile;

// In the guild's chat. Who has never looked does not know that there is anything to see.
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

// The same, and one more as long as the guild's chat has something that the player has not seen.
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
