/*
 * Tries the helpers for object trees on a root R with the children A and B, where A holds A1:
 * searching, moving, hiding and destroying. The last test turns on the validation of signals,
 * which uses the path in the tree to name a subscriber that is not active.
 */
#include "scenekit/objects/sceno_object_utils.h"

#include <gtest/gtest.h>

#include "engine/frame/engine.h"
#include "foundation/signals/signal.h"
#include "scenekit/signals/signal_validation.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

struct Mark : Component {
    void OnEvent() {}
};

struct ScenoObjectUtilsTest : testing::Test {
    std::string Names(const std::vector<SceneObject*>& objects) {
        std::string names;
        for (const SceneObject* object : objects) names += object->name + " ";
        return names;
    }

    Engine engine;
    SceneObject& r = engine.Create("R");
    SceneObject& a = engine.Create("A", &r);
    SceneObject& a1 = engine.Create("A1", &a);
    SceneObject& b = engine.Create("B", &r);
};

TEST_F(ScenoObjectUtilsTest, FindsItsWayInTheTree) {
    // The list goes depth first through all descendants and leaves out R itself.
    EXPECT_EQ(Names(GetChildren(r)), "A A1 B ");
    EXPECT_EQ(r.FindInChildren("B"), &b);
    EXPECT_EQ(r.FindInChildren("R"), nullptr);
    EXPECT_EQ(GetHierarchicalPath(a1), "R/A/A1");
    Mark& mark = AddMissingComponent<Mark>(a);
    EXPECT_EQ(&AddMissingComponent<Mark>(a), &mark);
    EXPECT_EQ(GetComponentInParents<Mark>(a1, false), &mark);
    EXPECT_EQ(GetComponentInParents<Mark>(a, false), nullptr);
    EXPECT_EQ(GetComponentInParents<Mark>(a, true), &mark);

    Mark& below = a1.Add<Mark>();
    std::vector<Mark*> marks;
    r.FindAll(marks);
    EXPECT_EQ(marks, (std::vector<Mark*>{&mark, &below}));
    a.SetActive(false);
    // A1 counts as inactive too because its parent is off, so neither mark is found by default.
    EXPECT_EQ(r.FindFirst<Mark>(), nullptr);
    EXPECT_EQ(engine.scenes.FindFirst<Mark>(), nullptr);
    EXPECT_EQ(r.FindFirst<Mark>(SceneObject::Search::All), &mark);
}

TEST_F(ScenoObjectUtilsTest, HidesMovesAndDestroys) {
    r.transform.SetPosition({1, 2, 3});
    SetParentLocal(b, a);
    // B keeps its zero offset under A and so stands where R was moved.
    EXPECT_EQ(b.transform.Position(), glm::vec3(1, 2, 3));
    // R has no parent and stays active, while B has one and is both hidden and handed to R.
    HideIfParented(&r);
    HideIfParented(&b, &r);
    HideIfParented(static_cast<Component*>(nullptr));
    EXPECT_TRUE(r.ActiveSelf());
    EXPECT_FALSE(b.ActiveSelf());
    EXPECT_EQ(b.Parent(), &r);
    SetAllActive(true, std::vector<SceneObject*>{nullptr, &b});
    EXPECT_TRUE(b.ActiveSelf());
    SetLayerAndChildLayers(&r, 11);
    EXPECT_EQ(a1.layer, 11);

    DestroyChildren(&a);
    // Without the true, destruction waits for a frame, so A1 is still listed; with it the children
    // are gone at once.
    EXPECT_EQ(a.Children().size(), 1u);
    DestroyChildren(&r, true);
    EXPECT_EQ(r.Children().size(), 0u);
    engine.RunFrame(0.1);
    EXPECT_EQ(engine.scenes.Current().Objects().size(), 1u);
}

TEST_F(ScenoObjectUtilsTest, SignalsReportSubscribersThatAreNotActive) {
    EnableSignalValidation();
    CapturedLog log;
    Signal<> event;
    Mark& mark = a1.Add<Mark>();
    event.Add(Bind<&Mark::OnEvent>(&mark));
    EXPECT_EQ(log.Take(), "");
    event.RemoveAll();
    a.SetActive(false);
    event.Add(Bind<&Mark::OnEvent>(&mark));
    EXPECT_NE(log.Take().find("disabled in hierachy. @ R/A/A1."), std::string::npos);
    // The hooks are static and would outlive this test. The checks above use EXPECT, which carries
    // on after a failure, so a failed check does not skip this reset.
    BaseSignal::DebugPreAdd = nullptr;
    BaseSignal::DebugPreDispatch = nullptr;
}

}  // namespace
}  // namespace grindle
