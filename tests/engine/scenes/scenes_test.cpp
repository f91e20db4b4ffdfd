/*
 * Replaces one scene by another and compares the exact order in which objects end, the unloading
 * is reported and new objects are created and wake. Witness components and the Report write into
 * one shared list, which is cleared just before the change so that it holds nothing of the first
 * scene's start.
 */
#include "engine/scenes/scenes.h"

#include <gtest/gtest.h>

#include "engine/frame/engine.h"

namespace grindle {
namespace {

std::vector<std::string> events;

struct Witness : Component {
    void Note(const char* what) { events.push_back(Object().name + what); }
    void OnCreate() override { Note(" created"); }
    // Looks up an object of the same new scene, which shows that the whole tree is in place before
    // its first object wakes.
    void OnWake() override {
        Note(GetEngine().scenes.Find("/hud/score") ? " wakes and finds the score" : " wakes");
    }
    void OnDestroy() override { Note(" ends"); }
};

struct Report : Live {
    SceneObject* layer;
    // Kept objects outlive the scene, so what they hold for it is cleared here, after the scene's
    // own objects have ended.
    void OnUnloaded(const Scene& scene) {
        events.push_back(scene.name + " unloaded");
        for (SceneObject* child : layer->Children()) child->Destroy();
    }
};

TEST(ScenesTest, OldOnesEndAndAreReportedBeforeTheNewOneWakes) {
    Engine engine;
    const auto scene = [](std::string_view first, std::string_view second) {
        return [=] {
            auto tree = std::make_unique<SceneObject>("scene");
            for (const std::string_view name : {first, second}) {
                auto object = std::make_unique<SceneObject>(name);
                object->Add<Witness>();
                // The parent owns the object from here on, so the unique_ptr has to let go of it.
                object.release()->SetParent(tree.get());
            }
            return tree;
        };
    };
    engine.scenes.Add("Menu", scene("shop", "heroes"));
    engine.scenes.Add("Level", [&] {
        // The second child is "hud", which gives the score the path /hud/score that the witnesses
        // look for.
        auto tree = scene("floor", "hud")();
        (new SceneObject("score"))->SetParent(tree->Children()[1]);
        return tree;
    });

    SceneObject& ui = engine.Create("ui");
    engine.scenes.Keep(ui);
    Report report;
    report.layer = &ui;
    engine.scenes.Unloaded.Add(Bind<&Report::OnUnloaded>(&report));

    engine.scenes.Load("Menu");
    engine.RunFrame(0.1);
    EXPECT_EQ(engine.scenes.Current().name, "Menu");
    EXPECT_EQ(engine.scenes.Current().Objects().size(), 2u);
    engine.Create("old widget", &ui).Add<Witness>();
    // Without a parent it belongs to the current scene and ends with it, unlike the widget under
    // the kept ui.
    engine.Create("doomed").Add<Witness>();
    events.clear();

    const auto load = engine.scenes.Load("Level");
    // Load only asks for the change; the next frame carries it out.
    EXPECT_FALSE(load->Finished());
    engine.RunFrame(0.1);
    EXPECT_TRUE(load->Finished());
    EXPECT_EQ(events, (std::vector<std::string>{"shop ends", "heroes ends", "doomed ends",
                                                "Menu unloaded", "old widget ends", "floor created",
                                                "hud created", "floor wakes and finds the score",
                                                "hud wakes and finds the score"}));
    EXPECT_EQ(engine.scenes.Current().index, 1);
    EXPECT_TRUE(engine.scenes.Find("/ui"));
    EXPECT_THROW(engine.scenes.Load("Nowhere"), Error);
    events.clear();
}

}  // namespace
}  // namespace grindle
