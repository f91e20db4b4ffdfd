/*
 * Checks how Scopes makes the containers of app, session and scene on demand and lets them go. The
 * installers of the fixture count: one the attempts to install the app, the other the sessions
 * through the ticket number. Asking for a session also makes the app if there is none.
 */
#include "app/scopes/scopes.h"

#include <gtest/gtest.h>

#include "engine/frame/engine.h"

namespace grindle {
namespace {

struct Ticket {
    int number;
};

class ScopesTest : public testing::Test {
  protected:
    Engine engine;
    int installs = 0;
    bool broken = false;
    Ticket ticket{0};
    Scopes scopes{engine,
                  [this](Container&) {
                      ++installs;
                      if (broken) throw Error("no configuration");
                  },
                  [this](Container& scope) {
                      ++ticket.number;
                      scope.BindInstance(ticket);
                  }};
};

TEST_F(ScopesTest, ARestartKeepsTheAppAndMakesANewSession) {
    const std::shared_ptr<Container> session = scopes.Session();
    EXPECT_TRUE(scopes.HasApp());
    EXPECT_EQ(session->Parent(), scopes.App());
    EXPECT_EQ(scopes.Session(), session);
    // The session has a runner of its own and does not borrow the one of its parent.
    EXPECT_NE(&session->Get<ITaskletRunner>(), &scopes.App()->Get<ITaskletRunner>());

    scopes.StopSession();
    EXPECT_TRUE(scopes.HasSession()) << "until the frame has ended";
    engine.RunFrame(0.02);
    EXPECT_FALSE(scopes.HasSession());
    EXPECT_NE(scopes.Session(), session);
    EXPECT_EQ(scopes.Session()->Get<Ticket>().number, 2);
    EXPECT_EQ(installs, 1);
}

TEST_F(ScopesTest, AnInstallerThatThrowsLeavesNoHalfAScope) {
    broken = true;
    EXPECT_THROW(scopes.Session(), Error);
    EXPECT_FALSE(scopes.HasApp());
    broken = false;
    scopes.Session();
    // The count goes up before the throw, so the failed attempt is the first and the repeated one
    // the second.
    EXPECT_EQ(installs, 2);
}

TEST_F(ScopesTest, WhoLoadsASceneAddsToItsScopeOnce) {
    struct Loader : Live {
        Ticket own{7};
        void Add(Container& scope) { scope.BindInstance(own); }
    } loader;
    scopes.SceneLoadedExtraLoaders.Add(Bind<&Loader::Add>(&loader));
    const auto open = [&](const char* name) {
        return scopes.OpenScene(engine.Create(name), [](Container&) {})->Get<Ticket>().number;
    };
    // The loader's ticket hides the session's in the first scene. It is used up by that, so the
    // second scene finds number 1 in its parent.
    EXPECT_EQ(open("first"), 7);
    EXPECT_EQ(open("second"), 1) << "the session's";
}

}  // namespace
}  // namespace grindle
