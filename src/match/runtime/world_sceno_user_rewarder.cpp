/*
 * Turns the end of a live match into rewards for the user's profile. Once injected, it creates a
 * reporter for the world and listens for the end; then the finished report gets its room and
 * region, MatchRewarder pays by it, and the rewards go to the hooks. Without a user, or with a
 * recording, none of this begins.
 */
#include "match/runtime/world_sceno_user_rewarder.h"

#include "engine/container/container.h"
#include "match/runtime/match_reporter.h"
#include "meta/match/match_rewarder.h"
#include "meta/match/player_active_match.h"
#include "meta/profile/user_profile.h"
#include "net/match/contract/input_sync_writer.h"
#include "net/match/contract/multiplayer_matchmaking.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "worldview/views/world_sceno_hooks.h"

namespace grindle {

WorldScenoUserRewarder::WorldScenoUserRewarder() = default;
WorldScenoUserRewarder::~WorldScenoUserRewarder() = default;

void WorldScenoUserRewarder::Inject(Container& scope) {
    scope.Get(world_, hooks_, multiplayer_);
    scope.Find(user_);
}

void WorldScenoUserRewarder::OnInjected() {
    if (!user_ || world_->Setup.HasRecording()) return;
    const IInputSyncWriter* writer = multiplayer_->FrameSync();
    const PlayerActiveMatch& last = user_->Profile.ActiveMatch;
    // Only a stored match in this same room passes its user number on to the reporter; otherwise
    // that is 0.
    const bool comesBack = writer && last.IsIn(writer->UniqueRoomId());
    reporter_ =
        std::make_unique<MatchReporter>(*world_, comesBack ? last.MatchJoinInfo()->userNumber : 0);
    // OnWorldEnded uses user_ and reporter_ unchecked, so it is bound only once both are there.
    world_->Ended.Add(Bind<&WorldScenoUserRewarder::OnWorldEnded>(this));
}

void WorldScenoUserRewarder::OnWorldEnded() {
    MatchReport report = reporter_->Finish();
    const IInputSyncWriter* writer = multiplayer_->FrameSync();
    if (writer) report.Room = writer->UniqueRoomId();
    report.PlayedAlone = !writer || writer->OfflineMode();
    report.Region = multiplayer_->RegionString();
    hooks_->UserRewards = MatchRewarder(user_->Profile, std::move(report)).Pay().Rewards;
}

}  // namespace grindle
