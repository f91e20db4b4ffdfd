#include "match/runtime/world_sceno_user_rewarder.h"

#include "engine/container/container.h"
#include "match/runtime/match_reporter.h"
#include "match/runtime/world_sceno_hooks.h"
#include "meta/match/match_rewarder.h"
#include "meta/profile/user_profile.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"

namespace grindle {

WorldScenoUserRewarder::WorldScenoUserRewarder() = default;
WorldScenoUserRewarder::~WorldScenoUserRewarder() = default;

void WorldScenoUserRewarder::Inject(Container& scope) {
    scope.Get(world_, hooks_);
    scope.Find(user_);
}

void WorldScenoUserRewarder::OnInjected() {
    if (!user_ || world_->Setup.HasRecording()) return;
    reporter_ = std::make_unique<MatchReporter>(*world_);
    world_->Ended.Add(Bind<&WorldScenoUserRewarder::OnWorldEnded>(this));
}

void WorldScenoUserRewarder::OnWorldEnded() {
    const MatchReport report = reporter_->Finish();
    hooks_->UserRewards = MatchRewarder(user_->Profile, report).Pay().Rewards;
    user_->Save();  // before anything of it is seen
}

}  // namespace grindle
