#include "match/runtime/frame_pace.h"

#include <algorithm>

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "match/runtime/match_signals.h"
#include "net/match/contract/input_sync_writer.h"
#include "net/match/contract/multiplayer_matchmaking.h"
#include "simulation/core/world.h"
#include "simulation/io/world_prediction.h"
#include "worldview/views/world_view.h"

namespace grindle {

void FramePace::Inject(Container& scope) {
    scope.Get(world_, worldView_, multiplayer_, latencyIssue_);
}

void FramePace::OnUpdate() {
    constexpr float kIssue = 0.7f;
    if (!worldView_->Playing()) return SetClock(1);
    const float lag = DependsOnNetwork() ? world_->Prediction->PredictedDeltaTime.FloatValue() : 0;
    if (lag > kIssue) latencyIssue_->Dispatch(lag);
    SetClock(ScaleForLag(lag));
    // The lag is measured by the clock on the wall while the game's is slowed down, for else it
    // would be taken for smaller than it is.
    const FrameTime& time = GetEngine().time;
    worldView_->RunAhead(slowdown_ ? time.realDelta : time.delta);
}

bool FramePace::DependsOnNetwork() const {
    const IInputSyncWriter* frames = multiplayer_->FrameSync();
    return frames && !frames->OfflineMode() && !world_->HasEnded();
}

float FramePace::ScaleForLag(float lag) {
    constexpr float kLate = 0.4f;
    constexpr float kLost = 1.2f;
    constexpr float kSlowest = 0.02f;
    return std::clamp(1 - (lag - kLate) / (kLost - kLate), kSlowest, 1.0f);
}

void FramePace::SetClock(float scale) {
    if (scale == 1) {
        slowdown_ = nullptr;
    } else if (slowdown_) {
        *slowdown_ = scale;
    } else {
        slowdown_ = GetEngine().time.RequestScale(scale);
    }
}

}  // namespace grindle
