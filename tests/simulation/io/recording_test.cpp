/*
 * Records a short match, plays it back in a new client whose view throws, and checks that the
 * replay reaches the same frame and state as the match.
 */
#include "simulation/io/recording.h"

#include <gtest/gtest.h>

#include "simulation/players/world_players.h"
#include "simulation/support/test_match.h"

namespace grindle {
namespace {

struct BrokenView : Live {
    void OnTeamChanged(WorldPlayer&) { throw Error("A view is broken."); }
};

// A view that throws does not end a replay, as it would not have ended the match.
TEST(Recording, OneFaultDoesNotEndAReplay) {
    TestMatch match;
    match.Start();
    match.Run(20);
    // The recording must be in the setup before the replay client is built from it.
    match.setupTO->recording =
        match[0].world.FindComponent<WorldIORecorder>()->Recording().GetBytes(0);
    TestClient replay(match.config, *match.setupTO, 0);
    BrokenView view;
    replay.world.Players->TeamChanged.Add(Bind<&BrokenView::OnTeamChanged>(&view));
    auto& playback = *replay.world.FindComponent<WorldIOPlayback>();
    for (int i = 0; i < match[0].world.Frame(); ++i) playback.TickPlayback();
    // Both errors were caught and noted, and the playback went on after each.
    EXPECT_EQ(replay.errors, std::vector<std::string>(2, "A view is broken."));
    EXPECT_EQ(replay.world.Frame(), match[0].world.Frame());
    EXPECT_EQ(replay.world.GetStateHashCode(), match.hashes.back());
}

}  // namespace
}  // namespace grindle
