#include "devtools/menus/debug_console_menus.h"

#include <algorithm>

#include "app/config/game_config_handle.h"
#include "app/constants/app_config.h"
#include "app/features/game_features.h"
#include "app/settings/device_settings.h"
#include "app/signals/scene_signals.h"
#include "devtools/console/wendle_console.h"
#include "devtools/menus/dev_host.h"
#include "devtools/menus/feature_flags_ui.h"
#include "engine/frame/engine.h"
#include "foundation/platform/developer_run.h"
#include "match/level_scene.h"
#include "meta/profile/user_profile.h"

namespace grindle {
namespace {
constexpr int kStep = 20;  // of the width of an entry
}

void DebugConsoleMenus::Inject(Container& app) {
    app_ = &app;
    app.Get(engine_, scopes_, device_, console_);
    host_ = &app.Get<DevHost>();
    RegisterMenus();
}

void DebugConsoleMenus::RegisterMenus() {
    RegisterDevMenus();
    RegisterUiMenus();
    RegisterTestMenus();
    RegisterGfxMenus();
    RegisterMatchMenus();
    RegisterToolMenus();
    RegisterVideoAdMenus();
}

void DebugConsoleMenus::Add(const char* path, std::function<void()> action) {
    console_->AddMenu(path, std::move(action));
}

void DebugConsoleMenus::AddSwitch(const char* path, const char* name, Setting<bool>& setting) {
    Add(path, [this, name, &setting] {
        setting.Set(!setting.Get());
        device_->Save();
        Logger::Warn(std::string(name) + " = " + (setting.Get() ? "True" : "False"));
    });
}

void DebugConsoleMenus::Hide() const {
    console_->SetVisible(false);
}

void DebugConsoleMenus::Restart() const {
    Hide();
    app_->Get<RestartSignal>().Dispatch();
}

UserProfile* DebugConsoleMenus::FindUser() {
    auto* user = Find<UserProfile>();
    if (!user || user->IsLoaded()) return user;
    Logger::Warn("Nobody is signed in yet.");
    return nullptr;
}

LevelScene* DebugConsoleMenus::FindMatch() const {
    auto* match = engine_->scenes.FindFirst<LevelScene>();
    if (!match) Logger::Warn("There is no match now.");
    return match;
}

void DebugConsoleMenus::RegisterDevMenus() {
    Add("+", [this] { console_->menuItemWidth += kStep; });
    Add("-",
        [this] { console_->menuItemWidth = std::max(kStep, console_->menuItemWidth - kStep); });
    Add("Restart", [this] { Restart(); });
    Add("WipeProfile", [this] { WipeProfile(); });
    Add("dev/Features", [this] {
        Hide();
        app_->Get<FeatureFlagsUI>().Toggle();
    });
    AddSwitch("dev/DebugMode", "DebugMode", device_->DebugMode);
    Add("dev/NetInfo", [this] { TellNetInfo(); });
    Add("dev/ClearPref", [this] {
        device_->DeleteAll();
        Logger::Info("All settings and secrets of this device are deleted.");
    });
    Add("dev/ClearConfig", [this] {
        auto& config = app_->Get<GameConfigHandle>();
        config.DeleteCached();
        config.Reload();
        Restart();
        Logger::Info("GameConfigCleared");
    });
    Add("dev/SaveProfile", [this] {
        if (UserProfile* user = FindUser()) user->MarkDirty();
    });
    AddSwitch("dev/AutoSave", "AutoSaveEnabled", device_->AutoSaveEnabled);
    AddSwitch("dev/OfflineMode", "OfflineMode", device_->OfflineMode);
}

void DebugConsoleMenus::WipeProfile() {
    if (UserProfile* user = FindUser()) {
        user->MarkDirty();
        user->DebugWipe();
    }
    device_->Ruvel.Set("");
    device_->Varnel.Set("");
    device_->OfflineMode.Set(IsDeveloperRun());
    device_->AutoSaveEnabled.Set(true);
    device_->DebugCheatGuildScore.Set(false);
    device_->TimeShiftMins.Set(0);
    device_->Save();
    auto& features = app_->Get<GameFeatures>();
    features.Delete(GameFeatures::kFirst);
    features.Reset();
    Restart();
}

void DebugConsoleMenus::TellNetInfo() {
    if (UserProfile* user = FindUser()) {
        Logger::Info("Varnel: " + user->Varnel());
        Logger::Info("MultiplayerMode:", user->MultiplayerMode());
    }
    const auto& c = app_->Get<const AppConfig>();
    const std::pair<const char*, std::string> kLines[] = {
        {"LOGSTASH_PATH", c.LOGSTASH_PATH},
        {"LOGSTASH_PORT", "443"},
        {"DEFAULT_ENVIRONMENT", AppConfig::DEFAULT_ENVIRONMENT},
        {"APPSFLYERENABLED", c.ATTRIBUTION_KEY.empty() ? "False" : "True"},
        {"KINESIS_STREAM_NAME", c.KINESIS_STREAM_NAME},
        {"LEADERBOARD_API", c.LEADERBOARDS_URL},
        {"GAME_SERVICE_URL", c.GAME_SERVICE_URL},
        {"VEXASYNC_URL_PREFIX", c.VEXASYNC_URL_PREFIX},
        {"VEXASYNC_MULTIPLAYER_URL_PREFIX", c.VEXASYNC_MULTIPLAYER_URL_PREFIX},
        {"SOCKET_GATEWAY_HOST", c.GATEWAY}};
    for (const auto& [name, value] : kLines) Logger::Info(std::string(name) + " = " + value);
}

}  // namespace grindle
