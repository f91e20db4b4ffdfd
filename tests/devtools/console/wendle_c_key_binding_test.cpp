/*
 * Sends key events through whole engine frames and counts which bound callbacks run. The fixture
 * binds the console and its key binding in a container, while each test decides whether this is a
 * developer run before it fetches the binding. The counters tell apart a key alone, a combination,
 * a held key and a released one, so a press that sets off too much shows as clearly as one that
 * does nothing.
 */
#include "devtools/console/wendle_c_key_binding.h"

#include <gtest/gtest.h>

#include "devtools/console/wendle_console.h"
#include "devtools/gui/dev_gui.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/services/device.h"
#include "foundation/core/errors.h"
#include "foundation/platform/packed_resources.h"
#include "support/environment.h"

namespace grindle {
namespace {

struct Counter : Live {
    void Count() { ++count; }
    int count = 0;
};

class KeyBindingTest : public testing::Test {
  protected:
    KeyBindingTest() {
        app.BindInstance(engine);
        app.BindInstance<Device>(device);
        app.BindInstance<const ResourceStore>(resources);
        app.BindSingle<DevGui>();
        app.BindSingle<WendleConsole>();
        app.BindSingle<WendleCKeyBinding>();
    }
    void Press(Key key) { Change(WindowEvent::Kind::KeyDown, key); }
    void Release(Key key) { Change(WindowEvent::Kind::KeyUp, key); }
    void Change(WindowEvent::Kind kind, Key key) {
        // The event only waits in the queue; it takes effect in the frames that follow. More than
        // one frame is run, so an action that wrongly repeats while the key stays down would be
        // counted too.
        engine.input.incoming.push_back({.kind = kind, .key = key});
        Frames(3);
    }
    void Frames(int count) {
        for (int i = 0; i < count; ++i) engine.RunFrame(1 / 60.0);
    }
    // Two callbacks made for the same counter count as equal, which is how Unbind below finds a
    // binding by a newly made one.
    static Callback<> Count(Counter& counter) { return Bind<&Counter::Count>(&counter); }

    const PackedResources resources;
    RecordedDevice device;
    Engine engine;
    // Declared after the objects it refers to, so that it is destroyed before them.
    Container app;
    Counter alone, together, held, up;
};

TEST_F(KeyBindingTest, TheLongerCombinationWins) {
    const Environment developer(std::map<std::string, std::string>{{"GRINDLE_DEBUG", "1"}});
    auto& keys = app.Get<WendleCKeyBinding>();
    // The last argument gives another combination for the same action.
    keys.BindDown({Key::LeftControl, Key::A}, Count(together), "both",
                  {{Key::RightControl, Key::A}});
    keys.BindDown({Key::A}, Count(alone));
    keys.BindHold({Key::A}, Count(held));
    keys.BindUp({Key::A}, Count(up));
    Press(Key::LeftControl);
    Press(Key::A);
    // While Control is down, A belongs to the combination and the binding of A alone stays silent.
    // Holding is not affected by this, as the next line shows.
    EXPECT_EQ(std::tuple(together.count, alone.count, up.count), std::tuple(1, 0, 0));
    EXPECT_GT(held.count, 0);
    Release(Key::LeftControl);
    EXPECT_EQ(alone.count, 0) << "it has to be pressed anew";
    Release(Key::A);
    EXPECT_EQ(up.count, 1);
    Press(Key::A);
    Release(Key::A);
    EXPECT_EQ(std::tuple(together.count, alone.count, up.count), std::tuple(1, 1, 2));

    EXPECT_EQ(keys.Map(false).back(), "DOWN LeftControl+A = both");
    // The full map has one more line, for the combination with the right Control key.
    EXPECT_EQ(keys.Map(true).size(), keys.Map(false).size() + 1);
    keys.Unbind(Count(together));
    // Five lines less two: unbinding removes the action together with its other combination.
    EXPECT_EQ(keys.Map(true).size(), 3u);
    EXPECT_THROW(keys.BindDown({}, Count(alone)), ArgumentError);
    // When this answers false a press sets off nothing, so the count stays at 1.
    keys.CanTriggerHandle = [] { return false; };
    Press(Key::A);
    EXPECT_EQ(alone.count, 1);
}

// The same binding without GRINDLE_DEBUG being set: binding is allowed and does no harm, but the
// key has no effect.
TEST_F(KeyBindingTest, PlayersHaveNone) {
    app.Get<WendleCKeyBinding>().BindDown({Key::A}, Count(alone));
    Press(Key::A);
    EXPECT_EQ(alone.count, 0);
}

}  // namespace
}  // namespace grindle
