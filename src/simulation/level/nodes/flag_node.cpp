/*
 * Runs a flag that is either carried by a hero, lying in the arena as an entity, or absent. Tick
 * chooses its branch from that state and then looks after drop areas and clones. SpawnFlagAt puts
 * the flag down, GiveFlagTo hands it to a carrier, and RemoveCapturedFlag takes it from the
 * carrier without putting it down. A node can also make clones of itself, each with its own flag;
 * parent_ marks a clone and keeps it from making more.
 */
#include "simulation/level/nodes/flag_node.h"

#include <algorithm>
#include <utility>

#include "config/gameplay/effects.h"
#include "config/gameplay/entities.h"
#include "simulation/combat/entity_assist_tracker.h"
#include "simulation/core/world.h"
#include "simulation/core/world_random.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/entity_position.h"
#include "simulation/entities/world_entities.h"
#include "simulation/level/level_rule_messaging.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/level_scores.h"
#include "simulation/level/nodes/shape_nodes.h"
#include "simulation/level/nodes/world_nodes.h"
#include "simulation/level/world_layout.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "simulation/spatial/physics_layers.h"
#include "simulation/spatial/spiral_search.h"

namespace grindle {
namespace {

constexpr FixedNumber kFlagRadius = FixedNumber::Half;
// What a flag may neither be put into nor pass through on its way.
constexpr int kFlagCollisionMask =
    PhysicsUtils::TeamOnlyAreaMask | PhysicsUtils::WalkableCollisionMask;

FixedNumber Hundredths(int value) {
    return FixedNumber::FromTwoDecimal(value);
}
// The field is emptied before End runs, so a call that leads back here finds nothing to end. A
// null effect is accepted.
void EndEffect(Ref<EffectGroup>& effect) {
    if (const Ref<EffectGroup> ending = std::exchange(effect, nullptr)) ending->End();
}

}  // namespace

// spawnAtStart_ is a copy, so that SpawnClone can give a clone another value than the template
// they share.
LvlPickupFlagSpawnNode::LvlPickupFlagSpawnNode(const LvlPickupFlagSpawnTemplate& node)
    : NodeOf(node), spawnAtStart_(node.spawnAtStart), passing_(*this, node) {}

// For a clone this runs at the end of SpawnClone, as parent_, spawnAtStart_ and the position are
// read here.
void LvlPickupFlagSpawnNode::Start() {
    LevelNode::Start();
    if (NodeTemplate.flagEntity()) World->EntitiesToPreload.push_back(NodeTemplate.flagEntity());
    if (NodeTemplate.carrierEffect()) {
        World->EffectsToPreload.push_back(NodeTemplate.carrierEffect());
    }
    World->Layout->ObjectiveInterests.push_back(this);
    dropAreas_ = NodesContext->FindFromIds<ShapeNode>(NodeTemplate.teamFlagDropAreas);
    if (LevelNode* node = NodesContext->FindFromId(NodeTemplate.spawnCloneFlagTrigger)) {
        node->Triggered.Add(Bind<&LvlPickupFlagSpawnNode::OnSpawnCloneFlagTrigger>(this));
    }
    if (LevelNode* node = NodesContext->FindFromId(NodeTemplate.spawnTrigger)) {
        node->Triggered.Add(Bind<&LvlPickupFlagSpawnNode::OnSpawnTrigger>(this));
    }
    // Without autoSpawnOnEveryPlayer, spawnAtStart_ decides whether the flag is there from the
    // beginning; otherwise it has to wait for a trigger or a respawn. With it, a clone puts its
    // flag down at once, while the node that makes the clones has none at the start.
    if (!NodeTemplate.autoSpawnOnEveryPlayer) {
        if (spawnAtStart_) SpawnFlagAtNode();
    } else if (parent_) {
        SpawnFlagAtNode();
    } else {  // only makes others, one for each death
        World->Entities->Died.Add(Bind<&LvlPickupFlagSpawnNode::OnEntityDied>(this));
        // OnDisable takes off the two trigger handlers but leaves the one for Died, which this
        // node still needs.
        SetEnabled(false);
    }
}

void LvlPickupFlagSpawnNode::OnDisable() {
    if (LevelNode* node = NodesContext->FindFromId(NodeTemplate.spawnCloneFlagTrigger)) {
        node->Triggered.Remove(Bind<&LvlPickupFlagSpawnNode::OnSpawnCloneFlagTrigger>(this));
    }
    if (LevelNode* node = NodesContext->FindFromId(NodeTemplate.spawnTrigger)) {
        node->Triggered.Remove(Bind<&LvlPickupFlagSpawnNode::OnSpawnTrigger>(this));
    }
}

// Puts the whoCanCapture filter in force again and takes the flag from its carrier. A flag on the
// ground stays where it is.
void LvlPickupFlagSpawnNode::TriggerNode(const TriggerContext&) {
    whoCanCaptureActive_ = true;
    RemoveCapturedFlag();
}

void LvlPickupFlagSpawnNode::Tick() {
    if (carrier_) {
        TickCarried();
    } else if (!IsFlagOnGround()) {
        TickAbsent();
    } else {
        TickLying();
    }
    // This runs in all three states, because a drop that was cut short by the loss of the carrier
    // still has to be cleared away.
    TickDropArea();
    TickClones();
}

// --- For views and bots

Entity* LvlPickupFlagSpawnNode::FlagEntity() const {
    return flag_ && !flag_->NeedsRemoving ? flag_.Get() : nullptr;
}

Entity* LvlPickupFlagSpawnNode::CarryingEntity() const {
    return carrier_ && carrier_->IsAlive() ? carrier_.Get() : nullptr;
}

// Follows the flag wherever it is. Where the node's own place is meant, the code has to write
// LevelNode::Position, as this method hides that member.
FVector LvlPickupFlagSpawnNode::Position() const {
    if (const Entity* carrier = CarryingEntity()) return carrier->Position();
    if (const Entity* flag = FlagEntity()) return flag->Position();
    return LevelNode::Position;
}

FixedNumber LvlPickupFlagSpawnNode::ZoneRadius() const {
    return Hundredths(NodeTemplate.captureRange2dp);
}

// A carried flag matters only to those who are not on its carrier's team, a lying one to both
// sides.
bool LvlPickupFlagSpawnNode::IsHighPriorityFor(const Entity& entity) const {
    if (!HighPriorityForAi) return false;
    if (const Entity* carrier = CarryingEntity()) return carrier->Team() != entity.Team();
    return IsFlagOnGround();
}

FixedNumber LvlPickupFlagSpawnNode::DropAreaProgress() const {
    const FixedNumber needed = Hundredths(NodeTemplate.flagDropAreasDelaySecs2dp);
    // A negative time means that no drop is under way. With 3 seconds needed, 1.5 gives 0.5.
    return timeInDropArea_ < 0 ? FixedNumber::Zero : FixedMath::Clamp01(timeInDropArea_ / needed);
}

// --- In the arena

void LvlPickupFlagSpawnNode::SpawnFlagAtNode() {
    const FVector offset =
        World->Random->CircularRange(FixedNumber::Zero, Hundredths(NodeTemplate.spawnRange2dp));
    SpawnFlagAt(LevelNode::Position, offset);
}

// Returns false when a flag already lies there, when the template has no flag entity, or when no
// free place is found. The new flag appears at the position asked for, and MoveFlag then takes it
// from the free base along the offset. With neither an offset nor an obstacle it stays put.
bool LvlPickupFlagSpawnNode::SpawnFlagAt(FVector position, std::optional<FVector> offset) {
    if (IsFlagOnGround() || !NodeTemplate.flagEntity()) return false;
    // The carrier loses the flag before the search for a place. If that search fails the flag is
    // absent, and TickAbsent decides whether it comes back.
    RemoveCapturedFlag();
    const auto isFree = [&](FVector place) {
        return !World->Layout->Test(place, kFlagRadius, kFlagCollisionMask);
    };
    FVector base = position;
    if (!isFree(position)) {
        const auto found =
            SpiralSearch(position, FixedNumber::Two, FixedNumber::FromInt(10), isFree);
        if (!found) return false;
        base = *found;
        // The zero offset makes sure that MoveFlag is called, which brings the flag from the
        // blocked position to the free one.
        if (!offset) offset = FVector();
    }
    timeCapturing_ = FixedNumber::Zero;
    Entity& flag =
        World->entityFactory->Create(NodeTemplate.flagEntity(), World->Players->Neutral());
    flag.SetPosition(position);
    flag.SetTargetPosition(position);
    World->Entities->Add(flag);
    flag_ = flag;
    if (offset) MoveFlag(base, *offset);
    Changed.Dispatch();
    return true;
}

// Flags move as far as nothing is in the way. Some can fly there, others are there at once.
void LvlPickupFlagSpawnNode::MoveFlag(FVector from, FVector offset) {
    if (offset.HasMagnitude()) {
        const RayCast way(from, offset, kFlagRadius);
        RayCastResult hit;
        // On a hit the offset is cut back to the point of contact, so a way of 4 that is blocked
        // after 3 becomes 3. A zero offset has no direction to cast along and skips this.
        if (World->Layout->TestRay(way, hit, kFlagCollisionMask)) offset = hit.GetPoint(way) - from;
    }
    if (flag_->Positioning->CanMove()) {
        flag_->SetTargetPosition(from + offset);
    } else {
        flag_->SetPosition(from + offset);
    }
}

void LvlPickupFlagSpawnNode::TickAbsent() {
    candidate_ = nullptr;
    if (!NodeTemplate.canRespawn) return;
    timeRespawning_ += World->TickDeltaTime();
    // The waiting time comes from the level's rule, not from this node's template. If the spawn
    // fails, the time stays above the limit and the next frame tries again.
    if (timeRespawning_ >= Hundredths(World->Rules->Rule().zoneDecaptureSeconds2dp)) {
        SpawnFlagAtNode();
    }
}

// The time belongs to one hero. A new candidate starts at zero in the frame in which it is found
// and gains time from the next frame on; a change of candidate, or none at all, throws the time
// away.
void LvlPickupFlagSpawnNode::TickLying() {
    Entity* candidate = FindCandidate();
    const bool stays = candidate && candidate == candidate_;
    candidate_ = candidate;
    timeCapturing_ = stays ? timeCapturing_ + World->TickDeltaTime() : FixedNumber::Zero;
    if (stays && timeCapturing_ >= Hundredths(World->Rules->Rule().zoneCaptureSeconds2dp)) {
        GiveFlagTo(*candidate);
    }
}

// Who may pick the flag up: nobody, while heroes of two teams stand by it.
Entity* LvlPickupFlagSpawnNode::FindCandidate() const {
    Entity* candidate = nullptr;
    World->Entities->ForEachTargetable([&](Entity& entity) {
        if (entity.Team() < 1 || !entity.ControlInput ||
            !flag_->Position().InRange(entity.Position(), ZoneRadius()) ||
            (whoCanCaptureActive_ && !entity.MatchesFilter(NodeTemplate.whoCanCapture.Get()))) {
            return true;
        }
        if (candidate) {
            // Of several heroes of one team the first visited is kept. One of another team clears
            // the candidate, and returning false ends the walk, so that nobody later can take the
            // place.
            if (candidate->Team() == entity.Team()) return true;
            candidate = nullptr;
            return false;
        }
        const EffectTemplate* carrying = NodeTemplate.carrierEffect();
        // A hero who already has the carrier effect is passed over, unless the template allows
        // several flags or names no such effect.
        if (NodeTemplate.multiFlagsPerCarrier || !carrying ||
            !entity.Effects->FindEffect(*carrying)) {
            candidate = &entity;
        }
        return true;
    });
    return candidate;
}

// --- Carried

void LvlPickupFlagSpawnNode::GiveFlagTo(Entity& entity) {
    // Serves both a pickup from the ground and a pass between heroes. A lying flag goes first, so
    // that it is not on the ground and carried at once.
    if (flag_) flag_->MarkForRemoval();
    flag_ = nullptr;
    // A pass that comes back to the carrier changes nothing more and scores nothing.
    if (carrier_ == &entity) return;
    // The old carrier has to be cleared before carrier_ is set, as RemoveCapturedFlag works on
    // whoever stands there.
    RemoveCapturedFlag();

    EntityPosition& positioning = *entity.Positioning;
    positioning.SetWalkCollisionMask(positioning.WalkCollisionMask() |
                                     PhysicsUtils::TeamOnlyAreaMask);
    carrierSafePos_ = entity.Position();
    carrier_ = entity;
    auto* flags = entity.GetComponent<EntityFlagsPickedUp>();
    if (!flags) flags = entity.AddComponent(std::make_unique<EntityFlagsPickedUp>());
    // The list keeps the order of pickup, and TickDropArea lets only the flag at its front come
    // home.
    flags->FlagNodes.push_back(this);

    // The rule step and the node's template each pay for a pickup. A successful pass comes through
    // here too and is paid in the same way.
    World->Scores->AddTeamScore(entity.Team(), World->Rules->CurrentStep().zoneCaptureScore);
    World->Scores->AddTeamScore(entity.Team(), NodeTemplate.scoreOnPickup);
    if (const EffectTemplate* effect = NodeTemplate.carrierEffect()) {
        timeRespawning_ = FixedNumber::Zero;
        accumulatedScore_ = FixedNumber::Zero;
        carrierEffect_ =
            entity.Effects->ForceAdd(*effect, &entity, entity.Modifiers.Get(), nullptr);
    }
    if (NodeTemplate.passFlagAbility()) passing_.SetEntity(&entity);
    candidate_ = nullptr;
    // Actions and handlers come last, so that they find the new carrier and its effects in place.
    const TriggerContext context{.TriggeredPlayerId = entity.Owner.Uid()};
    TriggerAction(NodeTemplate.actionsOnPickup.Get(), &context);
    Changed.Dispatch();
    Captured.Dispatch(entity.Team());
}

// carrier_ is null before anything else happens, so a call that leads back here stops at the test
// below. The local Ref keeps the carrier alive meanwhile. Callers that need the carrier's team or
// position must read them beforehand, and those that want the flag on the ground must call
// SpawnFlagAt afterwards.
void LvlPickupFlagSpawnNode::RemoveCapturedFlag() {
    const Ref<Entity> carrier = std::exchange(carrier_, nullptr);
    if (!carrier) return;
    passing_.SetEntity(nullptr);
    // GiveFlagTo added the component, so it is there for any carrier.
    std::erase(carrier->GetComponent<EntityFlagsPickedUp>()->FlagNodes, this);
    EndEffect(carrierEffect_);
    EndEffect(dropAreaEffect_);
    Changed.Dispatch();
}

void LvlPickupFlagSpawnNode::OnFlagPassSuccess(Entity& newEntity) {
    // The flag may have been taken from the carrier while the pass was under way, and then the
    // pass has no result. OnFlagPassFailed makes the same test.
    if (carrier_) GiveFlagTo(newEntity);
}

void LvlPickupFlagSpawnNode::OnFlagPassFailed(FVector droppedPos) {
    if (!carrier_) return;
    RemoveCapturedFlag();
    // Without an offset the flag lies just where it dropped, if that place is free.
    SpawnFlagAt(droppedPos, {});
}

void LvlPickupFlagSpawnNode::TickCarried() {
    // Remembers the last place before a fall, so that DropOnDeath can put the flag back on the
    // level and not where the carrier ended up.
    if (!carrier_->Positioning->HadFallenOffLevel()) carrierSafePos_ = carrier_->Position();
    if (!carrier_->IsAlive()) return DropOnDeath();
    if (NodeTemplate.giveScoreWhileHolding) {
        accumulatedScore_ +=
            Hundredths(World->Rules->CurrentStep().zoneScorePerSecond2dp) * World->TickDeltaTime();
        // Only whole points are paid, and the fraction stays for later frames: 1.2 pays 1 and
        // keeps 0.2.
        if (const int whole = accumulatedScore_.IntValue(); whole > 0) {
            accumulatedScore_ -= whole;
            World->Scores->AddTeamScore(carrier_->Team(), whole);
        }
    }
    carrier_->SecondsInsideControlZone += World->TickDeltaTime();
}

void LvlPickupFlagSpawnNode::DropOnDeath() {
    // The place is read now, as carrier_ is null after RemoveCapturedFlag.
    const FVector place =
        carrier_->Positioning->HadFallenOffLevel() ? carrierSafePos_ : carrier_->Position();
    // FindCandidate then ignores whoCanCapture until TriggerNode puts it in force again.
    if (NodeTemplate.whoCanCaptureDisableOnDrop) whoCanCaptureActive_ = false;
    World->Scores->AddTeamScore(carrier_->Team(), NodeTemplate.scoreOnDrop);
    RemoveCapturedFlag();
    // The flag is absent from here on, and canRespawn settles whether TickAbsent brings it back.
    if (!NodeTemplate.flagDropsOnCarrierDeath) return;
    SpawnFlagAt(place, World->Random->CircularRange(FixedNumber::Zero,
                                                    Hundredths(NodeTemplate.flagDropRange2dp)));
}

// --- Brought home

// Drop areas go round the teams: the first for team 1, the second for team 2, and so on.
bool LvlPickupFlagSpawnNode::IsFlagInDropArea() const {
    const int team = carrier_->Team();
    if (team < 1 || (NodeTemplate.checkRulesForCanScore && !World->Scores->CanScore(team))) {
        return false;
    }
    const auto teams = static_cast<size_t>(World->Rules->NumberOfTeams());
    // With two teams and four areas, team 1 tests indexes 0 and 2, and team 2 tests 1 and 3.
    for (auto i = static_cast<size_t>(team - 1); i < dropAreas_.size(); i += teams) {
        const ShapeNode& area = *dropAreas_[i];
        // The radius of zero asks for the carrier's centre to be inside; touching with the edge is
        // not enough.
        if (area.Enabled() && area.GetShape() &&
            area.GetShape()->TestCircle(carrier_->Position(), FixedNumber::Zero)) {
            return true;
        }
    }
    return false;
}

// A carrier who is stopped in a drop area has brought nothing home, whatever was announced.
void LvlPickupFlagSpawnNode::LeaveDropArea() {
    // This is called in each frame without a drop, but after the exchange the time is negative, so
    // the empty message goes out once per broken drop.
    if (std::exchange(timeInDropArea_, FixedNumber::NegativeOne) >= 0) Announce({});
    EndEffect(dropAreaEffect_);
}

void LvlPickupFlagSpawnNode::TickDropArea() {
    // Of several flags that a hero carries, the first comes home first.
    if (!carrier_ || carrier_->GetComponent<EntityFlagsPickedUp>()->FlagNodes.front() != this ||
        !IsFlagInDropArea()) {
        return LeaveDropArea();
    }
    const FixedNumber before = timeInDropArea_;
    // Outside a drop the time is -1. Max lifts it to 0 first, so the first frame inside counts in
    // full.
    timeInDropArea_ = FixedMath::Max(before, FixedNumber::Zero) + World->TickDeltaTime();
    if (const EffectTemplate* effect = NodeTemplate.flagDropAreaEffect();
        effect && !dropAreaEffect_) {
        dropAreaEffect_ =
            carrier_->Effects->ForceAdd(*effect, carrier_, carrier_->Modifiers.Get(), nullptr);
    }
    const FixedNumber needed = Hundredths(NodeTemplate.flagDropAreasDelaySecs2dp);
    const auto left = [&](FixedNumber time) { return FixedMath::Ceiling(needed - time); };
    // Speaks on arrival and then only when the number of seconds left, rounded up, changes. With 3
    // seconds needed, going from 0.9 to 1.1 changes 3 to 2, and 2 is announced.
    if (before < 0 || left(before) != left(timeInDropArea_)) {
        AnnounceDrop(FixedMath::Max(left(timeInDropArea_), FixedNumber::Zero).IntValue());
    }
    if (timeInDropArea_ >= needed) ScoreDrop();
}

void LvlPickupFlagSpawnNode::AnnounceDrop(int secondsLeft) const {
    LevelRuleMessage message;
    message.SetRoot(NodeTemplate.Root());
    message.text = secondsLeft < 1 ? "Touch Down!" : std::to_string(secondsLeft);
    // The name has one zero before the number, so 3 gives crowd-count_03.
    message.sound =
        secondsLeft < 1 ? "game-cp-capture" : "crowd-count_0" + std::to_string(secondsLeft);
    message.textShowSeconds2dp = 800;
    Announce(message);
}

void LvlPickupFlagSpawnNode::Announce(const LevelRuleMessage& message) const {
    if (NodeTemplate.multiFlagsPerCarrier) return;
    if (auto* messaging = World->FindComponent<LevelRuleMessaging>()) {
        messaging->MessageTriggered.Dispatch(message);
    }
}

// The carrier's own merit is booked first, as the point may end the match.
void LvlPickupFlagSpawnNode::ScoreDrop() {
    // The team is read now, as RemoveCapturedFlag clears carrier_ before the score is added.
    const int team = carrier_->Team();
    if (EntityAssistTracker* merits = carrier_->AssistTracking) {
        merits->StatAdded.TryDispatch(PlayerStatKey::LevelGoalScored, FixedNumber::One);
    }
    // With the time already negative, LeaveDropArea stays silent in the next frame and does not
    // follow the final call with an empty message.
    timeInDropArea_ = FixedNumber::NegativeOne;
    RemoveCapturedFlag();
    World->Scores->AddTeamScore(team, NodeTemplate.scoreOnTeamAreaDrop);
    TriggerAction(NodeTemplate.actionsOnDropScore.Get(), nullptr);
}

// --- More flags

void LvlPickupFlagSpawnNode::TickClones() {
    const FixedNumber every = Hundredths(NodeTemplate.spawnEverySecond2dp);
    // An interval of 0 turns timed clones off. Time outside the active part of the match does not
    // count towards the next one.
    if (parent_ || every <= 0 || !World->Rules->WithinActiveTime()) return;
    timeSinceClone_ += World->TickDeltaTime();
    if (timeSinceClone_ < every) return;
    timeSinceClone_ = FixedNumber::Zero;
    SpawnClone(LevelNode::Position, NodeTemplate.spawnAtStart);
}

void LvlPickupFlagSpawnNode::OnSpawnCloneFlagTrigger(LevelNode&, const TriggerContext*) {
    // Either setting gives a triggered clone its flag at once, while a timed one goes by
    // spawnAtStart alone.
    SpawnClone(LevelNode::Position, NodeTemplate.cloneSpawnsAtStart || NodeTemplate.spawnAtStart);
}

void LvlPickupFlagSpawnNode::OnEntityDied(Entity& entity) {
    // The clone stands at the place of death. Only the main entity of an owner leaves one.
    if (entity.IsOwnersMainEntity()) SpawnClone(entity.Position(), true);
}

void LvlPickupFlagSpawnNode::SpawnClone(FVector position, bool spawnAtStart) {
    // A clone runs the same Start and so listens to the same clone trigger. This test keeps it
    // from answering with clones of its own.
    if (parent_ || !Nodes->MayFire(*this)) return;
    auto& clone =
        static_cast<LvlPickupFlagSpawnNode&>(Nodes->AddNodeTo(*NodesContext, NodeTemplate));
    // These fields must be set before Start. With parent_ still null, a clone under
    // autoSpawnOnEveryPlayer would take itself for the maker of clones and disable itself without
    // putting down a flag.
    clone.parent_ = this;
    clone.spawnAtStart_ = spawnAtStart;
    clone.LevelNode::Position = position;
    clone.Start();
}

}  // namespace grindle
