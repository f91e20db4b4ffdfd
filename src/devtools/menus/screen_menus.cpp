// What the player sees and hears: the entries under "ui" and "gfx".
#include "app/quality/device_lod.h"
#include "app/settings/device_settings.h"
#include "devtools/console/wendle_console.h"
#include "devtools/menus/debug_console_menus.h"
#include "devtools/menus/dev_host.h"
#include "devtools/menus/performance_monitor.h"
#include "devtools/menus/room_traffic_stats.h"
#include "engine/frame/engine.h"
#include "engine/services/device.h"
#include "engine/ui/canvas/canvas_group.h"
#include "foundation/core/enum_names.h"
#include "gameui/root/game_root_ui.h"
#include "uikit/root/safe_regions.h"

namespace grindle {
namespace {

// Writes an object before its children, depth first. The pad grows by " - " with each level: an
// object at "-" has children at "- - ".
void RecursivePrint(const SceneObject& object, std::string& text, const std::string& leftPad) {
    text += leftPad + object.name + "\n";
    for (const SceneObject* child : object.Children())
        RecursivePrint(*child, text, leftPad + " - ");
}

const char* Word(bool value) {
    return value ? "True" : "False";
}

}  // namespace

void DebugConsoleMenus::RegisterUiMenus() {
    Add("ui/Hide UI", [this] {
        ToggleUi();
        Hide();
    });
    Add("ui/Print Hierarchy", [this] { PrintHierarchy(); });
    AddSwitch("ui/Music", "Music Enabled", device_->MusicEnabled);
    AddSwitch("ui/Sound Effects", "Sound Effects Enabled", device_->SfxEnabled);
    Add("ui/SoundFx", [this] { ToggleSoundLog(); });
    // Empty braces make an empty optional, which takes the override away; insets of zero would be
    // an override of their own.
    Add("ui/SafeRegion/Reset", [this] { ApplySafeRegion({}); });
    Add("ui/SafeRegion/iPhoneX", [this] { ApplySafeRegion(glm::vec4(0.05f, 0.025f, 0.05f, 0)); });
    Add("ui/SafeRegion/Edge", [this] { ApplySafeRegion(glm::vec4(0, 0.05f, 0, 0.05f)); });
}

void DebugConsoleMenus::ToggleUi() const {
    SceneObject& root = app_->Get<GameRootUI>().Object();
    // The group is added to the root when the UI is first toggled, and found there afterwards.
    auto* group = root.Get<CanvasGroup>();
    if (!group) group = &root.Add<CanvasGroup>();
    // The state is read from the group itself, not kept in a flag. An alpha of 0.5 counts as
    // visible, so the next toggle hides the UI, and from then on alpha is 0 or 1.
    const bool hides = group->alpha > 0;
    group->alpha = hides ? 0 : 1;
    // Alpha alone changes what is seen; these two go with it, so that a hidden UI doesn't go on
    // taking touches.
    group->blocksTouches = group->interactable = !hides;
}

void DebugConsoleMenus::PrintHierarchy() const {
    std::string text;
    // Both the current scene and the lasting one are walked into a single text, which is logged as
    // one message.
    for (const Scene* scene : {&engine_->scenes.Current(), &engine_->scenes.Lasting()}) {
        for (const SceneObject* object : scene->Objects()) RecursivePrint(*object, text, "-");
    }
    Logger::Info(text);
}

// The log has no sounds, those that are played, or all that the sound system is asked for.
void DebugConsoleMenus::ToggleSoundLog() {
    // Goes 0, 1, 2 and back to 0. Level 0 removes the observer, 1 logs the posts that were done,
    // and 2 logs the others as well, with a note.
    soundLogLevel_ = (soundLogLevel_ + 1) % 3;
    Logger::Info("Sound log level", soundLogLevel_);
    if (soundLogLevel_ == 0) {
        engine_->audio.observer = nullptr;
        return;
    }
    // The level is copied into the observer as a flag, so a change of level has to install a new
    // observer, as is done here on each step to 1 or 2.
    engine_->audio.observer = [all = soundLogLevel_ == 2](const AudioPost& post) {
        if (!all && !post.done) return;
        Logger::InfoCh("sound", NameOf(post.action), post.event, post.item,
                       post.done ? "" : "(nothing is heard)");
    };
}

void DebugConsoleMenus::ApplySafeRegion(const std::optional<glm::vec4>& insets) const {
    // The override is set before the screen configuration is applied again, so that it is in place
    // when that runs.
    app_->Get<SafeRegions>().DebugModeSafeRegionInsetsOverride = insets;
    app_->Get<GameRootUI>().ApplySafeZoneScreenConfig();
}

void DebugConsoleMenus::RegisterGfxMenus() {
    Add("gfx/info", [this] {
        const Screen& screen = engine_->stage.screen;
        Logger::Info("Screen DPI", screen.dpi, "Resolution", screen.size.x, "x", screen.size.y);
    });
    Add("test/UnlockOrientations", [this] {
        app_->Get<Device>().Ask("rotate", 1);
        Logger::Info("Portrait mode unlocked, try turning your device.");
    });
    const auto addSize = [this](const char* path, float factor) {
        // The factor is captured by value, because the entry runs long after addSize has returned.
        Add(path, [this, factor] {
            // ResizeWindow may be unset, on a host that has no window to resize; the entry then
            // leaves a warning.
            if (host_->ResizeWindow) return host_->ResizeWindow(factor);
            Logger::Warn("There is no window.");
        });
    };
    addSize("gfx/res/quarter", 0.25f);
    addSize("gfx/res/half", 0.5f);
    addSize("gfx/res/3-4", 0.75f);
    addSize("gfx/res/double", 2);
    Add("gfx/UncapFPS", [this] {
        SetFrameRate(120);
        Hide();
    });
    const auto addLod = [this](const char* path, LodLevel level) {
        Add(path, [this, level] {
            device_->ForcedLod.Set(static_cast<int>(level));
            // The level logged is asked of DeviceLod after the change, not taken from the entry.
            // This matters for "gfx/auto", which sets Unknown and names no level itself.
            Logger::Info("Quality", static_cast<int>(app_->Get<DeviceLod>().GeneralLod()));
        });
    };
    addLod("gfx/ultra", LodLevel::Ultra);
    addLod("gfx/high", LodLevel::High);
    addLod("gfx/medium", LodLevel::Medium);
    addLod("gfx/low", LodLevel::Low);
    addLod("gfx/auto", LodLevel::Unknown);
    // The rate is read when the entry is chosen, not when it is registered, so repeated use adds
    // up: 30, 35, 40.
    Add("gfx/+fps", [this] { SetFrameRate(engine_->stage.quality.framesPerSecond + 5); });
    Add("gfx/-fps", [this] { SetFrameRate(engine_->stage.quality.framesPerSecond - 5); });
    Add("gfx/Stats", [this] {
        // Toggle does its work while the arguments are built; what is logged is the state after
        // it.
        Logger::Info("PerformanceMonitor =", Word(app_->Get<PerformanceMonitor>().Toggle()));
    });
    Add("gfx/RoomStats", [this] {
        Logger::Info("RoomTrafficStats =", Word(app_->Get<RoomTrafficStats>().Toggle()));
    });
}

void DebugConsoleMenus::SetFrameRate(int rate) const {
    // The lowest rate is 5: one step down from 5 asks for 0 and stays at 5. There is no upper
    // limit here, so "gfx/+fps" can go past the 120 of "gfx/UncapFPS".
    engine_->stage.quality.framesPerSecond = std::max(rate, 5);
    Logger::Info("framesPerSecond", engine_->stage.quality.framesPerSecond);
}

}  // namespace grindle
