#pragma once

#include <set>

#include "foundation/routines/tasklets.h"
#include "foundation/signals/connection.h"
#include "meta/profile/player_component.h"
#include "social/guilds/guild.h"

namespace grindle {

class DeviceSettings;
class GameAllianceService;
class MetaUi;

// The guild that the player is in, as the services say: every login brings it anew.
class PlayerGuild : public AbstractPlayerTOComponent<&PlayerProfileTO::guild> {
  public:
    Signal<Guild*> GuildChanged;  // null when he has left

    bool FeatureEnabled() const;
    // Whether there is a service to ask. Developers see made-up guilds in offline mode.
    bool HasService() const;

    const std::string& GuildUid() const;  // empty without a guild
    Guild* Alliance() const { return guild_.get(); }
    const GuildPtr& AlliancePtr() const { return guild_; }
    const GuildMemberPtr& Membership() const { return membership_; }
    GuildMemberPtr FindMemberByVarnel(std::string_view varnel) const;

    // Founding, joining and leaving hide the screen until the service has answered, or for some
    // seconds: what it says later counts as well. One at a time. What went wrong is told to the
    // player; where there is a callback, it comes in any case.
    using Founded = std::function<void(const std::string& error)>;  // empty: he has a guild now
    void CreateGuild(const std::string& name, Founded answered);
    void JoinGuild(GuildPtr guild, std::function<void()> answered);
    void LeaveGuild();
    // Whether the player waits for an answer of that guild, as far as he has asked since the login.
    bool HasAsked(const Guild& guild) const { return asked_.contains(guild.Id()); }

    // Takes the guild that the login has told.
    void SetGuild(AllianceTO record);
    // Saves which guild it is. Returns whether it was another one when that was done last; saves
    // from before this was kept do not say.
    bool Remember();
    // Asks the service where the player is, when something speaks for another guild, or for none:
    // another device, somebody who may send him away, or only old news.
    void CheckMembership();
    // Tells the others that the player has another name or face.
    void TellNameAndFace();

    void Inject(Container& scope) override;
    void MatchStarted(const WorldSetupTO&, const MatchJoinInfoTO*) override { isInMatch_ = true; }

  private:
    void OnMenuOpens() { isInMatch_ = false; }
    GuildMemberPtr CreateMembership() const;
    void Enter(GuildPtr guild, GuildMemberPtr member);
    void Change(const GuildPtr& guild, const GuildMemberPtr& member);
    void Tell(const std::string& text);

    struct Wait;
    using WaitPtr = std::shared_ptr<Wait>;
    WaitPtr BeginWaiting();
    Routine EndCover(std::weak_ptr<Wait> wait);
    bool IsWaiting() const { return !wait_.expired(); }

    // The guild that the service has the player in now.
    struct Place;
    using PlacePtr = std::shared_ptr<Place>;
    using CommandPtr = std::shared_ptr<const Waitable>;
    CommandPtr AskForPlace(const PlacePtr& place) const;
    using Told = std::function<void(const std::string& error)>;
    void Move(CommandPtr command, PlacePtr place, Told told);
    Routine FollowService(CommandPtr command, PlacePtr place, WaitPtr wait, Told told);

    GameAllianceService* guildService_ = nullptr;
    MetaUi* ui_ = nullptr;
    ITaskletRunner* tasklets_ = nullptr;
    DeviceSettings* device_ = nullptr;
    GuildPtr guild_;
    GuildMemberPtr membership_;
    std::set<std::string> asked_;  // the ids of guilds
    Connection menus_;
    bool isInMatch_ = false;
    std::weak_ptr<Wait> wait_;
    TaskletPtr following_;
};

}  // namespace grindle
