/*
 * Runs a bot as one task at a time: Start connects the handlers and sets it idling, and SwitchTask
 * replaces the task whenever a handler, a caller or the task itself wants something else done.
 * Handlers, tasks and weapon code share target_, the held trigger and the time of the last shot.
 * Start has to come first, for it sets bot_, which the others read; Stop ends the task and the
 * connections it made. Emotes run as world tasks of their own, so switching the bot's task does
 * not end them.
 */
#include "simulation/bots/entity_adaptive_ai.h"

#include "config/gameplay/emotes.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/entity_assist_tracker.h"
#include "simulation/core/world.h"
#include "simulation/core/world_random.h"
#include "simulation/core/world_tasks.h"
#include "simulation/entities/entity.h"
#include "simulation/entities/entity_gear_outfit.h"
#include "simulation/entities/entity_position.h"
#include "simulation/entities/entity_visual_hook.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/level_scores.h"
#include "simulation/level/nodes/tutorial_node.h"
#include "simulation/level/nodes/world_nodes.h"
#include "simulation/players/world_player.h"

namespace grindle {
namespace {
constexpr int kFacingFrames = 5;

// The emote of a hero that has fallen is shown by the player's next hero, once that one is seen.
Routine DelayedEmote(const WorldPlayer& player, const EmoteTemplate& emote, FixedNumber delay) {
    // Both references are used after the waits, so the player and the emote must outlive this
    // routine.
    co_await delay;
    while (!player.HasActiveEntity()) {
        if (player.Team < 1) co_return;  // he has left
        co_await NextFrame{};
        if (player.HasActiveEntity()) co_await FixedNumber::One;
    }
    player.GetEntity()->Visual->EmoteDispatch.TryDispatch(emote);
}

}  // namespace

EntityAdaptiveAi::EntityAdaptiveAi() {
    path_.reserve(32);
}
EntityAdaptiveAi::~EntityAdaptiveAi() = default;

void EntityAdaptiveAi::SetParent(Entity& parent) {
    parent.Ai = this;
    entity->Gear->GearChanged.Add(Bind<&EntityAdaptiveAi::OnGearChanged>(this));
    DecideWeapon();
}

void EntityAdaptiveAi::DecideWeapon() {
    if (const char* problem = BotWeapons::Choose(*entity, weapons_)) Error(problem, ToString());
}

void EntityAdaptiveAi::Start(const AiTemplate& bot) {
    if (IsActive() || !bot.adaptive) return;
    // Set before Listen, since OnHealthChanged reads bot_ unchecked. Only the pointer is kept, so
    // the template must outlive its use here.
    bot_ = &bot;
    isInLesson_ = World->Nodes->FindNodeType<TutorialNode>() != nullptr;
    Listen(true);
    entity->Positioning->ViewPredictedTargetPosition.reset();
    DoOpeningEmote();
    SwitchTask(IdleTask());
}

void EntityAdaptiveAi::Stop() {
    StopUsingMainWeapon();
    Listen(false);
    SwitchTask({});
    // Tick resets the facing only for an active bot, so a reset that is still due is made here.
    if (facingResetFrame_ >= World->Frame()) entity->SetFacing(FVector());
}

// Ends the current task, if there is one, and starts the given one; an empty routine leaves the
// bot without a task. A task that calls this to replace itself has to return right after.
void EntityAdaptiveAi::SwitchTask(Routine task) {
    if (currentTask_) currentTask_->Stop();
    currentTask_ = nullptr;
    path_.clear();
    if (task) currentTask_ = StartTask(std::move(task));
}

void EntityAdaptiveAi::ResetCurrentGoals() {
    if (IsActive()) SwitchTask(IdleTask());
}

void EntityAdaptiveAi::ForceSetTarget(Entity* target) {
    if (!IsActive()) return;
    if (!target) return SwitchTask(IdleTask());
    if (target_ == target) return;
    target_ = target;
    SwitchTask(TryKillTargetTask());
}

void EntityAdaptiveAi::ForceSetObjectiveOnlyMode(bool on) {
    objectiveOnly_ = on;
    ResetCurrentGoals();
}

// --- Facing and places

void EntityAdaptiveAi::SetFacing(FVector facing) {
    entity->SetFacing(facing);
    // Each call puts the reset off: a facing set in frame 100 is cleared by Tick in frame 105,
    // unless it is set again before that.
    facingResetFrame_ = World->Frame() + kFacingFrames;
}

void EntityAdaptiveAi::Tick() {
    if (IsActive() && facingResetFrame_ == World->Frame()) entity->SetFacing(FVector());
}

// The offset is halved to each side: a maxOffset of 4 moves the position by up to 2 along each
// axis.
FVector EntityAdaptiveAi::AddRandomOffset(FVector position, FixedNumber maxOffset) const {
    const int64_t half = maxOffset.RawValue / 2;
    const int64_t x = World->Random->RangeRaw(-half, half);
    const int64_t y = World->Random->RangeRaw(-half, half);
    return position + FVector::FromRaw(x, y);
}

// --- Reactions

void EntityAdaptiveAi::Listen(bool on) {
    // The same list serves to connect and to disconnect, so a handler added below is also removed
    // by Stop. AddUnique keeps a handler from being connected twice.
    const auto set = [&](auto& signal, const auto& callback) {
        if (on) {
            signal.AddUnique(callback);
        } else {
            signal.Remove(callback);
        }
    };
    EntityAbilities& abilities = *entity->Abilities;
    set(abilities.PostReceiveDamage, Bind<&EntityAdaptiveAi::OnReceivedDamage>(this));
    set(abilities.PostProducedDamage, Bind<&EntityAdaptiveAi::OnProducedDamage>(this));
    set(entity->HealthChanged, Bind<&EntityAdaptiveAi::OnHealthChanged>(this));
    set(abilities.StartedPreProduceAbility, Bind<&EntityAdaptiveAi::OnStartedAbility>(this));
    if (entity->AssistTracking) {
        set(entity->AssistTracking->StatAdded, Bind<&EntityAdaptiveAi::OnAssistAdded>(this));
    }
}

// A bot with a valid target ignores new attackers. Otherwise it goes after the attacker without
// any test of distance or sight.
void EntityAdaptiveAi::OnReceivedDamage(CastData& cast, CastDataTarget&) {
    Entity* attacker = cast.Producer;
    if (!IsActive() || HasTarget() || !attacker->IsTargetable() ||
        attacker->Team() == entity->Team()) {
        return;
    }
    LogVerbose(ToString(), ": got attacked by someone, gonna go after him now - ",
               attacker->ToString());
    target_ = attacker;
    SwitchTask(TryKillTargetTask());
}

void EntityAdaptiveAi::OnProducedDamage(CastData&, CastDataTarget& target) {
    const Entity& victim = *target.Target;
    if (victim.Parent() || victim.Team() == entity->Team() || !target.QualifiesAsKillingBlowNow()) {
        return;
    }
    MaybeDoEmote(ConfigCache().KilledEmotes, Hundredths(Adaptive().killEmoteChance2dp), 1000, 0);
}

void EntityAdaptiveAi::OnHealthChanged(Entity&, FixedNumber before) {
    // Any loss of health can make the bot let go of a held trigger, more often the higher its miss
    // chance.
    if (entity->Health() < before && World->Random->Chance2dp(bot_->missChance2dp)) {
        StopUsingMainWeapon();
    }
    if (!entity->IsDead() || World->HasEnded()) return;
    StopUsingMainWeapon();
    MaybeDoEmote(ConfigCache().DeathEmotes, Hundredths(Adaptive().deathEmoteChance2dp), 1500, 5000);
    SwitchTask({});
}

void EntityAdaptiveAi::OnStartedAbility(const AbilityTemplate& ability) {
    if (&ability == weapons_.autoAttack.ability || &ability == weapons_.main.ability) {
        lastShotOnTargetTime_ = World->Time();
    }
}

void EntityAdaptiveAi::OnAssistAdded(PlayerStatKey key, FixedNumber) {
    if (key != PlayerStatKey::KillDamageAssist && key != PlayerStatKey::HealAssist) return;
    // With a kill emote chance of 40 this passes one time in five, and then still needs two recent
    // assists of the same kind. MaybeDoEmote gets a chance of 1, so that luck is not tried twice.
    if (World->Random->Chance(Hundredths(Adaptive().killEmoteChance2dp) * FixedNumber::Half) &&
        entity->AssistTracking->FindRecentsCount(key, FixedNumber::One, 2) >= 2) {
        MaybeDoEmote(ConfigCache().KilledEmotes, FixedNumber::One, 1500, 0);
    }
}

// --- Emotes

void EntityAdaptiveAi::DoOpeningEmote() {
    const GameConfigCache& cache = ConfigCache();
    if (World->Time() < World->Rules->StartTime() + 5) {
        MaybeDoEmote(cache.IdleEmotes, Hundredths(bot_->emoteChance2dp), 1000, 5000);
    } else if (World->Scores->GetWinningTeam() == entity->Team()) {
        MaybeDoEmote(cache.WinningEmotes,
                     Hundredths(Adaptive().winningEmoteChance2dp) * FixedNumber::Quarter, 1000,
                     5000);
    } else {
        MaybeDoEmote(cache.LosingEmotes,
                     Hundredths(Adaptive().losingEmoteChance2dp) * FixedNumber::Half, 1000, 5000);
    }
}

// Only bots of filler players show emotes. A maxMsToWait below 1 stands for twice the minimum:
// 1000 and 0 give a wait of 1 to 2 seconds.
void EntityAdaptiveAi::MaybeDoEmote(const Emotes& emotes, FixedNumber chance, int minMsToWait,
                                    int maxMsToWait) {
    WorldRandom& random = *World->Random;
    if (emotes.empty() || !entity->Owner.IsFillerAi || !random.Chance(chance)) return;
    const int index = random.Range(0, static_cast<int>(emotes.size()));
    const int wait = random.Range(minMsToWait, maxMsToWait >= 1 ? maxMsToWait : 2 * minMsToWait);
    const FixedNumber delay = FixedMath::Max(Hundredths(20), FixedNumber::FromThreeDecimal(wait));
    const EmoteTemplate& emote = *emotes[static_cast<size_t>(index)];
    // A hero that has fallen is not passed along, since its emote waits for the player's next
    // hero.
    World->Tasks->Start(DelayedEmote(entity->Owner, emote, delay),
                        entity->IsAlive() ? entity : nullptr);
}

}  // namespace grindle
