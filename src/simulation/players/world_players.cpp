#include "simulation/players/world_players.h"

#include <algorithm>
#include <iterator>

#include "foundation/utils/lists.h"
#include "simulation/core/world.h"
#include "simulation/core/world_random.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_position.h"
#include "simulation/entities/world_entities.h"
#include "simulation/level/level_rules.h"
#include "simulation/players/world_player.h"

namespace grindle {
namespace {

// The last player that matches counts: a number or an account that came back is the newer one.
template <class Matches>
WorldPlayer* FindLast(const WorldPlayers::Players& players, Matches matches) {
    const auto found = std::find_if(players.rbegin(), players.rend(),
                                    [&](const WorldPlayer* player) { return matches(*player); });
    return found == players.rend() ? nullptr : *found;
}
WorldPlayer* FindByUid(const WorldPlayers::Players& players, int uid) {
    return FindLast(players, [&](const WorldPlayer& player) { return player.Uid() == uid; });
}
WorldPlayer* FindByVarnel(const WorldPlayers::Players& players, const std::string& varnel) {
    if (varnel.empty()) return nullptr;
    return FindLast(players, [&](const WorldPlayer& player) { return player.Varnel() == varnel; });
}

}  // namespace

WorldPlayers::WorldPlayers() = default;
WorldPlayers::~WorldPlayers() = default;

void WorldPlayers::SetParent(GameWorld& world) {
    AbstractWorldComponent::SetParent(world);
    npcs_.resize(static_cast<size_t>(std::max(3, world.Rules->NumberOfTeams() + 1)));
    world.Ended.Add(Bind<&WorldPlayers::OnWorldEnded>(this));
}

void WorldPlayers::OnWorldEnded() {
    for (WorldPlayer* player : active_) player->StatsTracker.EndRound(player->Team);
}

WorldPlayer& WorldPlayers::Make(Box<WorldPlayerTO> playerTO, int uid) const {
    all_.push_back(std::make_unique<WorldPlayer>(*World, std::move(playerTO), uid));
    return *all_.back();
}

// --- Who is who

WorldPlayer* WorldPlayers::FindActive(int uid) const {
    return uid == 0 ? &Neutral() : FindByUid(active_, uid);
}

WorldPlayer* WorldPlayers::FindActiveOrLeft(int uid) const {
    WorldPlayer* active = FindActive(uid);
    return active ? active : FindByUid(left_, uid);
}

WorldPlayer* WorldPlayers::FindActiveOrLeftByVarnel(const std::string& varnel) const {
    WorldPlayer* active = FindByVarnel(active_, varnel);
    return active ? active : FindByVarnel(left_, varnel);
}

WorldPlayers::Players WorldPlayers::EachTeamMember(int team) const {
    Players members;
    for (WorldPlayer* player : active_) {
        if (player->Team == team) members.push_back(player);
    }
    return members;
}

WorldPlayer* WorldPlayers::GetNpcPlayerForTeam(int team) const {
    if (team < 0 || team >= static_cast<int>(npcs_.size())) return nullptr;
    WorldPlayer*& npc = npcs_[static_cast<size_t>(team)];
    if (!npc) {
        WorldPlayerTO playerTO;
        playerTO.name = playerTO.varnel = "-*NPC-" + std::to_string(team) + "*-";
        npc = &Make(std::move(playerTO), -team);
        npc->Team = team;
    }
    return npc;
}

Entity* WorldPlayers::UserEntity() const {
    return user_ ? user_->GetEntity() : nullptr;
}
int WorldPlayers::UserTeam() const {
    return user_ ? user_->Team : 0;
}
int WorldPlayers::UserOrSpectateTeam() const {
    return UserTeam() == 0 ? 1 : UserTeam();
}

void WorldPlayers::SetUserNumber(int number) {
    if (std::exchange(userNumber_, number) != number) FindUser();
}

bool WorldPlayers::IsUserIn() const {
    return user_ && (userNumber_ == 0 || user_->Uid() == userNumber_);
}

WorldPlayer* WorldPlayers::FindFirstByVarnel(const std::string& varnel) const {
    const auto found = std::ranges::find_if(
        all_, [&](const auto& player) { return !varnel.empty() && player->Varnel() == varnel; });
    return found == all_.end() ? nullptr : found->get();
}

// The user sees himself in whoever has brought his account first, until his number has a player.
void WorldPlayers::FindUser() {
    WorldPlayer* user = userNumber_ > 0 ? FindActiveOrLeft(userNumber_) : nullptr;
    // The user's number may be one of somebody who has left, given out anew by the relay.
    const std::string& account = Setup->UserVarnel;
    const bool isKnown = user && !account.empty() && !user->Varnel().empty();
    if (isKnown && user->Varnel() != account) user = nullptr;
    if (!user && !user_) user = FindFirstByVarnel(Setup->UserVarnel);
    if (!user || user == user_) return;
    const int before = UserTeam();
    user_ = user;
    if (UserTeam() != before) UserTeamChanged.Dispatch(UserTeam(), before);
}

// --- Teams

void WorldPlayers::TrySetTeam(WorldPlayer& player, int team) {
    if (team == player.Team) return;
    const int chosen = team != 0 && GetTeamOverrideHandle ? GetTeamOverrideHandle(player) : 0;
    if (chosen == 0 && team < 0) team = PickATeamToJoin(player);
    const int places =
        chosen == 0 ? World->Rules->PlayersPerTeam() : World->Rules->MaxNumberOfPlayers();
    Players people;  // who have those places
    std::ranges::copy_if(active_, std::back_inserter(people), [&](const WorldPlayer* other) {
        return other != &player && !other->IsFillerAi &&
               (chosen == 0 ? other->Team == team : other->Team > 0);
    });
    if (team != 0 && static_cast<int>(people.size()) >= places) {
        const auto away = std::ranges::min_element(people, {}, [this](const WorldPlayer* other) {
            return KeepsPlace(*other) ? FixedNumber::MaxValue : *other->AwaySince;
        });
        if (KeepsPlace(**away)) {
            if (&player == user_) UserTeamJoinFailed.Dispatch();
            return;
        }
        Leave(**away);  // but may come back where there is room
    }
    player.OnPlayerInput();
    ForceSetTeam(player, chosen == 0 ? team : chosen);
}

void WorldPlayers::ForceSetTeam(WorldPlayer& player, int team) {
    if (team == player.Team) return;
    Log(player, player.Uid() < 0 ? " (AI" : "(", player.Uid(), ") joined team ", team);
    const int before = std::exchange(player.Team, team);
    for (const Ref<Entity>& entity : World->Entities->Entities()) {
        if (&entity->Owner == &player) entity->Positioning->OnTeamChanged();
    }
    TeamChanged.Dispatch(player);
    if (&player == user_) UserTeamChanged.Dispatch(team, before);
}

// A player who is away does not keep his place for ever.
bool WorldPlayers::KeepsPlace(const WorldPlayer& player) const {
    constexpr FixedNumber kKept = FixedNumber::FromInt(20);
    if (player.IsFillerAi) return false;
    return !player.AwaySince ||
           (!player.HasGivenUpPlace && World->Time() - *player.AwaySince < kKept);
}

int WorldPlayers::PickATeamToJoin(const WorldPlayer& player) const {
    const int teams = World->Rules->NumberOfTeams();
    List<int> counts(static_cast<size_t>(teams) + 1);
    const auto counted = [&](const WorldPlayer* other) {
        return other->Team >= 1 && other->Team <= teams;
    };
    for (const WorldPlayer* other : active_) {
        if (counted(other) && KeepsPlace(*other)) ++counts[static_cast<size_t>(other->Team)];
    }
    // Members of a guild play together, as long as there is room.
    for (const WorldPlayer* other : active_) {
        if (!player.GuildId().empty() && other->GuildId() == player.GuildId() && counted(other) &&
            counts[static_cast<size_t>(other->Team)] < World->Rules->PlayersPerTeam()) {
            return other->Team;
        }
    }
    if (teams == 2 && counts[1] == counts[2]) return World->Random->NextIndex(teams) + 1;
    return static_cast<int>(std::min_element(counts.begin() + 1, counts.end()) - counts.begin());
}

}  // namespace grindle
