/*
 * Chooses which voice line is heard in a match and keeps lines from overlapping. Deaths, assists
 * and respawns are noted while the simulation runs, and OnUpdate turns them into lines; other code
 * asks for lines through the conversation signal. A line enters by PostVoIfFree, which gives up
 * when somebody is talking, or by PostVoQueued, which keeps it with a deadline. SayNext takes at
 * most one waiting line per update, and PostVo remembers event and speaker so that IsLastVoActive
 * can tell whether that voice still sounds.
 */
#include "worldview/voices/in_game_conversations_controller.h"

#include <algorithm>

#include "app/sound/voice_over_component.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/gameplay/levels.h"
#include "config/rules/ui_measures.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "foundation/math/fixed_math.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/combat/entity_assist_tracker.h"
#include "simulation/core/game_world_utils.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/world_entities.h"
#include "simulation/io/world_io.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/nodes/flag_node.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "worldview/views/entity_vfx_view.h"
#include "worldview/views/world_sceno_hooks.h"
#include "worldview/views/world_view.h"

namespace grindle {

void InGameConversationsController::Inject(Container& scope) {
    scope.Get(world_, worldView_, hooks_);
    scope.Get<IngameConversationSignal>().Add(
        Bind<&InGameConversationsController::OnConversationSignal>(this));
}

void InGameConversationsController::OnInjected() {
    settings_ = &OrDefault(world_->Setup.Gameplay.conversationSettings);
    world_->Entities->Added.Add(Bind<&InGameConversationsController::OnAnyEntityAdded>(this));
    world_->Entities->Died.Add(Bind<&InGameConversationsController::OnAnyEntityDied>(this));
    StartRoutine(WaitForStartAndPlayTeamVo());
}

// The team greets each other at the start; who comes back later finds them at it, and hears
// nothing.
Routine InGameConversationsController::WaitForStartAndPlayTeamVo() {
    while (!IsLive()) co_await NextFrame{};
    // The time is negative before the round. If it is already above zero when the match becomes
    // live, the greeting has been missed; otherwise the loop below waits for zero.
    if (world_->Rules->TimeSinceStart() > 0) co_return;
    while (world_->Rules->TimeSinceStart() < 0) co_await NextFrame{};
    co_await Seconds{0.5f};
    // The team is gathered after the last wait, so these plain pointers are used before the
    // routine yields again.
    std::vector<const Entity*> team;
    for (const Ref<Entity>& entity : world_->Entities->Entities()) {
        const bool isOurs = entity->Team() == world_->Players->UserOrSpectateTeam();
        if (!entity->Parent() && isOurs) team.push_back(entity.Get());
    }
    const int count = static_cast<int>(team.size());
    if (count == 0) co_return;
    PostVoIfFree("spawn-initial", team[static_cast<size_t>(GetEngine().chance.Range(0, count))]);
}

// --- Notes

bool InGameConversationsController::IsLive() const {
    return world_->IO->CaughtUpToLive() && !world_->IO->FramesPaused();
}

void InGameConversationsController::OnAnyEntityAdded(Entity& entity) {
    const bool isFriend = entity.Team() == world_->Players->UserOrSpectateTeam();
    if (!IsLive() || entity.Parent() || !isFriend || &entity == world_->Players->UserEntity()) {
        return;
    }
    // An earlier death tells a return from the first spawn. There is one slot, so a later respawn
    // replaces one not yet spoken of.
    if (entity.Owner.Stats().Get(PlayerStatKey::Deaths) > 0) justRespawnedFriendly_ = entity;
}

void InGameConversationsController::OnAnyEntityDied(Entity& entity) {
    if (!IsLive() || entity.Parent() || entity.WasRemovedBeforeDeath || !entity.Abilities) return;
    // Without a recent attacker nobody gets credit, and the death is not spoken of at all.
    Entity* killer = entity.Abilities->TryGetRecentAttacker(FixedNumber::Half);
    if (!killer) return;
    const auto* flags = entity.GetComponent<EntityFlagsPickedUp>();
    const int onFire = settings_->onFireContributeScore;
    // Score and flags are read at the moment of death, because Tell runs later, when they may have
    // changed.
    const FixedNumber score =
        GameWorldUtils::GetScore(settings_->contributionStat, entity.Owner.ThisLifeStats());
    // The killer is taken at its topmost parent, so that a kill by something attached to a hero is
    // credited to the hero. A fire setting below 1 switches wasOnFire off.
    deaths_.push_back({.victim = entity,
                       .killer = killer->GetRootParent(),
                       .droppedFlag = flags && !flags->FlagNodes.empty(),
                       .wasOnFire = onFire >= 1 && score > onFire});
}

// --- Each picture

void InGameConversationsController::OnUpdate() {
    if (world_->HasEnded()) return;
    // This comes before the deaths, so that Tell compares them with the current hero.
    FollowUser();
    for (const Death& death : std::exchange(deaths_, {})) Tell(death);
    constexpr float kAssistChance = 0.3f;
    // An assist is told like a kill of the user's own, but each only with a chance of 0.3.
    for (int left = std::exchange(assists_, 0); left > 0; --left) {
        if (GetEngine().chance.Range(0.0f, 1.0f) <= kAssistChance) TellOfUsersKill();
    }
    SayNext();
}

void InGameConversationsController::FollowUser() {
    Entity* hero = world_->Players->UserEntity();
    // While the user has no hero the last one is kept, so that Tell can still recognise the user's
    // own death.
    if (!hero || hero == userEntity_.Get()) return;
    userEntity_ = hero;
    lastUserOnFireScore_ = 0;
    // The old connection is cut before the check below; otherwise a hero without tracking would
    // leave assists of the former one coming in.
    assisted_.Disconnect();
    if (!hero->AssistTracking) return;
    assisted_ = Connection(hero->AssistTracking->KillAssisted,
                           Bind<&InGameConversationsController::OnUserKillAssisted>(this));
}

void InGameConversationsController::Tell(const Death& death) {
    Entity& killer = *death.killer;
    // Only the first matching case is told. A victim who carried a flag and was on fire gives the
    // flag line alone, even if the user made the kill.
    if (death.droppedFlag) {
        const bool isOurs = death.victim->Team() == world_->Players->UserOrSpectateTeam();
        PostVoIfFree(isOurs ? "medal-team-drop" : "medal-enemy-drop", nullptr);
    } else if (death.wasOnFire) {
        PostVoIfFree("onShutDown", &killer);
        // If the killer has just begun to speak, the announcer waits for the end of it, for up to
        // 4 seconds.
        PostVoQueued("shut-down", nullptr, 4);
    } else if (death.victim.Get() == userEntity_.Get()) {
        if (killer.IsAlive()) PostVoQueued("onKill", &killer, 2);
    } else if (&killer == userEntity_.Get()) {
        TellOfUsersKill();
    } else if (killer.IsAlive() && IsNearUser(killer)) {
        PostVoIfFree("onKill", &killer);
    }
}

bool InGameConversationsController::IsNearUser(const Entity& entity) const {
    return userEntity_ &&
           entity.Position().InRange(userEntity_->Position(),
                                     FixedNumber::FromInt(settings_->rangeCheckDistance));
}

void InGameConversationsController::TellOfUsersKill() {
    const LevelSettingsTemplate* level = world_->Setup.Level.levelSettings();
    if (!userEntity_ || !userEntity_->IsActive() || (level && level->noKillVO)) return;
    const PlayerStats& life = userEntity_->Owner.ThisLifeStats();
    const int least = settings_->minRecentContribForCong;
    // A limit below 1 switches congratulations off. Otherwise a friendly hero in range speaks
    // them, or the user's own hero if there is none.
    if (least >= 1 && GameWorldUtils::GetScore(settings_->recentContributionStat, life) >= least) {
        Entity* mate = hooks_->UserEntity() ? hooks_->FindClosestFriendlyHero() : nullptr;
        const bool hasMate = mate && IsNearUser(*mate);
        PostVoQueued(hasMate ? "congratulate-team" : "congratulate-self",
                     hasMate ? mate : userEntity_.Get(), 8);
    } else {
        PostVoQueued("onKill", userEntity_.Get(), 2);
    }
    // A fire line takes the place of the streak line, so the announcer does not comment twice on
    // one kill.
    if (TryDoUserOnFire()) return;
    static constexpr const char* kStreaks[] = {"single-kill", "double-kill", "triple-kill",
                                               "quad-kill", "penta-kill"};
    const int count = FixedMath::RoundToInt(life.Get(PlayerStatKey::RecentKills)) +
                      FixedMath::RoundToInt(life.Get(PlayerStatKey::RecentKillDmgAssists));
    // Counts above 5 use the last entry: 7 gives index 4. Zero has to be left out, as it would
    // give index -1.
    if (count > 0) PostVoQueued(kStreaks[std::min(count, 5) - 1], nullptr, 5);
}

bool InGameConversationsController::TryDoUserOnFire() {
    const int wanted = settings_->onFireContributeScore;
    if (wanted < 1) return false;
    const PlayerStats& life = userEntity_->Owner.ThisLifeStats();
    const int score =
        FixedMath::Floor(GameWorldUtils::GetScore(settings_->contributionStat, life)).IntValue();
    // The old score is swapped out on each call, so a threshold is told when it is crossed and not
    // again. With 10 wanted, going from 7 to 9 heats up, 9 to 10 or 7 to 11 is on fire, and 10 to
    // 12 says nothing.
    const int last = std::exchange(lastUserOnFireScore_, score);
    const bool heatsUp = score == wanted - 1 && last < wanted - 1;
    const bool isOnFire = score >= wanted && last < wanted;
    if (heatsUp || isOnFire) PostVoQueued(isOnFire ? "onFire" : "heatingUp", nullptr, 4);
    return heatsUp || isOnFire;
}

void InGameConversationsController::OnConversationSignal(const std::string& line, Entity* speaker,
                                                         IngameConversationPlayMode mode) {
    // These may still be heard after the end of the world. Queued ones are refused then, since
    // OnUpdate no longer empties the queue.
    if (mode == IngameConversationPlayMode::IfFree) {
        PostVoIfFree(line, speaker);
    } else if (!world_->HasEnded()) {
        PostVoQueued(line, speaker, 10);
    }
}

// --- Voices

void InGameConversationsController::SayNext() {
    if (queuedVos_.empty()) {
        // The note stays until the line is heard, so a busy moment only delays it.
        if (justRespawnedFriendly_ && PostVoIfFree("respawn", justRespawnedFriendly_.Get())) {
            justRespawnedFriendly_ = nullptr;
        }
        return;
    }
    if (IsLastVoActive()) return;
    const QueuedVO next = std::move(queuedVos_.front());
    queuedVos_.pop_front();
    // A line that is too late, or whose speaker has died, is dropped, and the next one waits for
    // another update. Lines of the announcer have no speaker to check.
    const bool isValid = next.validTime >= static_cast<float>(GetEngine().time.game);
    if (isValid && (!next.speaker || next.speaker->IsAlive()))
        PostVo(next.line, next.speaker.Get());
}

bool InGameConversationsController::PostVo(const std::string& line, const Entity* speaker) {
    if (!speaker) {
        lastWasAnnouncer_ = true;
        lastSpeaker_ = nullptr;
        lastEvent_ = AnnouncerVOName;
        return GetEngine().audio.PostSwitch(lastEvent_, line);
    }
    const EntityView* view = speaker->IsAlive() ? worldView_->Get(speaker) : nullptr;
    const auto* vfx = view ? view->Object().Get<EntityVfxView>() : nullptr;
    VoiceOverComponent* voice = vfx ? vfx->VoComponent() : nullptr;
    // The fields below change only once a voice is found, so a failed try does not forget who is
    // still talking.
    if (!voice || voice->SwitchEventName.empty()) return false;
    lastWasAnnouncer_ = false;
    lastEvent_ = voice->SwitchEventName;
    lastSpeaker_ = &view->Object();
    return voice->PostVoiceEvent(line);
}

// The voice of somebody who is gone is not heard any more.
bool InGameConversationsController::IsLastVoActive() const {
    // A null lastSpeaker_ means either the announcer or an object that is gone. The flag tells the
    // two apart.
    return (lastWasAnnouncer_ || lastSpeaker_) &&
           GetEngine().audio.IsActive(lastEvent_, lastSpeaker_.Get());
}

bool InGameConversationsController::PostVoIfFree(const std::string& line, const Entity* speaker) {
    // Waiting lines block this one even in silence, so that it cannot overtake them.
    if (line.empty() || !queuedVos_.empty() || IsLastVoActive()) return false;
    return PostVo(line, speaker);
}

void InGameConversationsController::PostVoQueued(const std::string& line, Entity* speaker,
                                                 float upToSeconds) {
    // A line that could not be posted is queued too and gets a second try. Queued at 100 with 4
    // seconds, it is dropped if its turn comes after 104.
    if (line.empty() || PostVoIfFree(line, speaker)) return;
    queuedVos_.push_back({.speaker = speaker,
                          .line = line,
                          .validTime = static_cast<float>(GetEngine().time.game) + upToSeconds});
}

}  // namespace grindle
