/*
 * Shows the latest rule message or achievement and, apart from it, the seconds until the start or
 * the user's return. The handlers only store what came; Draw shows the text and PlaySounds posts
 * the sounds. A new text replaces the last one, while sounds queue up.
 */
#include <cmath>

#include "config/gameplay/level_rules.h"
#include "engine/audio/audio.h"
#include "match/hud/hud_parts.h"
#include "simulation/core/world.h"
#include "simulation/level/achievement_tracker.h"
#include "simulation/level/level_rule_messaging.h"
#include "simulation/level/level_rules.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {

Notices::Notices(GameWorld& world) : world_(world) {
    if (auto* messaging = world.FindComponent<LevelRuleMessaging>()) {
        messaging->MessageTriggered.Add(Bind<&Notices::OnMessage>(this));
    }
    if (world.achievementTracker) {
        world.achievementTracker->AchievementGained.Add(Bind<&Notices::OnAchievement>(this));
    }
}

void Notices::OnMessage(const LevelRuleMessage& message) {
    if (!message.sound.empty()) sounds_.push_back(message.sound);
    if (message.text.empty()) return;
    text_ = message.text;
    // The time comes in hundredths of a second and is at least 1.5 seconds: 80 becomes 1.5, 250
    // gives 2.5.
    seconds_ = std::max(message.textShowSeconds2dp / 100.0, 1.5);
}

void Notices::OnAchievement(WorldPlayer&, const AchievementDetector::Achievement& achievement) {
    text_ = achievement.Message;
    seconds_ = 2;
    if (!achievement.SoundTrigger.empty()) sounds_.push_back(achievement.SoundTrigger);
}

void Notices::PlaySounds(Audio& audio) {
    for (const std::string& sound : std::exchange(sounds_, {})) audio.Post(sound);
}

void Notices::Draw(const HudPage& page, double now) {
    if (world_.HasEnded()) return;
    const glm::vec2 centre(page.Size().x / 2, page.Size().y - 128);
    // The handlers are not given the time, so the end is worked out in the first Draw after the
    // message. Setting seconds_ to 0 keeps later calls from moving it on.
    if (seconds_ > 0) until_ = now + std::exchange(seconds_, 0);
    if (now < until_) page.Centred(text_, centre, 32, palette::kGold);
    const std::string standing = Standing();
    if (!standing.empty()) page.Centred(standing, centre - glm::vec2(0, 52), 26);
}

std::string Notices::Standing() const {
    const FixedNumber untilStart = -world_.Rules->TimeSinceStart();
    if (untilStart > 0) {
        // Rounded up, so that 0 is not shown during the wait: 2.1 gives 3.
        return "Starts in " + std::to_string(static_cast<int>(std::ceil(untilStart.FloatValue())));
    }
    const WorldPlayer* user = world_.Players->User();
    // Without a wait the result is empty, and Draw leaves the line out.
    if (!user || user->HasActiveEntity() || user->HeroSecondsToRespawn <= 0) return {};
    return "Back in " +
           std::to_string(static_cast<int>(std::ceil(user->HeroSecondsToRespawn.FloatValue())));
}

}  // namespace grindle
