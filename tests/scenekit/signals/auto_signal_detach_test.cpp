/*
 * Checks that signal handlers registered through a detacher are let go together: on request, when
 * their object is destroyed, or when a pool puts it to sleep. The detacher belongs to the object,
 * so asking by component or by object gives the same one. Tests count either the calls that a View
 * hears or the handlers left on the signal.
 */
#include "scenekit/signals/auto_signal_detach.h"

#include <gtest/gtest.h>

#include "engine/frame/engine.h"
#include "foundation/signals/fast_signal.h"
#include "scenekit/pools/sceno_object_pool.h"

namespace grindle {
namespace {

struct View : Component {
    int heard = 0;
    void OnHealth(int) { ++heard; }
    void OnRemoved() { ++heard; }
};

struct AutoSignalDetachTest : testing::Test {
    void Listen(View& view) {
        AutoSignalDetach::Get(view)
            .Add(health, Bind<&View::OnHealth>(&view))
            .Add(removed, Bind<&View::OnRemoved>(&view))
            .Add(removed, Bind<&View::OnRemoved>(&view));
    }
    int Heard(View& view) {
        view.heard = 0;
        health.Dispatch(1);
        removed.Dispatch();
        return view.heard;
    }

    Engine engine;
    Signal<int> health;
    FastSignal<> removed;
};

TEST_F(AutoSignalDetachTest, EndsWithItsObjectOrWhenAsked) {
    View& view = engine.Create("view").Add<View>();
    Listen(view);
    EXPECT_EQ(&AutoSignalDetach::Get(view), &AutoSignalDetach::Get(view.Object()));
    EXPECT_EQ(Heard(view), 3);
    // The detacher still has this handler on its list and will later try to remove what is gone
    // already. That must do no harm to the rest.
    health.Remove(Bind<&View::OnHealth>(&view));  // before the detacher does
    AutoSignalDetach::Get(view).RemoveAll();
    EXPECT_EQ(Heard(view), 0);

    Listen(view);
    view.Object().DestroyNow();
    EXPECT_EQ(removed.Count(), 0);

    // An object that never was active is not told of its end, and lets go all the same.
    SceneObject& closet = engine.Create("closet");
    closet.SetActive(false);
    Listen(closet.Add<View>());
    closet.Destroy();
    engine.RunFrame(0.1);
    EXPECT_EQ(removed.Count(), 0);
}

TEST_F(AutoSignalDetachTest, EndsWhenAPoolPutsItsObjectToSleep) {
    auto& pool = engine.Create("pool").Add<ScenoObjectPool>();
    SceneObject prototype("prototype");  // nothing on it knows of pools
    prototype.Add<View>();
    PooledScenoObject* instance = pool.TryGet(&prototype, nullptr);
    View& view = *instance->Object().Get<View>();
    Listen(view);
    instance->Release();
    // Getting the same instance back shows that view is still the component in use, so silence
    // means that it was detached and not replaced.
    EXPECT_EQ(pool.TryGet(&prototype, nullptr), instance);
    EXPECT_EQ(Heard(view), 0);
}

Signal<> tides;

struct Swimmer : Component {
    void OnEnable() override {
        AutoSignalDetach::Get(*this).Add(tides, Bind<&Swimmer::Swim>(this));
    }
    void Swim() {}
};

TEST_F(AutoSignalDetachTest, EndsWithEachUseAlsoWhenItBeganBeforeThePoolHandedItOut) {
    auto& pool = engine.Create("pool").Add<ScenoObjectPool>();
    SceneObject prototype("prototype");
    prototype.Add<Swimmer>();
    // tides is global, so the test compares with the count found here. Swimmer subscribes in
    // OnEnable, before TryGet returns, and a detacher that started afresh at the handout would
    // lose that entry: the count would grow with each use.
    const size_t before = tides.GetInvocationList().size();
    for (int use = 0; use < 2; ++use) {
        PooledScenoObject* instance = pool.TryGet(&prototype, nullptr);
        EXPECT_EQ(tides.GetInvocationList().size(), before + 1);
        instance->Release();
        EXPECT_EQ(tides.GetInvocationList().size(), before);
    }
}

}  // namespace
}  // namespace grindle
