#include <gtest/gtest.h>

#include <stdexcept>
#include <string>
#include <vector>

#include "engine/frame/engine.h"

namespace grindle {
namespace {

// Writes down every hook that runs, and runs what a test put into it.
struct Diary : Component {
    static inline std::vector<std::string> lines;
    static inline std::function<void(Diary&, std::string_view hook)> also;

    void Note(std::string_view hook) {
        lines.push_back(Object().name + " " + std::string(hook));
        if (also) also(*this, hook);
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

using Lines = std::vector<std::string>;

class LifeCycleTest : public testing::Test {
  protected:
    LifeCycleTest() {
        Diary::lines.clear();
        Diary::also = nullptr;
        engine.onError = [](const std::string& where, std::exception_ptr) {
            Diary::lines.push_back(where + " failed");
        };
    }
    ~LifeCycleTest() override { Diary::also = nullptr; }

    static Lines Taken() { return std::exchange(Diary::lines, {}); }
    Lines Frame() {
        engine.RunFrame(0.1);
        return Taken();
    }

    Engine engine;
};

TEST_F(LifeCycleTest, ActiveObjectGoesThroughItsHooksInOrder) {
    SceneObject& object = engine.Create("a");
    Diary& diary = object.Add<Diary>();
    EXPECT_EQ(Taken(), (Lines{"a create", "a wake", "a enable"}));
    EXPECT_EQ(Frame(), (Lines{"a start", "a update", "a late"}));
    EXPECT_EQ(Frame(), (Lines{"a update", "a late"}));
    diary.SetEnabled(false);
    EXPECT_EQ(Frame(), (Lines{"a disable"}));
    diary.SetEnabled(true);
    EXPECT_EQ(Frame(), (Lines{"a enable", "a update", "a late"}));
    object.Destroy();
    EXPECT_EQ(Frame(), (Lines{"a update", "a late", "a disable", "a destroy"}));
    EXPECT_EQ(Frame(), Lines{});
}

}  // namespace
}  // namespace grindle
