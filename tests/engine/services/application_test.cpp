/*
 * Feeds window events to an engine and checks what its application tells a listener about pausing
 * and quitting.
 */
#include "engine/services/application.h"

#include <gtest/gtest.h>

#include "engine/frame/engine.h"

namespace grindle {
namespace {

struct Witness : Live {
    std::string heard;
    SceneObject* object = nullptr;
    void OnPaused(bool paused) { heard += paused ? "paused " : "resumed "; }
    // Reads the object's name, so the objects must still exist when quitting is announced.
    void OnQuitting() { heard += "quits with " + object->name; }
};

TEST(ApplicationTest, TellsWhatTheDeviceDoesToIt) {
    // Declared outside the block because it has to outlive the engine, which may call it until its
    // end.
    Witness witness;
    {
        Engine engine;
        witness.object = &engine.Create("hud");
        engine.application.Paused.Add(Bind<&Witness::OnPaused>(&witness));
        engine.application.Quitting.Add(Bind<&Witness::OnQuitting>(&witness));
        using Kind = WindowEvent::Kind;
        // Both events arrive in one frame and must be told in this order.
        engine.input.incoming = {{.kind = Kind::Paused}, {.kind = Kind::Resumed}};
        engine.RunFrame(0.1);
        EXPECT_FALSE(engine.application.QuitAsked());
        engine.input.incoming = {{.kind = Kind::Quit}};
        engine.RunFrame(0.1);
        EXPECT_TRUE(engine.application.QuitAsked());
    }
    EXPECT_EQ(witness.heard, "paused resumed quits with hud");
}

}  // namespace
}  // namespace grindle
