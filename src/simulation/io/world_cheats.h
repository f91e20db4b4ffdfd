#pragma once

#include "simulation/core/component.h"

namespace grindle {

class Entity;
class WorldPlayer;

// Commands for development and tests. They travel like everything else that a player does, so all
// worlds stay the same, and count only in development matches. Who sends one is marked in any case.
class WorldCheats : public AbstractWorldComponent {
  public:
    static constexpr uint32_t CMD_End = 1;
    static constexpr uint32_t CMD_Win = 2;
    static constexpr uint32_t CMD_Lose = 3;
    static constexpr uint32_t CMD_PlayerHealthFull = 10;
    static constexpr uint32_t CMD_PlayerHealth1 = 11;
    static constexpr uint32_t CMD_PlayerDie = 12;
    static constexpr uint32_t CMD_PlayerUltimate = 13;
    static constexpr uint32_t CMD_PlayerInvincible = 14;
    static constexpr uint32_t CMD_PlayerOverPower = 15;
    static constexpr uint32_t CMD_KillTeam1 = 30;
    static constexpr uint32_t CMD_KillTeam2 = 31;
    static constexpr uint32_t CMD_KillTeam1ExecPlayer = 32;
    static constexpr uint32_t CMD_KillTeam2ExecPlayer = 33;
    static constexpr uint32_t CMD_AllHealthMid = 34;
    static constexpr uint32_t CMD_ResetPayload = 50;
    static constexpr uint32_t CMD_EnablePayload = 51;
    static constexpr uint32_t CMD_DisablePayload = 52;

    const char* Name() const override { return "WorldCheats"; }

    // Sends the command; it takes effect when it comes back.
    void ExecuteCheat(uint32_t command);
    void OnPlayerUsedCheat(WorldPlayer& player, uint32_t command);

  private:
    void ExecuteCmd(WorldPlayer& player, uint32_t command);
    void ExecuteOnHero(Entity& hero, uint32_t command);
    void ExecuteOnPayload(uint32_t command);
    void EndWithWinner(int team);
    void KillTeam(int team, const WorldPlayer* except);
    void MakeOverPowered(Entity& hero);
};

}  // namespace grindle
