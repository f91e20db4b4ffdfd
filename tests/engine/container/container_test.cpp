/*
 * Checks how containers find, make, inject and end services, with types that write to one shared
 * list of events. Profile and Rewards need each other, and Watch is a component whose event tells
 * whether its settings were there when it was enabled. The fixture builds an app scope and a
 * session scope below it, each standing on its own object of one engine. Tests bind in one scope,
 * ask through either, and compare addresses or the order of events.
 */
#include "engine/container/container.h"

#include <gtest/gtest.h>

#include "engine/frame/engine.h"

namespace grindle {
namespace {

std::vector<std::string> events;
using Events = std::vector<std::string>;

struct IClock {
    virtual ~IClock() = default;
};
struct Settings {
    int volume = 3;
};
struct Profile : IClock {
    Settings* settings = nullptr;
    struct Rewards* rewards = nullptr;

    ~Profile() override { events.push_back("profile ends"); }
    void Inject(Container& scope) {
        events.push_back("profile");
        scope.Get(settings);
        scope.Find(rewards);
    }
};
struct Rewards {
    Profile* profile = nullptr;
    ~Rewards() { events.push_back("rewards end"); }
    void Inject(Container& scope) {
        events.push_back("rewards");
        scope.Get(profile);
    }
    void OnInjected() { events.push_back("rewards done"); }
};
struct Watch : Component, IClock {
    Settings* settings = nullptr;
    void Inject(Container& scope) override { scope.Get(settings); }
    void OnEnable() override { events.push_back(settings ? "watch runs" : "watch lacks settings"); }
};

class ContainerTest : public testing::Test {
  protected:
    // Services and locals of the last test still write events while they are torn down, so the
    // shared list has to be emptied here.
    ContainerTest() { events.clear(); }

    // Declared first so that it is destroyed last: both scopes stand on its objects.
    Engine engine;
    std::shared_ptr<Container> app = std::make_shared<Container>(nullptr, &engine.Create("app"));
    std::shared_ptr<Container> session =
        std::make_shared<Container>(app, &engine.Create("session"));
};

TEST_F(ContainerTest, NearestBindingWinsAndOwnsItsService) {
    Settings far, near;
    const Rewards rewards;
    app->BindInstance(far);
    app->BindSingle<Profile>();
    session->BindInstance(near);
    EXPECT_EQ(&session->Get<Settings>(), &near);
    EXPECT_EQ(&app->Get<Settings>(), &far);
    EXPECT_EQ(&session->Get<const Settings>(), &near);
    session->BindInstance<const Rewards>(rewards);
    EXPECT_EQ(session->Find<const Rewards>(), &rewards);
    // Asked for through the session, the profile still gets far: it is injected from app, where it
    // is bound, and not from the scope that asked.
    EXPECT_EQ(session->Get<Profile>().settings, &far);
    EXPECT_EQ(&session->Get<Profile>(), &app->Get<Profile>());
    // The session has a binding for const Rewards, which does not answer a request for the mutable
    // type.
    EXPECT_EQ(session->Find<Rewards>(), nullptr);
    EXPECT_THROW(session->Get<Rewards>(), Error);
}

TEST_F(ContainerTest, ServicesAreMadeWhenAskedForOrWhenEager) {
    Settings settings;
    app->Install([&] {
        // Eager takes effect once the function given to Install has returned, so the binding of
        // settings may follow further down.
        app->BindSingle<Rewards>().Eager();
        app->BindSingle<Profile>().As<IClock>();
        app->BindInstance(settings);
        EXPECT_EQ(events, Events{});
    });
    // Two services need each other: the profile gets rewards that are still being injected.
    EXPECT_EQ(events, (Events{"rewards", "profile", "rewards done"}));
    EXPECT_EQ(app->Get<Profile>().rewards, &app->Get<Rewards>());
    EXPECT_EQ(&app->Get<IClock>(), &app->Get<Profile>());

    events.clear();
    app.reset();
    EXPECT_EQ(events, Events{}) << "the session still needs them";
    session.reset();
    EXPECT_EQ(events, (Events{"profile ends", "rewards end"}));
}

TEST_F(ContainerTest, FunctionsMakeServicesOnceOrEachTime) {
    int made = 0;
    const auto make = [&](Container&) {
        ++made;
        return std::make_unique<Settings>();
    };
    app->BindSingle<Settings>(make);
    EXPECT_EQ(&app->Get<Settings>(), &session->Get<Settings>());
    EXPECT_EQ(made, 1);
    session->BindEach<Settings>(make);
    EXPECT_NE(&session->Get<Settings>(), &session->Get<Settings>());
    // One from the app's single binding, and one for each of the two calls to the session's.
    EXPECT_EQ(made, 3);

    // A service that failed is asked again; one that needs itself always fails.
    bool fails = true;
    app->BindSingle<Profile>([&](Container& scope) {
        // Asking for itself while it is being made throws, and the failed attempt leaves nothing
        // behind that would block the second one.
        if (fails) scope.Get<Profile>();
        return std::make_unique<Profile>();
    });
    EXPECT_THROW(app->Get<Profile>(), Error);
    fails = false;
    EXPECT_TRUE(app->Find<Profile>());
}

TEST_F(ContainerTest, ComponentsStandOnTheScopesObjectAndAreInjectedBeforeTheyRun) {
    Settings settings;
    app->BindInstance(settings);
    session->BindComponent<Watch>().As<IClock>();
    Watch& watch = session->Get<Watch>();
    EXPECT_EQ(static_cast<IClock*>(&watch), session->Find<IClock>());
    EXPECT_EQ(watch.Object().Parent()->name, "session");
    EXPECT_EQ(watch.settings, &settings);
    // Later components of an injected object are injected, too; those of others have to ask for it.
    watch.Object().Add<Watch>();
    session->CreateObject("more").Add<Watch>();
    EXPECT_EQ(events, (Events{"watch runs", "watch runs", "watch runs"}));

    SceneObject& other = engine.Create("other");
    Watch& late = engine.Create("child", &other).Add<Watch>();
    // The child was made by the engine without a scope; injecting its parent reaches it.
    session->Inject(other);
    EXPECT_EQ(late.settings, &settings);
}

}  // namespace
}  // namespace grindle
