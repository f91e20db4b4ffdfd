/*
 * Brings the player back into the match stored in his profile. Execute checks that there is one
 * and hands Join to the scene flow, which ends any way still under way. Behind a cover, Join asks
 * matchmaking for the old room and then dispatches either the world load or the main menu.
 */
#include "main/flow/rejoin_level_command.h"

#include "app/config/game_config_handle.h"
#include "config/gameplay/levels.h"
#include "config/rules/ui_measures.h"
#include "foundation/core/errors.h"
#include "foundation/logging/logger.h"
#include "gameui/root/root_ui.h"
#include "main/flow/load_world_command.h"
#include "main/flow/scene_flow.h"
#include "match/runtime/next_match_handler.h"
#include "meta/match/player_active_match.h"
#include "meta/profile/user_profile.h"
#include "net/match/contract/multiplayer_matchmaking.h"

namespace grindle {

void RejoinLevelCommand::Inject(Container& session) {
    session.Get(gameConfig_, ui_, flow_, matchmaking_, nextMatch_, user_, loadWorld_, mainMenu_);
}

void RejoinLevelCommand::Execute() {
    const PlayerActiveMatch& match = user_->Profile.ActiveMatch;
    if (!match.ShouldTryRejoin()) throw InvalidOperationError("There is no match to go back to.");
    nextMatch_->StartedLoadingLevel();
    Logger::Info("Rejoining match:", match.MatchJoinInfo()->setup->level_id, "@",
                 match.MatchJoinInfo()->roomId);
    flow_->Go(Join());
}

Routine RejoinLevelCommand::Join() {
    PlayerActiveMatch& match = user_->Profile.ActiveMatch;
    // A copy of its own, so that the world to be loaded does not share the setup object held by
    // the profile.
    const auto setup = std::make_shared<WorldSetupTO>(*match.MatchJoinInfo()->setup);
    const ScenoAsset* own = setup->level()->loadingScreen();
    const QZUITransitionLockPtr cover = ui_->Transitions().ShowTransitionable(
        own ? own : UiCommonOf(gameConfig_->Data()).transitionLoading());
    co_await cover->WaitForFadeIn();
    if (matchmaking_->ForceRejoinRoom(*match.MatchJoinInfo())) {
        loadWorld_->Dispatch(
            {.DesiredSetupTO = setup, .Tournament = setup->tournament_id, .IsRejoin = true});
    } else {
        // Forgotten before the menu opens, so that the profile does not keep a match whose room
        // refused him.
        match.ForgetMatch();
        mainMenu_->Dispatch();
    }
}

}  // namespace grindle
