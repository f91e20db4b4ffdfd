#include "simulation/core/world_components_installer.h"

#include "simulation/bots/level_ai_manager.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/io/players_validation.h"
#include "simulation/io/recording.h"
#include "simulation/io/world_cheats.h"
#include "simulation/level/achievement_tracker.h"
#include "simulation/level/default_level_round_end_tracker.h"
#include "simulation/level/level_control_zone_rules.h"
#include "simulation/level/level_deathmatch_lives_tracker.h"
#include "simulation/level/level_juggernaut_mode.h"
#include "simulation/level/level_payload_manager.h"
#include "simulation/level/level_players_respawner.h"
#include "simulation/level/level_power_up_spawner.h"
#include "simulation/level/level_reset.h"
#include "simulation/level/level_round_end_stats.h"
#include "simulation/level/level_rule_messaging.h"
#include "simulation/level/level_scores.h"
#include "simulation/level/level_scores_tracker.h"
#include "simulation/level/level_team_areas.h"
#include "simulation/level/level_team_revivals.h"
#include "simulation/level/level_zone_control.h"

namespace grindle {
namespace {

void AddModeComponents(GameWorld& world, const LevelRuleTemplate& ruleset) {
    if (const auto* zones = As<LevelRuleControlZone>(&ruleset)) {
        world.AddComponent<DefaultLevelRoundEndTracker>();
        if (zones->controlZone()) world.AddComponent<LevelZoneControl>();
    } else if (const auto* payload = As<LevelRulePayload>(&ruleset)) {
        if (payload->kart()) world.AddComponent<LevelPayloadManager>();
    } else if (const auto* deathmatch = As<LevelRuleDeathmatch>(&ruleset)) {
        world.AddComponent<DefaultLevelRoundEndTracker>();
        if (deathmatch->scoreLivesPerPlayerSlot > 0) {
            world.AddComponent<LevelDeathmatchLivesTracker>();
        }
    } else if (As<LevelRuleJuggernaut>(&ruleset)) {
        world.AddComponent<DefaultLevelRoundEndTracker>();
        world.AddComponent<LevelJuggernautMode>();
    }
}

}  // namespace

// The order of the components counts: each is set up at once and may look for those before it.
void WorldComponentsInstaller::AddComponentsTo(GameWorld& world) {
    const WorldSetup& setup = world.Setup;
    const LevelRuleTemplate& ruleset = setup.Ruleset;
    world.AddComponent<PlayersValidation>();
    world.Scores = world.AddComponent<LevelScores>();
    world.PowerUpSpawner = world.AddComponent<LevelPowerUpSpawner>();
    world.AddComponent<LevelRoundEndStats>();
    world.AddComponent<LevelRuleMessaging>();
    world.AddComponent<LevelPlayersRespawner>();
    world.AddComponent<LevelTeamAreas>();
    world.AddComponent<LevelScoresTracker>();
    world.AddComponent<LevelAiManager>();
    world.AddComponent<LevelPlayersAiTakeovers>();
    world.AddComponent<WorldCheats>();
    if (ruleset.heroReviving && ruleset.heroReviving->revivableWindowSeconds2dp > 0) {
        world.AddComponent<LevelTeamRevivals>();
    }
    if (ruleset.resetCountdownSecsAtEachScore2dp > 0) {
        world.AddComponent<LevelRoundResetAfterEachScore>();
    }
    if (setup.HasRecording()) {
        world.AddComponent<WorldIOPlayback>();
    } else if (setup.RecordIO) {
        world.AddComponent<WorldIORecorder>();
    }
    AddModeComponents(world, ruleset);
    world.achievementTracker = world.AddComponent<AchievementTracker>();
    world.AddComponent<LevelControlZoneRules>();
}

}  // namespace grindle
