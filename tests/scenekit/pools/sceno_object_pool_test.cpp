/*
 * Checks how a pool copies a prototype, hands the copies out, puts them to sleep and gives them
 * out again. The fixture holds an engine with one pool and a prototype that carries a Bubble; the
 * tests take instances, release them and step frames by hand where an outcome has to wait for one.
 * Components write what happens to them into the shared list, so the order of their lifecycle
 * calls can be compared as a whole. The last three tests follow particle effects, which go back
 * without a call to Release.
 */
#include "scenekit/pools/sceno_object_pool.h"

#include <gtest/gtest.h>

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "scenekit/pools/poolable.h"
#include "scenekit/signals/auto_signal_detach.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

std::vector<std::string> events;
using Events = std::vector<std::string>;

struct Bubble : Component, IPoolableScenoObject {
    void OnWake() override { events.push_back("wake"); }
    void OnStart() override { events.push_back("start"); }
    void OnPoolAwake() override { events.push_back("taken"); }
    // Releases again from inside its own release. The nested call must come to nothing: if it
    // started another round, this method would be entered again and again, and the tests would see
    // more than one "slept".
    void OnPoolSleep() override {
        events.push_back("slept");
        Object().Get<PooledScenoObject>()->Release();  // is on its way there already
    }
};

class ScenoObjectPoolTest : public testing::Test {
  protected:
    ScenoObjectPoolTest() {
        prototype.Add<Bubble>();
        // The list outlives the single test, so it is emptied here, after the prototype has its
        // component, and then holds just what the test itself causes.
        events.clear();
    }
    PooledScenoObject* Take() { return pool.TryGet(&prototype, nullptr); }
    PrototypePool& Prototypes() { return *pool.GetOrCreatePool(prototype); }

    Engine engine;
    ScenoObjectPool& pool = engine.Create("pool").Add<ScenoObjectPool>();
    SceneObject prototype{"bubble"};
};

TEST_F(ScenoObjectPoolTest, GivesSleepersOutAgainWithANewUid) {
    PooledScenoObject* first = Take();
    const uint32_t uid = first->Uid;
    EXPECT_EQ(first->Object().Parent(), &pool.Object());
    first->Release();
    first->Release();  // does nothing
    EXPECT_FALSE(first->Object().Active());
    EXPECT_EQ(Prototypes().AsleepCount(), 1);

    SceneObject& parent = engine.Create("parent");
    parent.transform.SetLocal({{1, 0, 0}, glm::quat(1, 0, 0, 0), glm::vec3(2)});
    EXPECT_EQ(pool.TryGet(&prototype, &parent, {1, 1, 1}, glm::quat(0, 0, 1, 0), true, false),
              first);
    // The local place goes through the parent: (1, 0, 0) + 2 * (1, 1, 1) = (3, 2, 2). The half
    // turn about y turns the instance and does not move it.
    EXPECT_EQ(first->Object().transform.Position(), glm::vec3(3, 2, 2));
    EXPECT_EQ(first->Object().transform.Scale(), glm::vec3(1));
    EXPECT_GT(first->Uid, uid);
    // One "wake" for two uses, as the sleeper is reused and not made anew, and one "slept" for two
    // calls of Release and the nested one.
    EXPECT_EQ(events, (Events{"wake", "taken", "slept", "taken"}));
    EXPECT_EQ(pool.TryGet(nullptr, &parent), nullptr);

    // An instance that was destroyed in its sleep is passed over.
    first->Release();
    first->Object().DestroyNow();
    EXPECT_NE(Take(), first);
}

struct Guest : Component {
    void Inject(Container&) override { events.push_back("injected"); }
    void OnEnable() override { events.push_back("enabled"); }
};
struct Hotel : ScenoObjectPool {
    Container* Scope() const override { return scope.get(); }
    std::shared_ptr<Container> scope = std::make_shared<Container>();
};

TEST_F(ScenoObjectPoolTest, InstancesHaveTheirServicesBeforeTheyWork) {
    SceneObject guest("guest");
    guest.Add<Guest>();
    engine.Create("hotel").Add<Hotel>().TryGet(&guest, nullptr);
    EXPECT_EQ(events, (Events{"injected", "enabled"}));
}

TEST_F(ScenoObjectPoolTest, KeepsTheLimitsOfThePrototype) {
    auto& settings = prototype.Add<PoolingSettings>();
    // With three instances out, a fourth is refused; of three released ones, a single one may
    // sleep. The first to come back gets that place, which is why the last take returns taken[0].
    settings.MaxCreateSize = 3;
    settings.MaxPoolSize = 1;
    settings.SimulateAwakeStart = true;
    PooledScenoObject* taken[] = {Take(), Take(), Take()};
    engine.RunFrame(0.1);
    EXPECT_EQ(taken[0]->Object().Get<PoolingSettings>(), nullptr);
    EXPECT_EQ(Take(), nullptr);
    for (PooledScenoObject* each : taken) each->Release();
    EXPECT_EQ(Prototypes().AsleepCount(), 1);
    // The two surplus instances still count as created until the next frame, which brings the
    // count from 3 down to 1.
    EXPECT_EQ(Prototypes().CreatedCount(), 3);
    engine.RunFrame(0.1);
    EXPECT_EQ(Prototypes().CreatedCount(), 1);
    events.clear();
    EXPECT_EQ(Take(), taken[0]);
    EXPECT_EQ(events, (Events{"wake", "start", "taken"}));
}

TEST_F(ScenoObjectPoolTest, PrePoolsUpToACountOrThatMany) {
    // The last argument caps the total, and 0 sets no cap: first 3 are made, then 2 of the wanted
    // 5 because the cap is 5, then 2 more, which makes 7.
    pool.PrePool(&prototype, 3, 0);
    pool.PrePool(&prototype, 5, 5);
    EXPECT_EQ(Prototypes().CreatedCount(), 5);
    pool.PrePool(&prototype, 2, 0);
    EXPECT_EQ(Prototypes().AsleepCount(), 7);
    EXPECT_EQ(events.back(), "wake") << "they are not told that they sleep";
}

TEST_F(ScenoObjectPoolTest, AnInstanceWithoutTheWantedComponentGoesBack) {
    const auto take = [&] { return pool.TryGetC(prototype.Get<Bubble>(), &pool.Object()); };
    EXPECT_EQ(pool.TryGetC<Bubble>(nullptr, &pool.Object()), nullptr);
    Bubble* bubble = take();
    ASSERT_TRUE(bubble);
    auto* instance = bubble->Object().Get<PooledScenoObject>();
    bubble->Remove();
    engine.RunFrame(0.1);
    instance->Release();

    CapturedLog log;
    EXPECT_EQ(take(), nullptr);
    EXPECT_EQ(log.Take(), "Missing component Bubble in bubble\n");
    EXPECT_FALSE(instance->Alive);
}

TEST_F(ScenoObjectPoolTest, WhatNoPoolTakesBackIsDestroyed) {
    SceneObject& orphan = Take()->Object();
    // Without a parent the orphan survives the end of the pool's object. The shared pointer keeps
    // the PrototypePool itself alive beyond that, and asking it for an instance then throws.
    orphan.SetParent(nullptr);
    const std::shared_ptr<PrototypePool> left = pool.GetOrCreatePool(prototype);
    pool.Object().DestroyNow();
    EXPECT_THROW(left->TryGet(prototype, nullptr, {}, {}), Error);
    SceneObject& stranger = engine.Create("stranger", &engine.Create("top"));

    CapturedLog log;
    const Weak<SceneObject> handles[] = {&orphan, &stranger};
    for (const auto& handle : handles) PooledScenoObject::Release(handle.Get());
    engine.RunFrame(0.1);
    EXPECT_FALSE(handles[0] || handles[1]);
    EXPECT_EQ(log.Take(), "Tried to release ScenoObject not in pool - top/stranger\n");
}

TEST_F(ScenoObjectPoolTest, EffectsReturnWhenTheirLastParticleIsGone) {
    SceneObject effect("effect");
    auto& system = effect.Add<ParticleSystem>();
    system.style = {.looping = true, .rate = 20, .lifetime = 0.25f};
    PooledParticle* particle = pool.TryGetParticle(&effect, &pool.Object());
    const auto* instance = particle->Object().Get<PooledScenoObject>();
    // Two seconds are far more than a particle's 0.25 s, yet a looping system keeps the effect
    // out. After Stop, particles may live on for up to 0.25 s: still there after one frame of 0.1
    // s, gone after three.
    for (int i = 0; i < 20; ++i) engine.RunFrame(0.1);
    EXPECT_TRUE(instance->Alive);
    particle->Stop();
    engine.RunFrame(0.1);
    EXPECT_TRUE(instance->Alive);
    engine.RunFrame(0.1);
    engine.RunFrame(0.1);
    EXPECT_FALSE(instance->Alive);
    EXPECT_EQ(pool.TryGetParticle(&effect, &pool.Object()), particle);
    EXPECT_TRUE(particle->Object().Get<ParticleSystem>()->Playing());
}

TEST_F(ScenoObjectPoolTest, EffectsDoNotWaitForPartsThatAreSwitchedOff) {
    SceneObject effect("effect");
    effect.Add<ParticleSystem>().style = {.duration = 0.1f, .burst = 1, .lifetime = 0.1f};
    auto* part = new SceneObject("part");
    part->SetParent(&effect);
    // This part loops and would hold the effect back for good if it counted while switched off.
    // The root itself is done after about 0.2 s, well within the five frames.
    part->Add<ParticleSystem>().style = {.looping = true};
    for (int use = 0; use < 2; ++use) {
        PooledParticle* particle = pool.TryGetParticle(&effect, &pool.Object());
        particle->Object().Children()[0]->SetActive(false);
        for (int i = 0; i < 5; ++i) engine.RunFrame(0.1);
        EXPECT_FALSE(particle->Object().Get<PooledScenoObject>()->Alive) << use;
    }
}

TEST_F(ScenoObjectPoolTest, EffectsWaitForPartsThatAreSwitchedOnLater) {
    SceneObject effect("effect");
    auto* part = new SceneObject("part");
    part->SetParent(&effect);
    part->SetActive(false);
    part->Add<ParticleSystem>().style = {.duration = 0.1f, .burst = 1, .lifetime = 0.5f};
    PooledParticle* particle = pool.TryGetParticle(&effect, &pool.Object());
    particle->Object().Children()[0]->SetActive(true);
    const auto* instance = particle->Object().Get<PooledScenoObject>();
    for (int i = 0; i < 3; ++i) engine.RunFrame(0.1);
    EXPECT_TRUE(instance->Alive);
    for (int i = 0; i < 5; ++i) engine.RunFrame(0.1);
    EXPECT_FALSE(instance->Alive);
}

}  // namespace
}  // namespace grindle
