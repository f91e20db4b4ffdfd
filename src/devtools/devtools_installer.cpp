/*
 * Binds the classes of the developer tools to the container, so that they can be got from there.
 */
#include "devtools/devtools_installer.h"

#include "devtools/console/game_console.h"
#include "devtools/console/wendle_c_email.h"
#include "devtools/console/wendle_c_inspector.h"
#include "devtools/console/wendle_c_key_binding.h"
#include "devtools/console/wendle_c_openers.h"
#include "devtools/console/wendle_c_toast.h"
#include "devtools/console/wendle_console.h"
#include "devtools/console/wendle_password_entry.h"
#include "devtools/gui/dev_gui.h"
#include "devtools/menus/debug_console_menus.h"
#include "devtools/menus/dev_host.h"
#include "devtools/menus/feature_flags_ui.h"
#include "devtools/menus/performance_monitor.h"
#include "devtools/menus/room_traffic_stats.h"
#include "devtools/menus/udp_test.h"
#include "engine/container/container.h"

namespace grindle {

// WendlePasswordEntry, for one, gets DevGui and WendleConsole from the container in its Inject,
// and both are bound here. What the tools need from the engine, such as Engine, Device or
// DeviceSettings, is not bound here and has to come from elsewhere.
void InstallDevTools(Container& app) {
    app.BindSingle<DevHost>();
    app.BindSingle<DevGui>();
    app.BindSingle<WendleConsole>();
    app.BindSingle<WendleCInspector>();
    app.BindSingle<WendleCKeyBinding>();
    app.BindSingle<WendleEmailEntry>();
    app.BindSingle<WendleCEmail>();
    app.BindSingle<WendleCToast>();
    app.BindSingle<WendleCOpeners>();
    app.BindSingle<WendlePasswordEntry>();
    // The one binding that is marked as eager.
    app.BindSingle<GameConsole>().Eager();
    app.BindSingle<FeatureFlagsUI>();
    app.BindSingle<PerformanceMonitor>();
    app.BindSingle<RoomTrafficStats>();
    app.BindSingle<UdpTest>();
    app.BindSingle<DebugConsoleMenus>();
}

}  // namespace grindle
