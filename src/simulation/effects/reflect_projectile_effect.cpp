/*
 * Takes enemy projectiles out of play within a ring or cone around the carrier and can answer each
 * with an ability. Projectiles are found in two ways, by the scan in Tick and by the call for hits
 * along a path, and both use CanReflect and then Reflect. SetParent prepares squared ranges and
 * half the cone's width for these tests, and registers the effect as an absorber until End.
 */
#include "simulation/effects/reflect_projectile_effect.h"

#include "config/gameplay/abilities.h"
#include "simulation/combat/world_ability_outputs.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/world_entities.h"

namespace grindle {

void ReflectProjectileEffect::SetParent(EffectGroup& group) {
    AbstractEntityEffect::SetParent(group);
    const FixedNumber width = GetModified(settings.coneWidth);
    // A width of 90 allows 45 to either side of the facing. Zero, or 360 and more, sets no angle,
    // and CanReflect skips the cone test for angles not above zero.
    if (width > 0 && width < 360) coneAngle_ = width / 2;
    const FixedNumber range = GetModified(settings.range);
    const FixedNumber inner = GetModified(settings.dontCheckWithinRange);
    rangeSquared_ = range * range;
    innerSquared_ = inner * inner;
    entity->Effects->ProjectileAbsorbers.Add(*this, &group);
    DetermineFacing();
    if (Setup->DevMode() && width > 0 && coneAngle_ > 0 && !facing_.HasMagnitude()) {
        throw InvalidOperationError(std::string("Could not resove facing for ") + Name());
    }
}

void ReflectProjectileEffect::End() {
    entity->Effects->ProjectileAbsorbers.Remove(*this);
}

void ReflectProjectileEffect::DetermineFacing() {
    if (coneAngle_ <= 0) return;
    FVector facing = entity->Facing();
    if (!facing.HasMagnitude())
        facing = (entity->TargetPosition() - entity->Position()).Normalized();
    // With no direction to be had, the last known facing stays in use.
    if (facing.HasMagnitude()) facing_ = facing;
}

void ReflectProjectileEffect::Tick() {
    // With lockConeFacing the cone keeps the direction it had at the start.
    if (!settings.lockConeFacing) DetermineFacing();
    const auto& entities = World->Entities->Entities();
    for (size_t i = entities.size(); i-- > 0;) {
        if (CanReflect(*entities[i])) Reflect(*entities[i]->Projectile);
    }
}

bool ReflectProjectileEffect::OnProjectileHitAlongPath(EntityProjectile& projectile) {
    if (!CanReflect(*projectile.entity)) return false;
    Reflect(projectile);
    return true;
}

bool ReflectProjectileEffect::CanReflect(const Entity& other) const {
    // Leaving out what is already marked for removal keeps one projectile from being reflected by
    // both the scan and the path call.
    if (other.NeedsRemoving || !other.Projectile || other.Team() == entity->Team()) return false;
    const FVector way = other.Position() - entity->Position();
    const FixedNumber distance = way.SqrMagnitude();
    // The inner bound is exclusive and the outer inclusive: with 1 and 5, squared distances above
    // 1 and up to 25 count.
    return innerSquared_ < distance && distance <= rangeSquared_ &&
           (coneAngle_ <= 0 || facing_.GetAngle(way) <= coneAngle_);
}

void ReflectProjectileEffect::Reflect(EntityProjectile& projectile) {
    ++reflected_;
    projectile.entity->MarkForRemoval();
    if (const AbilityTemplate* ability = settings.reflectAbility()) {
        const auto& types = ability->targetTypes;
        // The carrier is put in as the cast's target below, so in development mode an ability that
        // targets anything but self is refused.
        if (Setup->DevMode() && !(types.size() == 1 && types[0] == TargetingType::Self)) {
            throw InvalidOperationError("Reflect ability needs to target self type @ " +
                                        ability->id);
        }
        CastData& cast =
            World->lifetimes.Make<CastData>(*entity, *ability, projectile.SpawnedPosition());
        cast.Targets.push_back({.Target = entity});
        World->AbilityOutputs->Deploy(cast);
    }
    const int limit = GetModified(settings.count).IntValue();
    // A count of 3 ends the group with the third reflection, and zero sets no limit. The count is
    // read each time, so changed modifiers take effect.
    if (limit > 0 && reflected_ >= limit) Parent->End();
}

}  // namespace grindle
