/*
 * Checks the order in which hooks run on scene objects, and what handles, routines and transforms
 * do as objects move, switch off or end. Diary components write each hook into one static list and
 * then call the function in also, through which a case acts from inside a hook. A case sets up
 * objects, runs frames of 0.1 seconds and compares the lines, so the place of a line shows when
 * the engine got to it. Lines and also are shared by all diaries and must be reset between cases.
 */
#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <vector>

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "foundation/core/errors.h"

namespace grindle {
namespace {

using Lines = std::vector<std::string>;

// Writes down every hook that runs, and does what a test wants done in it.
struct Diary : Component {
    // Static, because lines must outlive the diaries that write them, down to their destroy hooks.
    static inline Lines lines;
    static inline std::function<void(Diary& diary, const std::string& line)> also;

    void Note(const char* hook) {
        const std::string line = Object().name + " " + hook;
        // Written before also runs, since that may add lines of its own or throw.
        lines.push_back(line);
        if (also) also(*this, line);
    }
    void OnCreate() override { Note("create"); }
    void OnWake() override { Note("wake"); }
    void Inject(Container&) override { Note("inject"); }
    void OnInjected() override { Note("injected"); }
    void OnEnable() override { Note("enable"); }
    void OnStart() override { Note("start"); }
    void OnUpdate() override { Note("update"); }
    void OnLateUpdate() override { Note("late"); }
    void OnDisable() override { Note("disable"); }
    void OnDestroy() override { Note("destroy"); }
};

class LifeCycleTest : public testing::Test {
  protected:
    LifeCycleTest() {
        Diary::lines.clear();
        Diary::also = nullptr;
        // A hook that throws becomes a line in the same list, which shows where in the order the
        // failure was reported.
        engine.onError = [](const std::string& where, std::exception_ptr) {
            Diary::lines.push_back(where + " failed");
        };
    }
    // The engine is destroyed after this body and may still run destroy hooks, which must not call
    // a function whose captured locals are gone.
    ~LifeCycleTest() override { Diary::also = nullptr; }

    // A parent "a" with a child "b", each with a diary.
    static std::unique_ptr<SceneObject> Family() {
        auto parent = std::make_unique<SceneObject>("a");
        auto child = std::make_unique<SceneObject>("b");
        parent->Add<Diary>();
        child->Add<Diary>();
        child.release()->SetParent(parent.get());
        return parent;
    }
    void Frame() { engine.RunFrame(0.1); }
    static Lines Taken() { return std::exchange(Diary::lines, {}); }

    Engine engine;
    Container scope;
};

TEST_F(LifeCycleTest, HooksRunInTheirOrder) {
    const struct {
        const char* what;
        std::function<void()> act;
        Lines expected;
    } cases[] = {
        {"an active tree: each step for all of it before the next",
         [&] {
             engine.Place(Family(), nullptr, &scope);
             Frame();
         },
         {"a create", "b create", "a wake", "b wake", "a inject", "b inject", "a injected",
          "b injected", "a enable", "b enable", "a start", "b start", "a update", "b update",
          "a late", "b late"}},
        {"an inactive one wakes when it is made active",
         [&] {
             auto family = Family();
             // Injection does not wait for activity: the lines before the dash include inject and
             // injected, while wake and enable come after it.
             family->SetActive(false);
             SceneObject& object = engine.Place(std::move(family), nullptr, &scope);
             Frame();
             Diary::lines.push_back("-");
             object.SetActive(true);
             Frame();
         },
         {"a create", "b create", "a inject", "b inject", "a injected", "b injected", "-", "a wake",
          "b wake", "a enable", "b enable", "a start", "b start", "a update", "b update", "a late",
          "b late"}},
        {"one that never was active is not told that it ends",
         [&] {
             auto family = Family();
             family->Children()[0]->SetActive(false);
             // Destroy waits for the end of the frame, so a still starts and updates first. The
             // child was off from the beginning and gets create alone, with no farewell for a wake
             // that did not happen.
             engine.Place(std::move(family)).Destroy();
             Frame();
         },
         {"a create", "b create", "a wake", "a enable", "a start", "a update", "a late",
          "a disable", "a destroy"}},
        {"what becomes active in an update starts in the same frame",
         [&] {
             SceneObject& other = engine.Create("b");
             other.SetActive(false);
             other.Add<Diary>();
             // By then the updates are under way: b wakes, starts and joins the late pass of this
             // frame, but has no update in it.
             Diary::also = [&](Diary&, const std::string& line) {
                 if (line == "a update") other.SetActive(true);
             };
             engine.Create("a").Add<Diary>();
             Frame();
         },
         {"b create", "a create", "a wake", "a enable", "a start", "a update", "b wake", "b enable",
          "b start", "a late", "b late"}},
        {"switching a component off and on leaves out what runs once",
         [&] {
             Diary& diary = engine.Create("a").Add<Diary>();
             Frame();
             Taken();
             diary.SetEnabled(false);
             Frame();
             diary.SetEnabled(true);
             Frame();
         },
         {"a disable", "a enable", "a update", "a late"}},
        {"a hook that switches its object off keeps the later ones from running",
         [&] {
             Diary::also = [](Diary& diary, const std::string& line) {
                 if (line == "a wake") diary.Object().SetActive(false);
             };
             engine.Place(Family());
             Frame();
         },
         {"a create", "b create", "a wake"}},
        {"what hooks of a tree add goes its way with it",
         [&] {
             Diary::also = [&](Diary& diary, const std::string& line) {
                 // b arrives during the wake step, gets create and wake at once and then joins the
                 // others for injection.
                 if (line == "a wake") engine.Create("b", &diary.Object()).Add<Diary>();
                 // c arrives while the tree is being injected, so it catches up with four steps
                 // before b gets its injected; its enable waits for the shared step.
                 if (line == "a injected") engine.Create("c", &diary.Object()).Add<Diary>();
             };
             auto object = std::make_unique<SceneObject>("a");
             object->Add<Diary>();
             engine.Place(std::move(object), nullptr, &scope);
         },
         {"a create", "a wake", "b create", "b wake", "a inject", "b inject", "a injected",
          "c create", "c wake", "c inject", "c injected", "b injected", "a enable", "b enable",
          "c enable"}},
        {"one that is added later catches up at once",
         [&] {
             SceneObject& object =
                 engine.Place(std::make_unique<SceneObject>("a"), nullptr, &scope);
             Frame();
             // The object keeps the scope it was placed with, which is how a component added a
             // frame later is injected.
             object.Add<Diary>();
         },
         {"a create", "a wake", "a inject", "a injected", "a enable"}},
        {"moving below an inactive parent and back",
         [&] {
             SceneObject& closet = engine.Create("closet");
             closet.SetActive(false);
             SceneObject& object = engine.Create("a");
             object.Add<Diary>();
             Frame();
             Taken();
             object.SetParent(&closet);
             Frame();
             object.SetParent(nullptr);
         },
         {"a disable", "a enable"}},
        {"a failure stops nothing else; without its services a component stays off",
         [&] {
             Diary::also = [](Diary&, const std::string& line) {
                 // a misses its services and gets no enable or update; b fails in an update, after
                 // which its late hook runs as usual.
                 if (line == "a inject" || line == "b update") throw Error("no");
             };
             engine.Place(Family(), nullptr, &scope);
             Frame();
         },
         {"a create", "b create", "a wake", "b wake", "a inject", "a (Diary) failed", "b inject",
          "b injected", "b enable", "b start", "b update", "b (Diary) failed", "b late"}},
        {"a component may end alone, and its object at once",
         [&] {
             SceneObject& object = engine.Place(Family());
             Frame();
             Taken();
             // Remove waits for the end of the frame, so a still updates and runs late. DestroyNow
             // does not wait: b's last two lines stand in the middle of the frame.
             object.Get<Diary>()->Remove();
             Diary::also = [](Diary& diary, const std::string& line) {
                 if (line == "b update") diary.Object().DestroyNow();
             };
             Frame();
             Frame();
         },
         {"a update", "b update", "b disable", "b destroy", "a late", "a disable", "a destroy"}},
        {"what a farewell moves elsewhere lives on",
         [&] {
             SceneObject& object = engine.Place(Family());
             Frame();
             Taken();
             Diary::also = [](Diary& diary, const std::string& line) {
                 // Disable has run for the whole tree by now. Moved to the top, the child leaves
                 // the ending tree, is enabled again and gets no destroy.
                 if (line == "a destroy") diary.Object().Children()[0]->SetParent(nullptr);
             };
             object.DestroyNow();
             Frame();
         },
         {"a disable", "b disable", "a destroy", "b enable", "b update", "b late"}},
    };
    for (const auto& [what, act, expected] : cases) {
        Diary::also = nullptr;
        act();
        EXPECT_EQ(Taken(), expected) << what;
        // Has to go before DestroyAll: the function may refer to locals of act, and the destroy
        // hooks would call it. The lines they write are thrown away by the second Taken.
        Diary::also = nullptr;
        engine.DestroyAll();
        Taken();
    }
}

TEST_F(LifeCycleTest, HandlesReadNoneOnceTheFrameThatDestroysEnds) {
    SceneObject& object = engine.Place(Family());
    const Weak<SceneObject> child = object.Children()[0];
    const Weak<Diary> diary = object.Get<Diary>();
    object.Destroy();
    EXPECT_TRUE(child && diary);
    Frame();
    EXPECT_FALSE(child || diary);

    SceneObject& late = engine.Create("late");
    const Weak<SceneObject> handle = &late;
    late.DestroyAfter(0.25);
    Frame();
    // Scale 0 holds for as long as this handle is kept, so the next two frames add nothing to the
    // 0.1 seconds passed so far.
    auto stop = engine.time.RequestScale(0);
    Frame();
    Frame();
    EXPECT_TRUE(handle) << "it follows the clock of the game";
    {
        const auto fast = engine.time.RequestScale(2);
        stop = nullptr;
        // At double speed 0.1 seconds count as 0.2, which brings the total to 0.3 and past 0.25.
        Frame();
        EXPECT_FALSE(handle);
    }
    EXPECT_EQ(engine.time.Scale(), 1) << "nobody wants it otherwise";
}

TEST_F(LifeCycleTest, RoutinesEndWithTheActivityOfTheirObject) {
    int steps = 0;
    const auto count = [](int& counter) -> Routine {
        while (true) {
            ++counter;
            co_await NextFrame();
        }
    };
    SceneObject& object = engine.Create("a");
    Diary& diary = object.Add<Diary>();
    // The routine runs up to its first wait right here, which is step 1; the two frames give 2 and
    // 3.
    const TaskletPtr tasklet = diary.StartRoutine(count(steps));
    Frame();
    diary.SetEnabled(false);
    Frame();
    EXPECT_EQ(steps, 3) << "a component that is switched off keeps its routines";
    object.SetActive(false);
    EXPECT_TRUE(tasklet->Finished());
    // On an inactive object the routine is finished before its first step, as the unchanged count
    // shows.
    EXPECT_TRUE(diary.StartRoutine(count(steps))->Finished());
    EXPECT_EQ(steps, 3);
}

TEST(SceneObjectTest, MovesThroughTheTree) {
    Engine engine;
    SceneObject& top = engine.Create("top");
    SceneObject& first = engine.Create("first", &top);
    SceneObject& second = engine.Create("second", &top);
    // The turn has unit length, 0.36 + 0.64 = 1. With turn and scale, keeping a place in the
    // world, as SetParent does by default, differs from keeping the local values, as it does when
    // given false.
    top.transform.SetLocal({{1, 2, 3}, glm::quat(0.6f, 0, 0.8f, 0), glm::vec3(2)});
    second.SetSiblingIndex(0);
    EXPECT_EQ(first.SiblingIndex(), 1u);

    SceneObject& other = engine.Create("other");
    other.transform.SetPosition({4, 5, 6});
    other.SetParent(&first);
    EXPECT_NEAR(glm::length(other.transform.Position() - glm::vec3(4, 5, 6)), 0, 1e-5);
    EXPECT_EQ(other.transform.Scale(), glm::vec3(1));
    other.SetParent(nullptr, false);
    EXPECT_EQ(other.transform.Position(), other.transform.Local().position);
    EXPECT_THROW(top.SetParent(&first), Error);
}

}  // namespace
}  // namespace grindle
