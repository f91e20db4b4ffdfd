// The whole state of a world as text, to be compared line by line with another participant's.
#include "config/gameplay/abilities.h"
#include "config/gameplay/effects.h"
#include "config/gameplay/entities.h"
#include "simulation/combat/cast_data.h"
#include "simulation/core/world.h"
#include "simulation/core/world_random.h"
#include "simulation/core/world_setup.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/world_entities.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {
namespace {

std::string NameOf(const Entity* entity) {
    return entity ? entity->ToString() : std::string();
}

// Joins pieces of any loggable kind.
template <class... T>
std::string Text(const T&... pieces) {
    std::string text;
    for (const LogValue& piece : {LogValue(pieces)...}) text += piece.ToString();
    return text;
}

std::string Describe(const EffectGroup& group) {
    std::string text =
        Text("  -> ", group.Effect.id, ", DelayLeft = ", group.DelayLeft,
             ", LifeLeft = ", group.LifeLeft, ", CooldownLeft = ", group.CooldownLeft, "\n");
    const CastData* cast = group.Cast;
    if (!cast) return text;
    text += Text("   \\-> CastData = ", cast->Ability ? cast->Ability->id : std::string(),
                 ", FirstTarget = ", NameOf(cast->FirstTarget()),
                 ", Producer = ", NameOf(cast->Producer),
                 ", TargetPosition = ", cast->TargetPosition, "\n");
    for (const CastDataTarget& target : cast->Targets) {
        text +=
            Text("  => Target = ", NameOf(target.Target), ", Distance = ", target.Distance, "\n");
    }
    return text;
}

std::string Describe(const Entity& entity) {
    const Entity* parent = entity.Parent();
    std::string text = Text(
        "[", entity.Uid, "] = ", entity.Template.idLabel, ", Name = ", entity.name,
        ", Parent = ", parent ? std::to_string(parent->Uid) : std::string("{no parent}"),
        ", Owner = ", entity.Owner.Name(), ", Position = ", entity.Position(),
        ", Facing = ", entity.Facing(), ", Health = ", entity.Health(),
        ", HealthWithShield = ", entity.HealthWithShield(), ", MaxHealth = ", entity.MaxHealth(),
        "\n |-> Effects (", entity.Effects->Groups().size(), "):\n");
    for (const Ref<EffectGroup>& group : entity.Effects->Groups()) text += Describe(*group);
    return text;
}

}  // namespace

void GameWorld::DoFullWorldVerboseLog() const {
    const std::string line = "------------------------------------------\n";
    std::string text = line + "DoFullWorldVerboseLog: " + debugName + "\n" + line;
    text +=
        Text("Frame = ", frame_, ", Random.FirstSeed = ", Random->FirstSeed(),
             ", Players.ActivePlayers.Count = ", Players->ActivePlayers().size(), "\nPlayers:\n");
    for (const WorldPlayer* player : Players->ActivePlayers()) {
        text += Text("[", player->Uid(), "] = ", player->Name(), ", team = ", player->Team,
                     ", player.Entity = ", NameOf(player->GetEntity()), "\n");
    }
    text += "Entities:\n";
    for (const Ref<Entity>& entity : Entities->Entities()) text += Describe(*entity);
    Logger::InfoCh(WorldSetup::CH, text);
}

}  // namespace grindle
