#include "app/app_installer.h"

#include "app/attribution/apps_flyer_utils.h"
#include "app/config/config.h"
#include "app/errors/error_handling.h"
#include "app/features/game_features.h"
#include "app/native/native_bridge.h"
#include "app/notifications/android_notifications.h"
#include "app/pools/sceno_object_pooling.h"
#include "app/quality/device_lod.h"
#include "app/settings/device_settings.h"
#include "app/signals/pause_resume_or_restart_signal.h"
#include "app/signals/screen_changed_signal.h"
#include "app/sound/game_sounds.h"
#include "engine/services/device.h"
#include "engine/services/device_facts.h"
#include "foundation/time/server_time.h"

namespace grindle {

void InstallApp(Container& app, const ResourceStore& resources, Config& config,
                Prototypes& prototypes) {
    app.BindInstance(resources);
    app.BindInstance(config);
    // Game and News are parts of the config, bound separately so that a service can ask for one of
    // them alone.
    app.BindInstance(config.Game);
    app.BindInstance(config.News);
    app.BindInstance(prototypes);
    app.BindComponent<RootAssetsLoader>();
    app.BindSingle<ErrorHandling>();
    app.BindSingle<GameFeatures>();
    app.BindSingle<ScreenChangedSignal>();
    InstallScope(app);
}

void InstallDevice(Container& app, DeviceSettings& device) {
    app.BindInstance(device);
    app.BindInstance(ServerTime::Instance());
    // The shift goes to the shared instance before the services below are bound.
    ServerTime::Instance().AddDebugMinutes(device.TimeShiftMins.Get());
    app.BindSingle<Device>([](Container&) { return MakeDesktopDevice(); });
    app.BindSingle<DeviceFacts>(
        [](Container&) { return std::make_unique<DeviceFacts>(ReadDeviceFacts()); });
    app.BindSingle<DeviceLod>().Eager();
    app.BindSingle<GameSounds>().Eager();
    app.BindSingle<RecordedAttributionService>().As<AttributionService>();
    // AppsFlyerUtils does its work in Inject and has no other method to call, so it can't wait
    // until somebody asks for it.
    app.BindSingle<AppsFlyerUtils>().Eager();
    app.BindSingle<RecordedNativeBridge>().As<NativeBridge>();
    // The factory keeps a reference to the settings and may run after this function has returned,
    // so they must live as long as it can be called.
    app.BindSingle<AppLocalNotifications>([&device](Container& scope) {
        auto notifications = std::make_unique<AppLocalNotifications>();
        notifications->Service = std::make_unique<AndroidNotifications>(scope.Get<NativeBridge>(),
                                                                        device, SystemClock());
        return notifications;
    });
}

void InstallScope(Container& scope) {
    scope.BindSingle<PauseResumeOrRestartSignal>();
    scope.BindSingle<GameAssetLoader>();
    scope.BindComponent<ScenoObjectPooling>();
}

}  // namespace grindle
