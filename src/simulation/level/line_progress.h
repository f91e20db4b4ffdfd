#pragma once

#include <vector>

#include "foundation/pools/block_store.h"
#include "simulation/spatial/physics_world.h"

namespace grindle {

// A way along a path, from 0 to 1, with checkpoints. Levels mark a checkpoint by two points that
// almost coincide.
class LineProgress {
  public:
    LineProgress(const LineShape& path, bool checkpointed);

    FixedNumber TotalLength() const { return totalLength_; }
    FixedNumber Progress() const { return progress_; }
    void SetProgress(FixedNumber progress) { progress_ = GetClampedProgress(progress); }
    FixedNumber GetClampedProgress(FixedNumber progress) const {
        return FixedMath::Clamp(progress, MinProgress, MaxProgress);
    }
    FVector GetPosition(FixedNumber progress) const;

    FixedNumber MinProgress;
    FixedNumber MaxProgress = FixedNumber::One;
    bool IsClamped() const { return MinProgress > 0 || MaxProgress < FixedNumber::One; }

    struct Checkpoint {
        FixedNumber progress;
        bool reached = false;
        bool removed = false;  // out of play
    };
    List<Checkpoint> Checkpoints;  // the ends of the path included

  private:
    const LineShape& path_;
    FixedNumber totalLength_;
    FixedNumber progress_;
};

}  // namespace grindle
