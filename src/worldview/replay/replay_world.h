#pragma once

#include <atomic>
#include <memory>
#include <mutex>
#include <stop_token>
#include <string>
#include <vector>

#include "foundation/core/live.h"
#include "foundation/math/fixed_number.h"
#include "foundation/threads/thread.h"

namespace grindle {

class GameWorld;
class WorldIOPlayback;
class WorldSetup;

// A match once more, out of its own recording and a little behind it. It only goes forward. A
// thread can keep it close to the match, and leaves it alone while somebody has taken it.
class ReplayWorld : public Live {
  public:
    // Follows a match, which must record itself.
    explicit ReplayWorld(GameWorld& match);
    ~ReplayWorld() override;

    // Lets a thread play the world from now on, that many seconds behind the match.
    void FollowInThread(FixedNumber lag);
    // Once in each picture: tells the thread how far the match is, and the log what went wrong.
    void OnPicture();

    // Who keeps such a hold is the only one who moves the world. Empty while the thread does.
    using Hold = std::unique_lock<std::recursive_mutex>;
    Hold TryTake();
    GameWorld& World() { return *world_; }
    // Plays one frame. False when there is none yet, and when the world has ended or failed.
    bool Tick();

    // The time of the last frame; anybody may ask, in any thread.
    FixedNumber Time() const { return FixedNumber::FromRaw(time_); }
    bool HasFailed() const { return failed_; }

  private:
    void Follow(const std::stop_token& stop, FixedNumber lag);
    void CatchUp(const std::stop_token& stop, FixedNumber lag);
    void OnOutOfSync(int frame);
    void KeepError(const std::string& message);
    void KeepLine(const std::string& message);

    GameWorld& match_;
    std::unique_ptr<WorldSetup> setup_;
    std::unique_ptr<GameWorld> world_;
    WorldIOPlayback* playback_ = nullptr;

    std::recursive_mutex moving_;  // guards everything above, and the log switches of the setup
    bool wasTaken_ = false;
    std::atomic<int64_t> matchTime_{0};
    std::atomic<int64_t> time_{0};
    std::atomic<bool> failed_{false};

    std::mutex logging_;
    std::string firstError_;  // the first error of this picture
    std::vector<std::string> lines_;

    Thread thread_;
};

}  // namespace grindle
