/*
 * Queues the achievements of a match and shows them on a single banner. The tracker's signal adds
 * an entry and an occasion, and the end of a banner's animation adds another occasion. OnUpdate
 * spends each occasion on one try, which shows the front entry unless a banner is still playing.
 */
#include "match/hud/level/achievement_hud.h"

#include "engine/frame/engine.h"
#include "foundation/logging/logger.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/level/achievement_tracker.h"
#include "simulation/players/world_player.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {

void AchievementHudElement::OnStart() {
    // The banner stays hidden until its animation shows it.
    SetActiveIfExists(RootScenoObject, false);
    if (!AppearSequence) return;
    AppearSequence->OnSequenceComplete.Add(Bind<&AchievementHudElement::OnAnimationFinished>(this));
}

void AchievementHudElement::Populate(const std::string& message, const Colour& colour) const {
    if (Message) Message->SetText(message);
    if (Message) Message->SetColour(colour);
    if (AppearSequence) AppearSequence->OnTriggerSequence();
}

void AchievementHud::OnInjected() {
    if (world_->achievementTracker) {
        world_->achievementTracker->AchievementGained.Add(
            Bind<&AchievementHud::OnAchievementGained>(this));
    }
    if (element) element->AnimationFinished.Add(Bind<&AchievementHud::OnAnimationFinished>(this));
}

void AchievementHud::OnAchievementGained(WorldPlayer& player, const Achievement& achievement) {
    if (!Running()) return;
    // The colour is fetched now and stored with the entry, so showing it later does not need the
    // player.
    achievementQueue_.push_back({achievement, hooks_->GetTeamColor(player.Team)});
    ++occasions_;
}

void AchievementHud::OnUpdate() {
    // If two come in one frame, the first try starts a banner and the second finds it playing and
    // leaves its entry queued. The occasion added at the end of that animation then shows it.
    for (; occasions_ > 0; --occasions_) TryAndShow();
}

void AchievementHud::TryAndShow() {
    if (!element) return;
    if (element->IsAnimationPlaying()) {
        return Logger::Log("Not showing because animation is playing.");
    }
    if (achievementQueue_.empty()) return;
    // The entry is moved out first, since pop_front destroys it and the rest of the method still
    // reads it.
    const Announcement shown = std::move(achievementQueue_.front());
    achievementQueue_.pop_front();
    // An entry without a message plays just its sounds and starts no banner.
    if (shown.Message.empty()) {
        Logger::Log("Achievement with no message, sound: " + shown.SoundTrigger);
    } else {
        Logger::Log("Showing achievement: " + shown.Message);
        element->Populate(shown.Message, shown.colour);
    }
    Audio& audio = GetEngine().audio;
    if (!shown.SoundTrigger.empty()) audio.Post(shown.SoundTrigger);
    if (!shown.VoEvent.empty()) audio.PostSwitch(shown.VoEvent, shown.VoScenoObject);
}

}  // namespace grindle
