/*
 * Opens the developer console, closes it again and then demands that a hundred frames draw no
 * vertices and make no heap calls. The tools are bound in a container and act through the engine's
 * frames, so the test runs whole frames instead of calling the tools. The order matters: the
 * console has to be open once first, so that what it leaves behind is measured too.
 */
#include <gtest/gtest.h>

#include "devtools/console/wendle_c_key_binding.h"
#include "devtools/console/wendle_c_openers.h"
#include "devtools/console/wendle_c_toast.h"
#include "devtools/console/wendle_console.h"
#include "devtools/gui/dev_gui.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/render/sprites/sprite_batch.h"
#include "engine/services/device.h"
#include "foundation/platform/packed_resources.h"
#include "support/environment.h"
#include "support/heap_calls.h"

namespace grindle {
namespace {

// Tools that are closed cost nothing, also in a developer run, and after they were open.
TEST(ClosedTools, CostAFrameNothing) {
    const Environment developer(std::map<std::string, std::string>{{"GRINDLE_DEBUG", "1"}});
    const PackedResources resources;
    const Font font(resources.Read("fonts/Lato-Black").value());
    SpriteAtlas atlas(font);
    SpriteBatch batch(atlas);
    RecordedDevice device;
    Engine engine;
    engine.ui.font = &font;
    Container app;
    app.BindInstance(engine);
    app.BindInstance<Device>(device);
    app.BindInstance<const ResourceStore>(resources);
    app.BindSingle<DevGui>();
    app.BindSingle<WendleConsole>();
    app.BindSingle<WendleCToast>();
    app.BindSingle<WendleCOpeners>();
    app.BindSingle<WendleCKeyBinding>();
    // Fetched only to bring them into being; a tool that was merely bound would not take part in
    // the frames.
    app.Get<WendleCOpeners>();
    app.Get<WendleCKeyBinding>();
    // The batch is cleared in each frame, so the count returned is that of the last frame alone.
    const auto frames = [&] {
        for (int i = 0; i < 100; ++i) {
            engine.RunFrame(1 / 60.0);
            batch.Clear();
            engine.stage.overlay.Dispatch(batch);
        }
        return batch.Vertices().size();
    };
    auto& console = app.Get<WendleConsole>();
    console.SetVisible(true);
    EXPECT_GT(frames(), 0u);
    console.SetVisible(false);
    // A round that is not measured, in which closing may still do its work.
    frames();
    // The hook is shared by the whole process and would add its own work to the count. The checks
    // below do not abort the test, so it is put back even when they fail.
    auto* const checks = std::exchange(BaseSignal::DebugPreDispatch, nullptr);  // of the tests
    const int before = HeapCalls();
    EXPECT_EQ(frames(), 0u);
    EXPECT_EQ(HeapCalls() - before, 0);
    BaseSignal::DebugPreDispatch = checks;
}

}  // namespace
}  // namespace grindle
