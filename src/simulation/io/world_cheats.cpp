/*
 * Sends cheat commands and applies them to the world. ExecuteCheat() only hands the number to
 * WorldIO; the effect comes with OnPlayerUsedCheat(), which marks the player and checks the setup
 * before ExecuteCmd() acts. Commands for the whole match are settled there, and the others are
 * offered to the payload and then to the player's hero.
 */
#include "simulation/io/world_cheats.h"

#include "config/gameplay/modifiers.h"
#include "config/root/game_config.h"
#include "simulation/combat/entity_ultimate_charge.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/effects/entity_shield.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_control_zone.h"
#include "simulation/entities/world_entities.h"
#include "simulation/io/world_io.h"
#include "simulation/level/level_payload_manager.h"
#include "simulation/level/level_scores.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {

void WorldCheats::ExecuteCheat(uint32_t command) {
    World->IO->UserUseCheat(command);
}

void WorldCheats::OnPlayerUsedCheat(WorldPlayer& player, uint32_t command) {
    // Set before the permission check, so a refused attempt marks the player as well;
    // PlayersValidation prints the mark in its out-of-sync report.
    player.UsedCheat = true;
    if (!Setup->CheatsAllowed()) {
        World->IO->Report(player.Uid(), "Player ", player.Name(), " (", player.Uid(),
                          ") used cheat ", command, " but cheating is not allowed in this setup.");
        return;
    }
    Log("Player ", player, " (", player.Uid(), ") used cheat ", command);
    if (!World->HasEnded()) ExecuteCmd(player, command);
}

void WorldCheats::ExecuteCmd(WorldPlayer& player, uint32_t command) {
    switch (command) {
        case CMD_End:
            return World->End();
        case CMD_Win:
            return EndWithWinner(player.Team);
        case CMD_Lose:
            return EndWithWinner(player.Team == 1 ? 2 : 1);
        case CMD_KillTeam1:
            return KillTeam(1, nullptr);
        case CMD_KillTeam2:
            return KillTeam(2, nullptr);
        case CMD_KillTeam1ExecPlayer:
            return KillTeam(1, &player);
        case CMD_KillTeam2ExecPlayer:
            return KillTeam(2, &player);
        case CMD_AllHealthMid:
            return World->Entities->ForEachTargetable([](Entity& entity) {
                // Half of the maximum, whatever the health was: with a maximum of 300, both 20 and
                // 300 become 150. Entities without a positive maximum stay as they are.
                if (entity.MaxHealth() > 0) entity.SetHealth(entity.MaxHealth() / 2);
                return true;
            });
        default:
            break;
    }
    // The command numbers do not overlap, so at most one of the two reacts, and an unknown number
    // does nothing in either.
    ExecuteOnPayload(command);
    if (player.HasActiveEntity()) ExecuteOnHero(*player.GetEntity(), command);
}

void WorldCheats::ExecuteOnHero(Entity& hero, uint32_t command) {
    switch (command) {
        case CMD_PlayerHealthFull:
            return hero.SetHealth(hero.MaxHealth());
        case CMD_PlayerHealth1:
            return hero.SetHealth(FixedNumber::One);
        case CMD_PlayerDie:
            return hero.SetHealth(FixedNumber::Zero);
        case CMD_PlayerUltimate:
            if (hero.UltimateCharge) hero.UltimateCharge->DebugGiveStage();
            return;
        case CMD_PlayerInvincible:
            // Nothing here blocks damage outright: the hero gets full health and 90000 of shield
            // on top.
            hero.SetHealth(hero.MaxHealth());
            hero.Shield->Add(FixedNumber::FromInt(90000));
            return;
        case CMD_PlayerOverPower:
            return MakeOverPowered(hero);
        default:
            return;
    }
}

void WorldCheats::ExecuteOnPayload(uint32_t command) {
    auto* payload = World->FindComponent<LevelPayloadManager>();
    if (!payload) return;
    if (command == CMD_ResetPayload) payload->SetProgress(FixedNumber::Half);
    if (command == CMD_EnablePayload) payload->KartControlZone().SetEnabled(true);
    if (command == CMD_DisablePayload) payload->KartControlZone().SetEnabled(false);
}

void WorldCheats::EndWithWinner(int team) {
    // The score is set first, so that it stands when the world ends. The other team keeps its own.
    World->Scores->SetTeamScore(team, World->Scores->WinningScore());
    World->End();
}

void WorldCheats::KillTeam(int team, const WorldPlayer* except) {
    for (WorldPlayer* member : World->Players->EachTeamMember(team)) {
        // With except null no member is spared, since none equals it. Members without an entity
        // are passed over.
        if (member != except && member->GetEntity()) member->GetEntity()->SetHealth(FixedNumber());
    }
}

void WorldCheats::MakeOverPowered(Entity& hero) {
    constexpr struct {
        std::string_view tag;
        int multiply3dp;
    } kChanges[] = {{"damage", 1'000'000}, {"cooldown", 100}, {"speed", 1500}};
    for (const auto& change : kChanges) {
        for (const auto& tag : Config().modifierTags) {
            // Tags are found by label, and a label missing from the config is skipped silently.
            // The break ends only the search for this change, so a change adds at most one
            // modifier per use of the command.
            if (tag->idLabel != change.tag) continue;
            ValueModifier modifier;
            modifier.SetRoot(Config().Root());
            modifier.SetTag(tag.Get());
            modifier.multiply3dp = change.multiply3dp;
            hero.Modifiers->AddOwned(std::move(modifier));
            break;
        }
    }
}

}  // namespace grindle
