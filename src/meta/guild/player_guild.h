#pragma once

#include "foundation/routines/routine.h"
#include "foundation/signals/signal.h"
#include "meta/profile/player_component.h"
#include "social/guilds/guild.h"

namespace grindle {

class DeviceSettings;
class GameAllianceService;
class ITaskletRunner;
class MetaUi;

// The guild that the player is in. It is not saved: every login brings it anew.
class PlayerGuild : public IPlayerComponent {
  public:
    Signal<Guild*> GuildChanged;  // null when he has left

    bool FeatureEnabled() const;
    // Whether there is somebody to ask. Developers see made-up guilds in offline mode.
    bool HasService() const;

    const std::string& GuildUid() const;  // empty without a guild
    Guild* Alliance() const { return guild_.get(); }
    const GuildPtr& AlliancePtr() const { return guild_; }
    const GuildMemberPtr& Membership() const { return membership_; }
    GuildMemberPtr FindMemberByVarnel(std::string_view varnel) const;

    // These three hide the screen until the service has answered, or for some seconds: what it says
    // later counts as well. One at a time. What went wrong is told to the player; where there is a
    // callback, it comes in any case.
    using Founded = std::function<void(const std::string& error)>;  // empty: he has a guild now
    void CreateGuild(const std::string& name, Founded answered);
    void JoinGuild(GuildPtr guild, std::function<void()> answered);
    void LeaveGuild();

    // The guild that the login has told.
    void SetGuild(AllianceTO record);
    // He is said to have left it, by another device or by somebody who may send him away. Old news
    // is told as well, so the service decides.
    void CheckMembership();
    // The player has another name or face: lets the others know.
    void TellNameAndFace();

    void Inject(Container& scope) override;

  private:
    GuildMemberPtr CreateMembership() const;
    void Enter(GuildPtr guild, GuildMemberPtr member);
    void Change(GuildPtr guild, GuildMemberPtr member);
    void Tell(const std::string& text) const;

    struct Wait;
    using WaitPtr = std::shared_ptr<Wait>;
    WaitPtr BeginWaiting();
    Routine EndCover(std::weak_ptr<Wait> wait) const;
    bool IsWaiting() const { return !wait_.expired(); }

    Routine AskForGuild();
    Routine Found(std::string name, Founded answered);
    Routine Join(GuildPtr guild, std::function<void()> answered);
    Routine Leave();

    GameAllianceService* guildService_ = nullptr;
    MetaUi* ui_ = nullptr;
    ITaskletRunner* tasklets_ = nullptr;
    DeviceSettings* device_ = nullptr;
    GuildPtr guild_;
    GuildMemberPtr membership_;
    std::weak_ptr<Wait> wait_;
};

}  // namespace grindle
