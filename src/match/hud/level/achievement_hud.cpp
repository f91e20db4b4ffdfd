#include "match/hud/level/achievement_hud.h"

#include "engine/frame/engine.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/level/achievement_tracker.h"

namespace grindle {

void AchievementHud::OnStart() {
    SetActiveIfExists(banner, false);
    if (!world_->achievementTracker) return;
    world_->achievementTracker->AchievementGained.Add(
        Bind<&AchievementHud::OnAchievementGained>(this));
}

void AchievementHud::OnUpdate() {
    if (queue_.empty() || (appearSequence && appearSequence->IsPlaying())) return;
    const Achievement shown = std::move(queue_.front());
    queue_.pop_front();
    if (!shown.Message.empty()) {
        if (message) message->SetText(shown.Message);
        SetActiveIfExists(banner, true);
        if (appearSequence) appearSequence->OnTriggerSequence();
    }
    Audio& audio = GetEngine().audio;
    if (!shown.SoundTrigger.empty()) audio.Post(shown.SoundTrigger);
    if (shown.VoEvent.empty()) return;
    audio.Post(
        {.event = shown.VoEvent, .action = AudioAction::SetSwitch, .item = shown.VoScenoObject});
    audio.Post(shown.VoEvent);
}

}  // namespace grindle
