/*
 * Makes the components of the match HUD known to the prototypes, group by group. It is a single
 * function without any state of its own.
 */
#include "match/hud/level/level_hud_components.h"

#include "engine/prototypes/prototypes.h"
#include "match/hud/level/achievement_hud.h"
#include "match/hud/level/control_zone_hud.h"
#include "match/hud/level/crown_hud.h"
#include "match/hud/level/death_panels.h"
#include "match/hud/level/kill_stream.h"
#include "match/hud/level/level_hud.h"
#include "match/hud/level/level_hud_2_team_portraits.h"
#include "match/hud/level/level_hud_2_team_scores.h"
#include "match/hud/level/other_score_huds.h"
#include "match/hud/level/rotate_to_camera.h"
#include "match/hud/level/screen_effects_hud.h"
#include "match/hud/payload/level_hud_payload_checkpoints.h"
#include "match/hud/payload/level_hud_tug_of_war_clock.h"
#include "match/hud/payload/level_hud_tug_of_war_scores.h"

namespace grindle {

void RegisterLevelHudComponents(Prototypes& prototypes) {
    // WorldViewPlayLinked is named here like the others, but panels derived from MatchPanel also
    // get one in OnWake if their object has none.
    prototypes.Register<LevelHud, TimerHud, ScreenEffectsHud, LevelNameElement, RotateToCamera,
                        WorldViewPlayLinked>();
    prototypes
        .Register<KillStream, KillStreamItem, YouDiedDialog, YouKilledDialog,
                  LastKillerDisplayPanel, DeathTipPanel, AchievementHud, AchievementHudElement>();
    // LevelHud2TeamScores and LevelHudTwoTeamScoreDifferenceHud have MatchPanel as their base,
    // which is not registered itself. LevelHudMultiTeamScores does without it and gets its world
    // on its own.
    prototypes.Register<LevelHud2TeamScores, LevelHudMultiTeamScores,
                        LevelHudTwoTeamScoreDifferenceHud, LevelHud2TeamPortraits, HudPortrait>();
    prototypes.Register<CrownHud, ControlZoneHud, StoreValueHud, StatDisplayHud>();
    prototypes.Register<LevelHudTugOfWarScores, LevelHudPayloadCheckpoints,
                        LevelHudPayloadCheckpoint, LevelHudTugOfWarClock>();
}

}  // namespace grindle
