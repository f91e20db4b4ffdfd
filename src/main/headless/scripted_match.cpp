#include "main/headless/scripted_match.h"

#include "main/headless/headless_frames.h"
#include "main/headless/headless_match.h"
#include "main/headless/scripted_player.h"
#include "simulation/io/world_io.h"

namespace grindle {

ScriptedMatch::ScriptedMatch(GameWorld& world) : world_(world) {
    world.IO->FrameEnded.Add(Bind<&ScriptedMatch::OnFrameEnd>(this));
}

std::string ScriptedMatch::PlayToTheEnd(const WorldPlayerTO& profile, HeadlessFrames& frames) {
    ScriptedPlayer hero(world_, profile);
    while (result_.empty()) {
        const int frame = world_.Frame();
        frames.RunUntil([&] { return world_.Frame() != frame; });
        hero.Step();
    }
    frames.RunFor(
        std::chrono::seconds(1));  // the relay learns the result, also over a poor network
    return result_;
}

// The result is taken in the frame in which the match ends. More may follow, so this is the moment
// that all share.
void ScriptedMatch::OnFrameEnd() {
    if (world_.HasEnded() && result_.empty()) result_ = DescribeResult(world_);
}

}  // namespace grindle
