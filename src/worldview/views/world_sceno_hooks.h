#pragma once

#include <memory>
#include <vector>

#include "engine/render/colour.h"
#include "foundation/math/fixed_number.h"
#include "foundation/signals/signal.h"

namespace grindle {

class Container;
class Entity;
class EntityView;
class RewardingGroup;
class GameWorld;
struct InstantReplaySettings;

// What views and the HUD ask all the time: who the user is, on which side, in which colour a team
// is seen, and when the next match may begin.
class WorldScenoHooks : public Live {
  public:
    static constexpr Colour DEFAULT_BLUE{0.1f, 0.6f, 1};
    static constexpr Colour DEFAULT_RED{1, 0.1f, 0.2f};

    void Inject(Container& scope);

    Entity* UserEntity() const;
    int UserTeam() const;            // 0 without a user
    int UserOrSpectateTeam() const;  // who only watches sees the match as team 1

    // The view of the user's hero; null until it has one, and when it is gone.
    EntityView* UserEntityView() const { return userEntityView_.Get(); }
    void SetUserEntityView(EntityView* view);
    Signal<EntityView*> UserEntityViewChanged;

    // The nearest team mate that can be hit, or null. Only while the user has a hero.
    Entity* FindClosestFriendlyHero() const;

    // Colours of teams as the user sees them: the own one is blue, whatever its number.
    Colour GetTeamColor(int team) const { return GetTeamColor(team, UserTeam()); }
    Colour GetTeamColor(int team, int myTeam) const;
    Colour GetFriendlyTeamColor() const { return GetTeamColor(1, 1); }
    Colour GetEnemyTeamColor() const { return GetTeamColor(2, 1); }
    bool IsFoe(int team) const { return team != 0 && team != UserOrSpectateTeam(); }

    // The last death of the user's hero; null until he has been beaten.
    std::shared_ptr<const InstantReplaySettings> LastDiedReplaySetting;
    // True where a replay is seen: it has happened before, and nobody announces it again.
    bool ShowsThePast = false;

    // What this match has brought to the user; null when it does not pay.
    std::shared_ptr<RewardingGroup> UserRewards;

    // How long the relay had been at the match when this device last asked for what it had missed.
    FixedNumber ServerStartTimeOffset;
    int WorldEndWaitTimeMsFromServerMs = -1;  // to the next match, as the relay says; -1: unknown
    FixedNumber GetSecondsToWaitTillNextRoundConsideringServerTime() const;

  private:
    GameWorld* world_ = nullptr;
    Weak<EntityView> userEntityView_;
    std::vector<Colour> teamColors_;  // neutral, the own team, the others
};

}  // namespace grindle
