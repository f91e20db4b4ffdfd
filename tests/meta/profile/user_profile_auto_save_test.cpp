/*
 * Runs UserProfileAutoSave in an engine whose frames the tests advance by hand, and counts uploads
 * to see when it saves. It has to gather quick changes into one save, but not wait when the player
 * pauses or the object goes away.
 */
#include "meta/profile/user_profile_auto_save.h"

#include <gtest/gtest.h>

#include "engine/frame/engine.h"
#include "meta/support/test_session.h"

namespace grindle {
namespace {

struct AutoSaveTest : testing::Test {
    AutoSaveTest() {
        session.Start();
        // Saved before the counter is attached, so the tests begin at zero with nothing left to
        // write.
        session.User().Save();
        session.uploads.Add(Bind<&Saves::OnSaved>(&saves));
        session.Scope().Inject(saver);
    }
    void Run(double seconds) {
        for (double passed = 0; passed < seconds; passed += 0.1) engine.RunFrame(0.1);
    }
    struct Saves : Live {
        void OnSaved(const std::string&, const PlayerProfileTO&) { ++count; }
        int count = 0;
    } saves;
    TestSession session;
    Engine engine;
    SceneObject& object = engine.Create("saver");
    UserProfileAutoSave& saver = object.Add<UserProfileAutoSave>();
};

TEST_F(AutoSaveTest, SavesOnceForAllThatChangesWithinASecond) {
    Run(3);
    EXPECT_EQ(saves.count, 0);
    // Nine frames of 0.1 make 0.9 seconds since the first change, too short for a save.
    for (int i = 0; i < 9; ++i) {
        session.Profile().SetName("Rosa " + std::to_string(i));
        engine.RunFrame(0.1);
    }
    EXPECT_EQ(saves.count, 0);
    Run(3);
    EXPECT_EQ(saves.count, 1);
}

TEST_F(AutoSaveTest, SavesAtOnceWhenThePlayerLeavesOrTheSessionEnds) {
    session.User().MarkDirty();
    session.pause.Dispatch(PauseResumeOrRestart::Paused);
    EXPECT_EQ(saves.count, 1);
    session.User().MarkDirty();
    object.DestroyNow();
    EXPECT_EQ(saves.count, 2);
}

TEST_F(AutoSaveTest, FollowsAClockThatAServiceTurnsBack) {
    const int64_t now = session.Profile().NowMs();
    session.Profile().Record().dailies.Make().lastFirstWinBonusTime = now - 7000;
    session.Scope().Get<ServerTime>().SetCurrentTime(now / 2);
    engine.RunFrame(0.1);
    // The stored time keeps its distance of 7000 ms from the present instead of ending up in the
    // future.
    EXPECT_EQ(session.Profile().Record().dailies->lastFirstWinBonusTime, now / 2 - 7000);
}

}  // namespace
}  // namespace grindle
