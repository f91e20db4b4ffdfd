/*
 * Carries an entity through its life in the world and guards its health. The constructor builds
 * the components that every entity has, SetParent joins them to the world, Tick passes each frame
 * on to them, and OnRemoved reports the death and the departure. Health changes go through
 * SetHealth, which clamps them and sends the signals; only FillHealth writes the value directly.
 * Position and shield queries are handed to the components in charge. The component base class at
 * the end gives each component its way back to entity and world.
 */
#include "simulation/entities/entity.h"

#include "config/gameplay/entities.h"
#include "foundation/core/errors.h"
#include "foundation/utils/lists.h"
#include "simulation/combat/cast_data.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/core/world.h"
#include "simulation/core/world_tasks.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/effects/entity_shield.h"
#include "simulation/entities/entity_gear_outfit.h"
#include "simulation/entities/entity_position.h"
#include "simulation/entities/entity_visual_hook.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {
namespace {

// Runs in the constructor's initializer list, because the reference member has to be bound there.
// Checking the class here lets TemplateClass dereference it later without a test.
const EntityTemplate& Required(const EntityTemplate* entityTemplate) {
    if (!entityTemplate) throw Error("WorldEntity requires EntityTemplate");
    if (!entityTemplate->entityClass()) {
        throw Error("EntityClassTemplate is null for " + entityTemplate->idLabel + " (" +
                    std::to_string(entityTemplate->id) + ")");
    }
    return *entityTemplate;
}

WorldPlayer& Required(WorldPlayer* owner) {
    if (!owner) throw Error("WorldEntity requires owner, WorldPlayer");
    return *owner;
}

// Creates the component, hands its ownership to the entity and returns the typed pointer. Calls
// inside Entity need the grindle:: prefix, since the member Append hides this one.
template <class T>
T* Append(Entity& entity) {
    return entity.AddComponent(std::make_unique<T>());
}

}  // namespace

Entity::Entity(GameWorld& world, const EntityTemplate* entityTemplate, WorldPlayer* owner, int uid)
    : Owner(Required(owner)),
      Template(Required(entityTemplate)),
      CharacterTemplate(As<CharacterEntityTemplate>(entityTemplate)),
      ProjectileTemplate(As<ProjectileEntityTemplate>(entityTemplate)),
      Uid(uid),
      Modifiers(world.lifetimes.Make<ValueModifiers>()) {
    if (Template.hp) {
        // The template holds thousandths: 1500 stands for 1.5 health.
        MaxHealthModifier.SetBaseValue(FixedNumber::FromThreeDecimal(Template.hp->value3dp));
    }
    MaxHealthModifier.StartTrackModifiableValue(Template.hp.Get(), *Modifiers);
    // Components tick in this order: an entity moves before its abilities and effects act.
    Positioning = grindle::Append<EntityPosition>(*this);
    Visual = grindle::Append<EntityVisualHook>(*this);
    Gear = grindle::Append<EntityGearOutfit>(*this);
    Abilities = grindle::Append<EntityAbilities>(*this);
    Effects = grindle::Append<EntityEffects>(*this);
    Shield = grindle::Append<EntityShield>(*this);
}

Entity::~Entity() = default;

void Entity::Append(std::unique_ptr<AbstractEntityComponent> component) {
    components_.push_back(std::move(component));
    // Before the entity joins, a component is only stored, and SetParent attaches it later. After
    // that it is attached at once.
    if (!World) return;
    components_.back()->Attach(*this);
    components_.back()->SetParent(*this);
}

void Entity::SetParent(GameWorld& world) {
    if (World) throw Error("Entity already has parent " + ToString());
    // Set before the loops because Attach copies World into each component.
    World = &world;
    TimeAddedToWorld = world.Time();
    // Makes the entity alive already while its components start up.
    FillHealth();
    // The count is fixed up front. A component added during these loops has been attached by
    // Append already, and attaching it again would throw. Indexes are used because such an
    // addition may reallocate the list.
    const size_t count = components_.size();
    for (size_t i = 0; i < count; ++i) components_[i]->Attach(*this);
    // A second loop, so that every component present at the start knows its entity before any
    // SetParent runs and may use the others.
    for (size_t i = 0; i < count; ++i) components_[i]->SetParent(*this);
    // Components may have changed the maximum: if it went from 100 to 120, health becomes 120. An
    // entity that died during start-up is not revived.
    if (IsAlive()) FillHealth();
}

void Entity::Tick() {
    // Components added during this loop get their first tick in the next frame.
    const size_t count = components_.size();
    for (size_t i = 0; i < count; ++i) components_[i]->Tick();
}

void Entity::OnRemoved() {
    // Comes before SetHealth, which reads it to set WasRemovedBeforeDeath.
    NeedsRemoving = true;
    MaxHealthModifier.StopTrackModifiableValue();
    if (HasBaseHealth()) {
        // Sends Died only if the entity was still alive; at zero health SetHealth returns early,
        // so a death is not reported twice.
        SetHealth(FixedNumber::Zero);
    } else {
        // Without base health there is no drop to zero to rely on, so the signal is sent directly.
        Died.TryDispatch(*this);
    }
    const size_t count = components_.size();
    for (size_t i = 0; i < count; ++i) components_[i]->OnRemoved();
    Removed.TryDispatch(*this);
}

void Entity::Retire() {
    // The cast that an entity came from stays: what the entity left in the world still belongs to
    // that caster, and casts only refer to what was there before them.
    for (const auto& component : components_) component->Retire();
}

int Entity::Team() const {
    return Owner.Team;
}

const EntityClassTemplate& Entity::TemplateClass() const {
    return *Template.entityClass();
}

const EntityClassVfxTemplate* Entity::TemplateClassVfx() const {
    return Template.entityClassVfx();
}

// Null for an entity that no cast spawned.
Entity* Entity::Parent() const {
    return ParentCastData ? ParentCastData->Producer.Get() : nullptr;
}

// Climbs through the producers of the casts, for example from a projectile to a zone to the hero.
// An entity without a parent is its own root.
Entity& Entity::GetRootParent() {
    Entity* root = this;
    while (Entity* parent = root->Parent()) root = parent;
    return *root;
}

bool Entity::IsOwnersMainEntity() const {
    return Owner.GetEntity() == this;
}

bool Entity::UserCanSeeEntity() const {
    const int userTeam = World->Players->UserTeam();
    // User team 0 sees everything, and a team sees its own entities. For others the invisibility
    // lock decides.
    return userTeam == 0 || userTeam == Team() || Effects->InvisibilityLock.IsReleased();
}

// All conditions have to hold. A null filter, a negative team and empty lists each let everything
// pass.
bool Entity::MatchesFilter(const EntityFilterConditionTemplate* filter) const {
    if (!filter) return true;
    if (filter->team >= 0 && filter->team != Team()) return false;
    // Entities spawned by a cast are refused even if they have control input.
    if (filter->playerOnly && (Parent() || !ControlInput)) return false;
    const auto& templates = filter->entityTemplates();
    if (!templates.empty() && !Contains(templates, &Template)) {
        return false;
    }
    const auto& labels = filter->labeledEntities;
    if (!labels.empty() && !Contains(labels, TriggersLabel)) {
        return false;
    }
    if (filter->withEffect() && !Effects->FindEffect(*filter->withEffect())) return false;
    // Without a maximum there is no ratio, so the percent limits are skipped and the division by
    // zero is avoided.
    if (MaxHealth() <= 0) return true;
    // Health 30 of 120 gives 0.25. Both limits are inclusive and are modified by this entity's own
    // modifiers.
    const FixedNumber ratio = health_ / MaxHealth();
    if (filter->minHealthPercent &&
        ratio < ValueModifierUtils::GetModified(filter->minHealthPercent, Modifiers)) {
        return false;
    }
    return !filter->maxHealthPercent ||
           ratio <= ValueModifierUtils::GetModified(filter->maxHealthPercent, Modifiers);
}

FVector Entity::Position() const {
    return Positioning->Position();
}
void Entity::SetPosition(FVector position) {
    Positioning->SetPosition(position);
}
FVector Entity::Facing() const {
    return Positioning->Facing();
}
void Entity::SetFacing(FVector facing) {
    Positioning->SetFacing(facing);
}
FVector Entity::PredictedPosition() const {
    return Positioning->ViewPredictedPosition;
}
FVector Entity::TargetPosition() const {
    return Positioning->TargetPosition;
}
void Entity::SetTargetPosition(FVector position) {
    Positioning->TargetPosition = position;
}

// With health 30 of 100, setting -20 stores 0, sends Died and then HealthChanged with 30 as the
// old value. A value that clamps to the current health sends nothing.
void Entity::SetHealth(FixedNumber value) {
    value = FixedMath::Max(FixedNumber::Zero, FixedMath::Min(value, MaxHealth()));
    if (value == health_) return;
    if (health_ <= 0 && value > 0) {
        throw Error("Entity was dead, trying to bring back alive to hp " + value.ToString() +
                    " @ " + ToString());
    }
    // Stored before the signals go out, so listeners already read the new health.
    const FixedNumber before = std::exchange(health_, value);
    if (IsDead()) {
        if (NeedsRemoving) WasRemovedBeforeDeath = true;
        Died.TryDispatch(*this);
    }
    HealthChanged.TryDispatch(*this, before);
}

FixedNumber Entity::TotalShield() const {
    return Shield->Amount();
}

// Entities whose base health is zero never count as alive, so they stay active until they are
// marked for removal.
bool Entity::IsActive() const {
    return IsAlive() || (MaxHealthModifier.BaseValue() == 0 && !NeedsRemoving);
}

bool Entity::IsTargetable() const {
    return IsAlive() && TemplateClass().threat2dp > 0;
}

std::string Entity::Label() const {
    return Template.idLabel + "(" + std::to_string(Template.id) + ") " + std::to_string(Uid) + "@" +
           Position().ToString();
}

std::string Entity::ToString() const {
    return "[" + Label() + "]";
}

// ---

void AbstractEntityComponent::Attach(Entity& parent) {
    // One component belongs to one entity for good.
    if (entity) throw InvalidOperationError("Component already has parent. " + ToString());
    entity = &parent;
    World = parent.World;
    Setup = World ? &World->Setup : nullptr;
}

const EntityTemplate& AbstractEntityComponent::Template() const {
    return entity->Template;
}
const CharacterEntityTemplate* AbstractEntityComponent::CharacterTemplate() const {
    return entity->CharacterTemplate;
}
ValueModifiers& AbstractEntityComponent::Modifiers() const {
    return *entity->Modifiers;
}

// Needs World, so call it only after Attach.
WorldTask& AbstractEntityComponent::StartTask(Routine routine) {
    return World->Tasks->Start(std::move(routine), entity);
}

// Works before Attach too, then giving just the name.
std::string AbstractEntityComponent::ToString() const {
    return "[" + std::string(Name()) + (entity ? " " + entity->Label() : std::string()) + "]";
}

}  // namespace grindle
