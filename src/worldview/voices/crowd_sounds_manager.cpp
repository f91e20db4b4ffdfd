/*
 * Turns deaths, zone changes and score changes of a match into crowd sounds and a hopping
 * audience. The handlers run inside the simulation and only queue what they saw; OnUpdate later
 * empties the queues, drops what falls into the pause between two sounds and hands the rest to
 * PostEvent, which weighs it against the sound still playing. A score with the payload also lets a
 * random hero of the scoring team call out. If OnInjected returns early no handler is bound, so
 * the queues stay empty and settings_ is not read while null.
 */
#include "worldview/voices/crowd_sounds_manager.h"

#include "config/gameplay/gameplay_settings.h"
#include "config/gameplay/levels.h"
#include "config/meta/levelling.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "simulation/combat/entity_assist_tracker.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity_control_zone.h"
#include "simulation/entities/world_entities.h"
#include "simulation/io/world_io.h"
#include "simulation/level/level_control_zone_rules.h"
#include "simulation/level/level_payload_manager.h"
#include "simulation/level/level_scores.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "worldview/arena/audience.h"
#include "worldview/views/entity_vfx_view.h"
#include "worldview/views/world_view.h"

namespace grindle {

void CrowdSoundsManager::Inject(Container& scope) {
    scope.Get(world_, worldView_);
}

// Where there are zones to take, the crowd watches those and not the score.
void CrowdSoundsManager::OnInjected() {
    const auto& settings = world_->Setup.Gameplay.crowdSounds;
    const PlayerXpCalcsTemplate* scoring = world_->Setup.Level.scoring();
    if (!settings || !settings->enabled || !scoring || scoring->topPlayerRows.empty()) return;
    settings_ = settings.Get();
    world_->Entities->Died.Add(Bind<&CrowdSoundsManager::OnEntityDied>(this));
    payload_ = world_->FindComponent<LevelPayloadManager>();
    const auto* rules = world_->FindComponent<LevelControlZoneRules>();
    // payload_ has to be looked up before this: a level with a payload counts as having no zones,
    // even if the rules know some, and so its score is watched.
    const auto zones = rules && !payload_ ? rules->GetControlZones() : List<EntityControlZone*>();
    for (EntityControlZone* zone : zones) {
        zone->Captured.Add(Bind<&CrowdSoundsManager::ControlZoneCapture>(this));
        zone->Neutralized.Add(Bind<&CrowdSoundsManager::ControlZoneNeutralize>(this));
    }
    if (zones.empty()) {
        world_->Scores->TeamScoreChanged.Add(Bind<&CrowdSoundsManager::OnTeamScoreChanged>(this));
    }
}

int CrowdSoundsManager::UserTeam() const {
    return world_->Players->UserOrSpectateTeam();
}

// --- What it sees

void CrowdSoundsManager::Note(const Reaction& reaction) {
    // What happens while the simulation still catches up is dropped, or somebody coming back would
    // hear the past all at once.
    if (world_->IO->CaughtUpToLive()) reactions_.push_back(reaction);
}

void CrowdSoundsManager::OnEntityDied(Entity& victim) {
    const auto pair = GetVictimAndKiller(victim);
    if (!pair || pair->killer->Team() == pair->victim->Team()) return;
    if (pair->killer->Team() == UserTeam()) {
        // The killer is matched by its owner, so whatever belongs to the user counts. The victim
        // below has to be the user's entity itself.
        const bool isUser = &pair->killer->Owner == world_->Players->User();
        Note(isUser ? Reaction{"crowd-cheer-mid", 3, true, 0.75f}
                    : Reaction{"crowd-cheer-low", 2, true, 0.5f});
    } else {
        const bool isUser = pair->victim == world_->Players->UserEntity();
        Note(isUser ? Reaction{"crowd-boo-mid", 2, true} : Reaction{"crowd-boo-low", 1, true});
    }
}

void CrowdSoundsManager::ControlZoneCapture(EntityControlZone&, int newTeam) {
    const bool isOurs = newTeam == UserTeam();
    // Zone reactions do not wait for the pause, but PostEvent still compares their priority.
    Note(isOurs ? Reaction{"crowd-cheer-mid", 3, false, 0.75f}
                : Reaction{"crowd-boo-low", 1, false});
}

void CrowdSoundsManager::ControlZoneNeutralize(EntityControlZone&, int, int oldTeam) {
    if (oldTeam == UserTeam()) Note({"crowd-boo-high", 2, false});
}

void CrowdSoundsManager::OnTeamScoreChanged(int team, int) {
    // This list bypasses Note and so needs its own check for being live.
    if (payload_ && world_->IO->CaughtUpToLive()) payloadScores_.push_back(team);
    if (team != UserTeam()) return Note({"crowd-boo-high", 2, true});
    Note(IsUserNearPayload() ? Reaction{"crowd-cheer-high", 4, true, 1}
                             : Reaction{"crowd-cheer-mid", 3, true, 0.75f});
}

bool CrowdSoundsManager::IsUserNearPayload() const {
    const Entity* hero = world_->Players->UserEntity();
    return payload_ && hero &&
           hero->Position().InRange(
               payload_->KartControlZone().Position(),
               FixedNumber::FromTwoDecimal(settings_->closeByDistance1dp * 10));
}

// --- What is heard of it

void CrowdSoundsManager::OnUpdate() {
    // Both lists are swapped for empty ones before the loops, so a note made meanwhile is kept for
    // the next update.
    for (int team : std::exchange(payloadScores_, {})) CallOutScore(team);
    for (const Reaction& reaction : std::exchange(reactions_, {})) {
        // A reaction inside the pause is dropped, not put off.
        if (reaction.waits && !CanTriggerNow()) continue;
        PostEvent(reaction.sound, reaction.priority);
        auto* audience = GetEngine().scenes.FindFirst<Audience>();
        if (audience) audience->Cheer(reaction.joy);
    }
}

void CrowdSoundsManager::CallOutScore(int team) const {
    auto players = world_->Players->EachTeamMember(team);
    // Players without an active entity go first, as the chosen one has to have a view to speak
    // from.
    std::erase_if(players, [](const WorldPlayer* player) { return !player->HasActiveEntity(); });
    if (players.empty()) return;
    const int chosen = GetEngine().chance.Range(0, static_cast<int>(players.size()));
    const EntityView* view = worldView_->Get(players[static_cast<size_t>(chosen)]->GetEntity());
    const auto* voice = view ? view->Object().Get<EntityVfxView>() : nullptr;
    if (voice)
        voice->PostVoiceEvent(team == UserTeam() ? "cp-capture-alertTeam" : "cp-lose-alertTeam");
}

bool CrowdSoundsManager::CanTriggerNow() const {
    const auto now = static_cast<float>(GetEngine().time.game);
    // With a pause of 5 seconds after a sound at 40, a reaction at 43 fails, as 40 is above 38,
    // and one at 45 passes.
    return worldView_->Playing() && lastTriggeredTime_ <= now - settings_->secsBetweenEvents;
}

void CrowdSoundsManager::PostEvent(const char* sound, int priority) {
    constexpr float kFade = 0.3f;
    Audio& audio = GetEngine().audio;
    if (!lastSound_.empty() && audio.IsActive(lastSound_, &Object())) {
        // Equal priority replaces. During a cheer of 3 a boo of 1 is dropped, and the time of the
        // last sound stays as it was.
        if (priority < lastPriority_) return;
        audio.Post({.event = lastSound_,
                    .action = AudioAction::FadeOut,
                    .value = kFade,
                    .parent = &Object()});
    }
    // Only now may the name change, since the fade above needs the old one.
    lastSound_ = sound;
    lastPriority_ = priority;
    audio.Post(lastSound_, &Object());
    lastTriggeredTime_ = static_cast<float>(GetEngine().time.game);
}

}  // namespace grindle
