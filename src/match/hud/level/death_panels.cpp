/*
 * Fills two panels shown after the user's death. The killer panel tries every frame until the last
 * replay setting yields a killer with a character, then stops looking. The tip panel chooses once,
 * at injection, from the tips of the hero who died and those of the map.
 */
#include "match/hud/level/death_panels.h"

#include "config/gameplay/entities.h"
#include "config/gameplay/levels.h"
#include "config/rules/cards.h"
#include "engine/container/container.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity_gear_outfit.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "worldview/replay/instant_replay_settings.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {

void LastKillerDisplayPanel::Inject(Container& scope) {
    scope.Get(hooks_);
}

void LastKillerDisplayPanel::OnUpdate() {
    // Nothing resets this flag, so one instance shows one killer for as long as it lives.
    if (populatedKiller_) return;
    populatedKiller_ = TryPopulate();
    SetActiveIfExists(killerContainerRoot, populatedKiller_);
}

// A killer that belongs to the arena has no hero to show.
bool LastKillerDisplayPanel::TryPopulate() const {
    const Entity* killer =
        hooks_->LastDiedReplaySetting ? hooks_->LastDiedReplaySetting->KillerEntity.Get() : nullptr;
    // All checks come before the first panel is filled, so a failed try changes none of them and
    // can be repeated in the next frame.
    if (!killer || !killer->Gear || !killer->Gear->Character()) return false;
    const WorldPlayerTO& player = killer->Owner.PlayerTO();
    if (killerDivision) killerDivision->Populate(player.division());
    if (killerPanel) killerPanel->Populate(player);
    if (killerPortrait) killerPortrait->Populate(killer->Template, false);
    return true;
}

void DeathTipPanel::Inject(Container& scope) {
    const GameWorld& world = scope.Get<GameWorld>();
    const WorldPlayer* user = world.Players->User();
    const auto* hero = user && user->DiedHeroTO
                           ? As<CharacterEntityTemplate>(GetEntity(user->DiedHeroTO))
                           : nullptr;
    if (!hero) return;
    std::vector<std::string> tips(hero->onDeathTipDisplay.begin(), hero->onDeathTipDisplay.end());
    const auto& ofTheMap = world.Setup.Level.onDeathTipDisplay;
    tips.insert(tips.end(), ofTheMap.begin(), ofTheMap.end());
    // The root is hidden even when there is no label. The return below also keeps the modulo from
    // dividing by zero.
    SetActiveIfExists(root, !tips.empty());
    if (tips.empty() || !tipText) return;
    // Each fall of a match has another one, and each match begins with another.
    const auto first = static_cast<unsigned>(world.Setup.InitialSeed());
    // Seed 10 with 3 deaths and 4 tips gives 13 % 4, tip 1; the next death gives tip 2. Unsigned
    // numbers keep the index in range even if the seed is negative.
    const auto falls = static_cast<unsigned>(user->Stats().Get(PlayerStatKey::Deaths).IntValue());
    tipText->SetText(tips[(first + falls) % tips.size()]);
}

}  // namespace grindle
