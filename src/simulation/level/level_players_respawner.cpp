/*
 * Gives players their heroes at the start, after a death, on a change of hero and on a revival,
 * all through SpawnPlayerEntity. Tick handles each player with a team by his situation: a hero in
 * play, a hero just lost, or waiting for one. What he waits for is kept on the WorldPlayer, as a
 * chosen hero and a countdown, so a spawn that fails is simply tried again. Heroes that come
 * before the active time are held by shared locks, which Tick releases together.
 */
#include "simulation/level/level_players_respawner.h"

#include <algorithm>

#include "config/gameplay/entities.h"
#include "config/gameplay/levels.h"
#include "config/meta/cards.h"
#include "config/meta/gear_levels.h"
#include "config/rules/cards.h"
#include "foundation/utils/lists.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/entity_ultimate_charge.h"
#include "simulation/core/world.h"
#include "simulation/core/world_errors.h"
#include "simulation/core/world_setup.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/entity_gear_outfit.h"
#include "simulation/entities/entity_position.h"
#include "simulation/entities/world_entities.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/level_scores.h"
#include "simulation/level/world_layout.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {

void LevelPlayersRespawner::SetParent(GameWorld& world) {
    AbstractWorldComponent::SetParent(world);
    if (world.Layout->TeamSpawnPoints().All().empty()) return Error("No spawn points");
    for (int team = 1; team <= world.Rules->NumberOfTeams(); ++team) {
        if (world.Layout->GetTeamSpawnPoint(team, false)) continue;
        Logger::Error(WorldErrorCodes::LevelRules,
                      "There aren't any spawn points for team id:", team);
    }
}

void LevelPlayersRespawner::Tick() {
    // Runs before the spawns below, so heroes who come in this tick aren't held. Clearing the list
    // keeps PreStartUnlocked from being sent again in the next tick.
    if (!preStartLocks_.empty() && World->Rules->WithinActiveTime()) {
        for (LockToken& token : preStartLocks_) token.Release();
        preStartLocks_.clear();
        PreStartUnlocked.TryDispatch();
    }
    const auto& active = World->Players->ActivePlayers();
    // The loop walks a copy, so it stays valid even if the active list changes while heroes are
    // spawned.
    const List<WorldPlayer*> players(active.begin(), active.end());
    for (WorldPlayer* player : players) {
        if (player->Team <= 0) continue;
        if (player->HasActiveEntity()) {
            NoticeLeaving(*player);
            if (MayChangeHero(*player)) SpawnPlayerEntity(*player, {});
        } else if (player->GetEntity() && !player->HasLostHero) {
            OnHeroLost(*player);
        } else {
            TickWaiting(*player);
        }
    }
}

// A hero can be changed only now and then, because a new one is healthy and ready to fire. Who has
// just come back may: he often chooses while the old hero comes.
bool LevelPlayersRespawner::MayChangeHero(const WorldPlayer& player) const {
    constexpr FixedNumber kBetweenChanges = FixedNumber::FromInt(5);
    // Before the active time, and for the first change, there is no pause. After a change at 100
    // the next is possible from 105.
    return player.HeroWaitingToSpawn && player.CanChangeClassNow() &&
           (!World->Rules->WithinActiveTime() || !player.HeroChangeTime ||
            World->Time() >= *player.HeroChangeTime + kBetweenChanges);
}

void LevelPlayersRespawner::NoticeLeaving(WorldPlayer& player) {
    const FVector here = player.GetEntity()->Position();
    if (player.CameBackIn && !player.CameBackIn->TestCircle(here, FixedNumber::Zero)) {
        // From now on a change of hero takes a spawn point from the layout instead of this circle.
        player.CameBackIn = nullptr;
    }
}

// A player who lost his hero waits the same time for whatever hero he has chosen next.
void LevelPlayersRespawner::OnHeroLost(WorldPlayer& player) const {
    player.HasLostHero = true;
    player.HeroWaitingToChoose = !player.HeroWaitingToSpawn;
    // Kept as the hero he gets when he chooses nothing, and as the one ReviveDiedPlayer brings
    // back.
    player.DiedHeroTO = player.SpawnedHeroTO;
    // Fixed at the moment of the loss, so later changes of the score don't alter the wait.
    player.HeroSecondsToRespawn = CalculateRespawnTime(player);
}

void LevelPlayersRespawner::TickWaiting(WorldPlayer& player) {
    if (!player.HeroWaitingToChoose && !player.HeroWaitingToSpawn) {  // he is new
        player.HeroWaitingToChoose = true;
        player.HeroSecondsToRespawn = FixedNumber::Zero;
    } else if (player.HeroSecondsToRespawn > 0) {
        player.HeroSecondsToRespawn -= World->TickDeltaTime();
    } else if (player.HeroWaitingToSpawn) {
        // Reached only when the countdown is over, however early he chose.
        SpawnPlayerEntity(player, {});
    } else if (player.DiedHeroTO) {  // who chooses nothing gets the same hero again
        player.HeroWaitingToChoose = false;
        // The spawn itself follows in the next tick. A new player has no DiedHeroTO, so he waits
        // here until he chooses.
        player.HeroWaitingToSpawn = player.DiedHeroTO;
    }
}

FixedNumber LevelPlayersRespawner::CalculateRespawnTime(const WorldPlayer& player) const {
    const LevelRuleStepTemplate& step = World->Rules->CurrentStep();
    FixedNumber seconds = FixedNumber::FromTwoDecimal(step.respawnSeconds2dp);
    // Negative when the player's team is behind, so a bonus can apply to either side.
    const int lead = World->Scores->GetTeamScore(player.Team) -
                     World->Scores->GetTeamScore(WorldPlayers::GetInvertedTeam(player.Team));
    // The first bonus that applies wins, so their order matters. With 500 as the basic setting, a
    // lead of 3 and a first bonus for 2 that changes 150, the wait is 5 + 1.5 = 6.5 seconds,
    // unless the rule asks for an equal lead.
    for (const auto& bonus : step.respawnBonuses) {
        const bool applies = step.respawnBonusMustEqual ? lead == bonus->scoreDifference
                                                        : lead >= bonus->scoreDifference;
        if (applies) return seconds + FixedNumber::FromTwoDecimal(bonus->changeRespawnSeconds2dp);
    }
    return seconds;
}

void LevelPlayersRespawner::SpawnPlayerEntity(WorldPlayer& player,
                                              std::optional<FVector> position) {
    const CharacterTO* character = player.HeroWaitingToSpawn;
    const EntityTemplate* heroTemplate = grindle::GetEntity(character);
    // Leaves before anything on the player has changed, so his choice remains.
    if (!As<CharacterEntityTemplate>(heroTemplate)) return;
    // Who changes hero inside the circle he came back in stays in that circle.
    const CircleShape* point = player.HasActiveEntity() ? player.CameBackIn : nullptr;
    if (!point) point = World->Layout->GetTeamSpawnPoint(player.Team, true);
    if (position) {
        point = nullptr;
    } else if (point) {
        position = point->Position + GetSpawnPositionOffset(player, *point);
    }
    if (!position) return;  // the arena has no place for this team
    // A position given from outside clears point, so a hero revived in the field has no circle to
    // come back in.
    player.CameBackIn = World->Layout->TeamAreas.empty() ? point : nullptr;
    player.HeroWaitingToSpawn = nullptr;
    player.HeroSecondsToRespawn = FixedNumber::Zero;
    player.HeroWaitingToChoose = false;
    player.SpawnedHeroTO = character;
    // Must happen before SetEntity below, while GetEntity still gives the old hero.
    if (player.HasActiveEntity()) {
        player.HeroChangeTime = World->Time();
        player.GetEntity()->MarkForRemoval();
    }

    Entity& hero = World->entityFactory->Create(heroTemplate, player);
    hero.Modifiers->Add(player.PlayerTO().modifiers);
    AddCardModifiers(*hero.Modifiers, *character->card->template_(), character->card->level);
    hero.SetPosition(*position);
    hero.SetTargetPosition(*position);
    hero.Gear->Set(character);
    player.SetEntity(&hero);
    World->Entities->Add(hero);
    // Needs SpawnedHeroTO, which is set above, to find the card's effects and perks.
    AddEffects(hero, player);
    // Comes after modifiers and effects, so that health is filled up to what they allow. An effect
    // may also have killed the hero, who then stays dead.
    if (hero.IsAlive()) hero.FillHealth();
    if (!World->Rules->WithinActiveTime()) Hold(hero, preStartLocks_);
}

void LevelPlayersRespawner::AddEffects(Entity& hero, const WorldPlayer& player) {
    const auto add = [&](const EntityEffects::Templates& effects) {
        hero.Effects->AddSelf(effects, hero.Modifiers);
    };
    const CharacterCardTemplate& card = *player.SpawnedHeroTO->card->template_();
    add(card.passiveEffects());
    for (const CharacterPerk* perk : card.perks()) {
        if (!perk) continue;
        const auto& levels = perk->levelRestrictions();
        // No listed level means the perk works everywhere. Levels are compared by address.
        if (levels.empty() || Contains(levels, &Setup->Level)) {
            add(perk->effects());
        }
    }
    for (const BoosterTemplate* booster : player.PlayerTO().boosters()) {
        if (booster) add(booster->passiveEffects());
    }
    if (hero.Team() == 1) add(Setup->Level.team1Effects());
    if (hero.Team() == 2) add(Setup->Level.team2Effects());
}

void LevelPlayersRespawner::Hold(Entity& hero, List<LockToken>& tokens) {
    // A factor of zero instead of a new base value lets the release of the token bring the old
    // speed back.
    tokens.push_back(hero.Positioning->SpeedModifiers.Multiply(FixedNumber::Zero));
    tokens.push_back(hero.Abilities->UseLock.Lock());
    if (hero.UltimateCharge) {
        tokens.push_back(hero.UltimateCharge->ChargeSpeedMultiplier.Multiply(FixedNumber::Zero));
    }
}

// The team stands in a circle around the spawn point, turned by half for the other team as arenas
// are, or one of the two would start nearer to the middle. Where somebody stands already, whoever
// comes takes the next place that is free.
FVector LevelPlayersRespawner::GetSpawnPositionOffset(const WorldPlayer& player,
                                                      const CircleShape& point) const {
    // Counts the team mates listed before this player, so those who spawn together start from
    // different places.
    int slot = 0;
    for (const WorldPlayer* other : World->Players->ActivePlayers()) {
        if (other == &player) break;
        slot += other->Team == player.Team;
    }
    const int slots = World->Rules->PlayersPerTeam();
    const auto offset = [&](int index) {
        // With four places, index 1 is a quarter turn, half the radius away from the centre; for
        // an even team the same index lies exactly opposite.
        const FixedNumber angle = FixedNumber::FromInt(index) * (FixedMath::PI * 2 / slots);
        const FVector place =
            FVector(FixedMath::Cos(angle), FixedMath::Sin(angle)) * (point.Radius / 2);
        return player.Team % 2 == 0 ? -place : place;
    };
    for (int i = 0; i < slots; ++i) {
        // Starts at his own place and goes round: from 2 of 4 the order is 2, 3, 0, 1.
        const FVector free = offset((slot + i) % slots);
        if (!IsTaken(point.Position + free, player)) return free;
    }
    // With all places taken he gets his own, and stands close to somebody.
    return offset(slot);
}

bool LevelPlayersRespawner::IsTaken(FVector place, const WorldPlayer& player) const {
    return std::ranges::any_of(World->Players->ActivePlayers(), [&](const WorldPlayer* other) {
        // His own hero doesn't count, so who changes hero can take the place he stands on.
        return other != &player && other->HasActiveEntity() &&
               place.InRange(other->GetEntity()->Position(), FixedNumber::Half);
    });
}

void LevelPlayersRespawner::ReviveDiedPlayer(WorldPlayer& player, FVector position) {
    // Needs a player who has lost a hero and hasn't got a new one yet; for others nothing happens.
    if (player.HasActiveEntity() || !player.DiedHeroTO || !player.GetEntity()) return;
    // A hero that the player has chosen meanwhile comes when the revived one is at home.
    const CharacterTO* chosen = std::exchange(player.HeroWaitingToSpawn, player.DiedHeroTO);
    SpawnPlayerEntity(player, position);
    // Put back only now, because the spawn clears HeroWaitingToSpawn. A choice of the same hero is
    // dropped, as he plays it already.
    if (chosen && !player.Plays(chosen->card->template_())) player.HeroWaitingToSpawn = chosen;
    // The spawn can return without a hero, and then nobody is told of a revival.
    if (player.HasActiveEntity()) World->Players->PlayerEntityRevived.Dispatch(player);
}

}  // namespace grindle
