/*
 * Turns noted changes of a zone into sounds and spoken lines. Add only queues an event, and Make
 * later empties the queue and chooses the lines by whether the event's team is the user's or the
 * spectated one. Inject has to come before a Make that finds events; with an empty queue Make
 * touches none of the injected pointers.
 */
#include "worldview/views/objectives/control_zone_calls.h"

#include <utility>

#include "config/gameplay/gameplay_settings.h"
#include "config/rules/ui_measures.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/entities/entity.h"
#include "worldview/views/world_sceno_hooks.h"
#include "worldview/views/world_signals.h"
#include "worldview/voices/halfway_calls.h"

namespace grindle {

void ControlZoneCalls::Inject(Container& scope) {
    constexpr float kLastSeconds = 30;
    scope.Get(engine_, hooks_);
    scope.Find(conversation_);
    settings_ = &OrDefault(scope.Get<GameWorld>().Setup.Gameplay.conversationSettings);
    if (auto* halfway = scope.Find<HalfwayCalls>()) halfway->silentInLastSeconds = kLastSeconds;
}

void ControlZoneCalls::Make() {
    // The queue is emptied before the calls are made, and events met while the past is shown are
    // dropped, not kept for later.
    for (const Event& event : std::exchange(events_, {})) {
        if (hooks_->ShowsThePast) continue;
        event.captured ? CallCaptured(event) : CallNeutralized(event);
    }
}

void ControlZoneCalls::CallCaptured(const Event& event) const {
    const bool isOurs = event.team == hooks_->UserOrSpectateTeam();
    engine_->audio.Post(isOurs ? "controlPoint-take" : "controlPoint-lose");
    // For a zone named "a" this gives "point-a-team-take" or "point-a-enemy-take".
    Say("point-" + event.zone + (isOurs ? "-team-take" : "-enemy-take"));
    CallMate(isOurs);
}

// Needs an entity of the user to measure from, so without one no mate speaks. Within
// rangeCheckDistance a capture gives "cp-capture-nearby", beyond it "cp-capture-alertTeam".
void ControlZoneCalls::CallMate(bool isOurs) const {
    const Entity* user = hooks_->UserEntity();
    Entity* mate = user ? hooks_->FindClosestFriendlyHero() : nullptr;
    if (!mate) return;
    const FixedNumber reach = FixedNumber::FromInt(settings_->rangeCheckDistance);
    const bool isNear = mate->Position().InRange(user->Position(), reach);
    Say(std::string(isOurs ? "cp-capture" : "cp-lose") + (isNear ? "-nearby" : "-alertTeam"), mate);
}

void ControlZoneCalls::CallNeutralized(const Event& event) const {
    engine_->audio.Post("controlPoint-neutralise");
    const bool isOurs = event.team == hooks_->UserOrSpectateTeam();
    // The sound is heard in either case; only the announcer's line depends on the setting for that
    // side.
    if (isOurs ? settings_->announceAllyNeutralise : settings_->announceEnemyNeutralise) {
        Say("point-" + event.zone + (isOurs ? "-team-neutralises" : "-enemy-neutralises"));
    }
}

void ControlZoneCalls::Say(const std::string& line, Entity* speaker) const {
    if (conversation_) conversation_->Dispatch(line, speaker, IngameConversationPlayMode::Queue);
}

}  // namespace grindle
