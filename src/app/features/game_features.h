#pragma once

#include "config/gameplay/enums.h"

namespace grindle {

// Switches for developers: they change how the game is controlled and shown without a new build.
// Their names say what they belong to.
struct GameFeatureConfig {
    bool UI_CooldownRingFillsUp = true;                  // instead of emptying
    float Controls_TouchUpPositionRollBackSecs = 0.07f;  // a thumb rolls when it is lifted
    bool Controls_SwipeToAutoRun = false;
    bool Controls_ReleaseAutoRun = false;
    bool Controls_ShowTimings = false;
    bool Multiplayer_MovementPrediction = true;
    // Unknown leaves the choice to the account.
    MultiplayerMode Multiplayer_Override = MultiplayerMode::Unknown;
    bool GFX_VfxEnabled = true;
    bool Game_DeathReplay = true;
    bool Game_DeathReplayThreaded = true;  // kept ready all the time
};

// The current set. Whoever needs a switch looks it up at that moment.
struct GameFeatures {
    GameFeatureConfig Instance;
};

}  // namespace grindle
