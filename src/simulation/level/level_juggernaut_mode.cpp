/*
 * Hero removals drive a small state machine here: a removal either crowns the killer, ends the
 * current reign or changes nothing, and player teams follow from the state. Tick turns the time a
 * juggernaut is alive into team score, and evens the result out when a free-for-all reaches the
 * end of the level. GetTeamFor reads state_ and juggernaut_, so both must be set before teams are
 * forced.
 */
#include "simulation/level/level_juggernaut_mode.h"

#include <algorithm>

#include "config/gameplay/level_rules.h"
#include "simulation/bots/level_ai_manager.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/world_entities.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/level_scores.h"
#include "simulation/level/world_layout.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {
namespace {

constexpr int kOtherTeam = 2;

// The cast is unchecked, so the ruleset must be a LevelRuleJuggernaut. A null effect leaves the
// mode switched off.
const EffectTemplate* EffectOf(const WorldSetup& setup) {
    return static_cast<const LevelRuleJuggernaut&>(setup.Ruleset).juggernautEffect();
}

}  // namespace

void LevelJuggernautMode::SetParent(GameWorld& world) {
    AbstractWorldComponent::SetParent(world);
    // Without an effect nothing is subscribed, so state_ stays NoneYet and Tick does nothing.
    if (!EffectOf(*Setup)) return;
    bots_ = world.FindComponent<LevelAiManager>();
    world.Entities->Removed.Add(Bind<&LevelJuggernautMode::OnEntityRemoved>(this));
    world.Players->GetTeamOverrideHandle = [this](const WorldPlayer& player) {
        return GetTeamFor(player);
    };
}

// A juggernaut who took another hero is gone like one who fell: his new hero is no juggernaut.
void LevelJuggernautMode::OnEntityRemoved(Entity& hero) {
    // During a reign just the juggernaut's own removal matters; otherwise the removal of any
    // player's main hero can start one.
    const bool counts =
        state_ == State::OneLives ? juggernaut_ == &hero : hero.IsOwnersMainEntity();
    if (!counts) return;
    Entity* attacker = hero.Abilities->TryGetRecentAttacker(FixedNumber::One);
    // The root parent gets the credit, because the next juggernaut has to be a player's main hero
    // and not something that belongs to him.
    Entity* killer = attacker ? &attacker->GetRootParent() : nullptr;
    if (killer && killer->IsAlive() && killer->IsOwnersMainEntity()) {
        SetToJuggernaut(*killer);
    } else if (state_ == State::OneLives) {
        SetToFFa();
    }
}

// Once there is a juggernaut, the teams say who he is, not who is missing, so no bots come or go
// but to make room for people.
void LevelJuggernautMode::SetToJuggernaut(Entity& hero) {
    if (fillLock_.IsReleased()) fillLock_ = bots_->AddOrRemoveFillerAisLock.Lock();
    // When one juggernaut follows another this is already listed, and a second push would list it
    // twice.
    if (state_ != State::OneLives) World->Layout->ObjectiveInterests.push_back(this);
    state_ = State::OneLives;
    juggernaut_ = hero;
    hero.Effects->Add(*EffectOf(*Setup), &hero, hero.Modifiers.Get(), nullptr);
    for (WorldPlayer* player : World->Players->ActivePlayers()) {
        if (player->Team > 0) World->Players->ForceSetTeam(*player, GetTeamFor(*player));
    }
}

void LevelJuggernautMode::SetToFFa() {
    state_ = State::FreeForAll;
    std::erase(World->Layout->ObjectiveInterests, this);
    int team = 0;
    for (WorldPlayer* player : World->Players->ActivePlayers()) {
        // Players without a team use up a number too: for teams 2, 0 and 1 the outcome is 1, 0 and
        // 3.
        ++team;
        if (player->Team > 0) World->Players->ForceSetTeam(*player, team);
    }
}

FVector LevelJuggernautMode::Position() const {
    return juggernaut_->Position();
}

bool LevelJuggernautMode::IsHighPriorityFor(const Entity& entity) const {
    // Enabled() comes first, since juggernaut_ is empty until the first reign.
    return Enabled() && entity.Team() != juggernaut_->Team();
}

int LevelJuggernautMode::GetTeamFor(const WorldPlayer& player) const {
    if (state_ == State::NoneYet) return 0;
    if (state_ == State::OneLives) {
        return &player == &juggernaut_->Owner ? kJuggernautTeam : kOtherTeam;
    }
    // In a free-for-all a player keeps his number, and a newcomer gets the lowest free one: with 1
    // and 3 taken, he gets 2.
    if (player.Team > 0) return player.Team;
    int team = 1;  // the first that nobody has
    while (!World->Players->EachTeamMember(team).empty()) ++team;
    return team;
}

void LevelJuggernautMode::Tick() {
    if (state_ != State::NoneYet) KeepRoomForPeople();
    if (state_ == State::FreeForAll && IsLastFrame()) return EndEven();
    // The state stays OneLives until the dead hero is removed, so his life is checked as well, or
    // he would score in between.
    if (state_ != State::OneLives || !juggernaut_->IsAlive()) return;
    accumulatedScore_ += World->TickDeltaTime();
    const int whole = accumulatedScore_.IntValue();
    if (whole < 1) return;
    // The fraction is carried over: 0.75 plus 0.5 seconds gives one point and leaves 0.25.
    accumulatedScore_ -= whole;
    World->Scores->AddTeamScore(juggernaut_->Team(), whole);
}

bool LevelJuggernautMode::IsLastFrame() const {
    const FixedNumber endTime = World->Rules->EndTime();
    // True as soon as the next step would reach the end: at 59.75 with a step of 0.5 and an end of
    // 60. An end time of 0 or less means there is none.
    return endTime > 0 && World->Time() + World->TickDeltaTime() >= endTime;
}

// The score belongs to the juggernaut: without one nobody has won, and nobody has lost.
void LevelJuggernautMode::EndEven() {
    for (WorldPlayer* player : World->Players->ActivePlayers()) {
        if (player->Team > 0) World->Players->ForceSetTeam(*player, kOtherTeam);
    }
    for (int team : {kJuggernautTeam, kOtherTeam}) World->Scores->SetTeamScore(team, 0);
}

void LevelJuggernautMode::KeepRoomForPeople() {
    const auto& players = World->Players->ActivePlayers();
    const auto playing = std::count_if(players.begin(), players.end(),
                                       [](const WorldPlayer* player) { return player->Team > 0; });
    // At most one call is made in a tick, so a larger surplus takes several. In a free-for-all,
    // juggernaut_ is still the last one.
    if (playing > World->Rules->MaxNumberOfPlayers()) bots_->RemoveAi(&juggernaut_->Owner);
}

}  // namespace grindle
