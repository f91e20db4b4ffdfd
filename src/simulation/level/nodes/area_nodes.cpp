/*
 * Checks in each Tick which entities stand in the shapes of a node, and fires actions or gives and
 * ends effects by comparing that with what the node remembers. Start must run first, as it looks
 * up the shape nodes that Tick uses. The memory is kept per entity: uids for entering, a deadline
 * in world time for staying, and effect groups for area effects. The shapes are tested against the
 * entity's circle, not just its centre.
 */
#include "simulation/level/nodes/area_nodes.h"

#include <algorithm>

#include "config/gameplay/effects.h"
#include "config/gameplay/entities.h"
#include "simulation/core/world.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/entity_position.h"
#include "simulation/entities/world_entities.h"
#include "simulation/level/nodes/shape_nodes.h"
#include "simulation/players/world_player.h"

namespace grindle {
namespace {

// A missing area, or one that has no shape, holds nobody.
bool Holds(const ShapeNode* area, const Entity& entity) {
    const Shape* shape = area ? area->GetShape() : nullptr;
    return shape && shape->TestCircle(entity.Position(), entity.Positioning->PhysicalRadius());
}
bool Holds(const std::vector<ShapeNode*>& areas, const Entity& entity) {
    return std::any_of(areas.begin(), areas.end(),
                       [&](const ShapeNode* area) { return Holds(area, entity); });
}
bool Has(const List<int>& uids, int uid) {
    return std::find(uids.begin(), uids.end(), uid) != uids.end();
}

// Heroes in the arena, the last to come first.
template <class Visit>
void ForEachHero(const WorldEntities& entities, const EntityFilterConditionTemplate* who,
                 Visit visit) {
    for (size_t i = entities.Entities().size(); i-- > 0;) {
        // The Ref keeps the entity alive until visit returns, even if an action or an ending
        // effect takes it out of the list.
        const Ref<Entity> entity = entities.Entities()[i];
        if (entity->CharacterTemplate && entity->Team() > 0 &&
            entity->Positioning->PhysicalRadius() > 0 && entity->MatchesFilter(who)) {
            visit(*entity);
        }
    }
}

}  // namespace

// --- Entering

void LvlOnEnterAreaNode::Start() {
    LevelNode::Start();
    areas_ = NodesContext->FindFromIds<ShapeNode>(NodeTemplate.areas);
}

void LvlOnEnterAreaNode::Tick() {
    if (areas_.empty() || !NodeTemplate.who) return;
    // found_ is filled anew with those inside now, while inside_ carries over from frame to frame
    // and tells newcomers from those who stayed.
    found_.clear();
    World->Entities->ForEachTargetable([&](Entity& entity) {
        if (entity.Team() < 1 || !Holds(areas_, entity)) return true;
        found_.push_back(entity.Uid);
        if (Has(inside_, entity.Uid)) return true;
        // The uid is noted before the filter is asked, so the filter is tested once per visit and
        // not in each frame.
        inside_.push_back(entity.Uid);
        if (entity.MatchesFilter(NodeTemplate.who.Get())) {
            const TriggerContext context{.TriggeredPlayerId = entity.Owner.Uid(), .Source = this};
            TriggerAction(NodeTemplate.action.Get(), &context);
        }
        return true;
    });
    // Whoever was not found has left, and coming back counts as a new entry. An entity that
    // ForEachTargetable passes over is dropped too, even if it has not moved.
    std::erase_if(inside_, [&](int uid) { return !Has(found_, uid); });
}

// --- Staying

void LvlWithinAreaNode::Start() {
    LevelNode::Start();
    area_ = NodesContext->FindFromId<ShapeNode>(NodeTemplate.area);
}

void LvlWithinAreaNode::Tick() {
    if (!area_ || !area_->GetShape()) return;
    ForEachHero(*World->Entities, NodeTemplate.who.Get(),
                [&](Entity& entity) { CountTime(entity); });
}

// Keeps for each hero the world time at which its stay is complete. With 3 seconds asked, a hero
// who comes at 10 gets 13, fires in the first frame after 13, and then starts on the next 3
// seconds. Leaving sets -1, so the time already spent is lost.
void LvlWithinAreaNode::CountTime(Entity& entity) {
    const auto found = doneAt_.try_emplace(entity.Uid, FixedNumber::NegativeOne).first;
    if (!Holds(area_, entity)) {
        found->second = FixedNumber::NegativeOne;
        return;
    }
    const FixedNumber done = found->second;
    if (done > 0 && World->Time() <= done) return;
    // This sets the first deadline on arrival and the next one after a completed stay, in both
    // cases before the action runs.
    found->second = World->Time() + GetMaxTimer();
    if (done <= 0) return;  // only just came
    const TriggerContext context{.TriggeredPlayerId = entity.Owner.Uid()};
    TriggerAction(NodeTemplate.action.Get(), &context);
}

FixedNumber LvlWithinAreaNode::GetTimerForEntity(const Entity& entity) const {
    const auto found = doneAt_.find(entity.Uid);
    if (found == doneAt_.end() || found->second <= 0) return FixedNumber::NegativeOne;
    // The deadline may already have passed when Tick has yet to notice it. The result is then 0,
    // as a negative one would mean that the entity is outside.
    return FixedMath::Max(FixedNumber::Zero, found->second - World->Time());
}

FixedNumber LvlWithinAreaNode::GetMaxTimer() const {
    return FixedNumber::FromTwoDecimal(NodeTemplate.withinForSecs2dp);
}

// --- Effects

void LvlActAreaEffectNode::Start() {
    LevelNode::Start();
    areas_ = NodesContext->FindFromIds<ShapeNode>(NodeTemplate.areas);
}

void LvlActAreaEffectNode::Tick() {
    if (areas_.empty() || !NodeTemplate.effect()) return;
    ForEachHero(*World->Entities, NodeTemplate.who.Get(), [&](Entity& entity) {
        if (Holds(areas_, entity)) {
            Give(entity);
        } else {
            TakeAway(entity);
        }
    });
}

void LvlActAreaEffectNode::OnDisable() {
    // given_ is empty before the groups end, so whatever an End sets off finds nothing left here.
    // The last given ends first.
    const List<Ref<EffectGroup>> given = std::exchange(given_, {});
    for (size_t i = given.size(); i-- > 0;) given[i]->End();
}

// A visit gives the effect once, also when that ends by itself before the hero leaves.
void LvlActAreaEffectNode::Give(Entity& entity) {
    const auto has = [&](const Ref<EffectGroup>& group) { return group->entity == &entity; };
    // A group that ended by itself still stands in given_ until TakeAway, and that is what blocks
    // a second one during the same visit.
    if (std::any_of(given_.begin(), given_.end(), has)) return;
    given_.emplace_back(
        entity.Effects->ForceAdd(*NodeTemplate.effect(), &entity, entity.Modifiers.Get(), nullptr));
}

void LvlActAreaEffectNode::TakeAway(const Entity& entity) {
    for (size_t i = given_.size(); i-- > 0;) {
        // The copy keeps the group alive after its entry is erased. Erasing comes before End,
        // which may lead back to this node, and one match is enough, as Give adds no second group
        // for a hero.
        const Ref<EffectGroup> group = given_[i];
        if (group->entity != &entity) continue;
        given_.erase(given_.begin() + static_cast<std::ptrdiff_t>(i));
        return group->End();
    }
}

}  // namespace grindle
